#include "engine/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <charconv>
#include <cstdlib>
#include <map>
#include <optional>
#include <set>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/ReplaceFile.h"

namespace engine::Preferences {
namespace {

using Values = std::map<std::string, std::string, std::less<>>;

std::filesystem::path folder;  // where it was seen last
int held = -1;                 // the folder itself, which may be moved
Values values;
std::set<std::string, std::less<>> changed;  // by this client, since the last Save

std::filesystem::path File() { return Folder() / "preferences"; }
std::filesystem::path Copy() { return Folder() / "preferences.copy"; }

// The file has a line "key<tab>value" for each, and one with their number at the end: without it, it isn't whole.

std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (c == '\\')
            escaped += "\\\\";
        else if (c == '\n')
            escaped += "\\n";
        else if (c == '\t')
            escaped += "\\t";
        else
            escaped += c;
    }
    return escaped;
}

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            plain += text[i];
            continue;
        }
        ++i;
        plain += text[i] == 'n' ? '\n' : text[i] == 't' ? '\t' : text[i];
    }
    return plain;
}

std::string ToText(const Values& from) {
    std::string text;
    for (const auto& [key, value] : from) text += Escaped(key) + "\t" + Escaped(value) + "\n";
    return text + std::to_string(from.size()) + "\n";
}

std::optional<Values> FromText(std::string_view text) {
    Values read;
    while (!text.empty()) {
        const std::size_t end = text.find('\n');
        if (end == text.npos) return {};
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(end + 1);
        const std::size_t tab = line.find('\t');
        if (tab == line.npos)
            return text.empty() && line == std::to_string(read.size()) ? std::optional(read) : std::nullopt;
        read[Unescaped(line.substr(0, tab))] = Unescaped(line.substr(tab + 1));
    }
    return {};
}

/// There, but somebody else's, as after a start by root.
bool IsLocked() { return access(File().c_str(), F_OK) == 0 && access(File().c_str(), R_OK) != 0; }

/// What the file holds, or its copy when it is missing or damaged; nothing without both. A damaged one is kept under
/// another name: it may hold the receipt of a purchase.
std::optional<Values> Read() {
    if (const std::optional<std::string> text = ReadFile(File())) {
        if (std::optional<Values> read = FromText(*text)) return read;
        std::filesystem::path aside = File();
        aside += ".damaged-" + std::to_string(std::time(nullptr));
        std::error_code error;
        std::filesystem::rename(File(), aside, error);
        log::Error("the preferences are damaged; they were set aside as {}", aside.string());
    }
    const std::optional<std::string> copy = ReadFile(Copy());
    return copy ? FromText(*copy) : std::nullopt;
}

/// Held while the file is read and replaced, against other clients. Makes the folder when it isn't there.
class Lock {
public:
    Lock() {
        std::error_code error;
        std::filesystem::create_directories(Folder(), error);
        file = open((Folder() / "preferences.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        if (file >= 0) flock(file, LOCK_EX);
    }
    ~Lock() {
        if (file >= 0) close(file);
    }
    Lock(const Lock&) = delete;

private:
    int file;
};

/// Adds what has changed to what the file holds by now.
bool Merge(const Lock&) {
    Values merged = Read().value_or(values);  // somebody may have deleted or damaged the file while the game runs
    for (const std::string& key : changed) {
        const auto own = values.find(key);
        if (own == values.end()) {
            merged.erase(key);
        } else {
            merged[key] = own->second;
        }
    }
    const std::string text = ToText(merged);
    if (IsLocked() || !ReplaceFile(File(), text)) {
        log::Error("the preferences can't be written to {}", Folder().string());
        return false;
    }
    ReplaceFile(Copy(), text);
    values = std::move(merged);
    changed.clear();
    return true;
}

template <class Number>
Number GetNumber(std::string_view key, Number otherwise) {
    const auto found = values.find(key);
    if (found == values.end()) return otherwise;
    const std::string& text = found->second;
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}

template <class Number>
void SetNumber(std::string_view key, Number value) {
    char text[64];
    SetText(key, std::string(text, std::to_chars(text, std::end(text), value).ptr));
}

}  // namespace

/// tools/run knows it, too.
std::filesystem::path UsualFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "game";
    const char* const home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/game";
}

const std::filesystem::path& Folder() {
    std::error_code error;
    const std::filesystem::path now = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(held), error);
    if (std::filesystem::exists(now, error)) folder = now;
    return folder;
}

void Open(std::filesystem::path where) {
    if (held >= 0) close(held);
    held = -1;
    folder = std::move(where);
    changed.clear();
    const Lock lock;
    held = open(folder.c_str(), O_DIRECTORY | O_CLOEXEC);
    values = Read().value_or(Values());
}

int GetInt(std::string_view key, int otherwise) { return GetNumber(key, otherwise); }
std::int64_t GetInt64(std::string_view key, std::int64_t otherwise) { return GetNumber(key, otherwise); }
float GetFloat(std::string_view key, float otherwise) { return GetNumber(key, otherwise); }
std::string GetText(std::string_view key, std::string otherwise) {
    const auto found = values.find(key);
    return found == values.end() ? otherwise : found->second;
}

void SetInt(std::string_view key, int value) { SetNumber(key, value); }
void SetInt64(std::string_view key, std::int64_t value) { SetNumber(key, value); }
void SetFloat(std::string_view key, float value) { SetNumber(key, value); }
void SetText(std::string_view key, std::string value) {
    values.insert_or_assign(std::string(key), std::move(value));
    changed.emplace(key);
}

bool Has(std::string_view key) { return values.contains(key); }
void Delete(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    changed.emplace(key);
}

std::string GetOrKeep(const std::string& key, const std::string& text) {
    if (const std::string known = GetText(key); !known.empty()) return known;
    const Lock lock;
    const Values kept = Read().value_or(Values());
    const auto found = kept.find(key);
    const bool isFirst = found == kept.end() || found->second.empty();
    SetText(key, isFirst ? text : found->second);
    Merge(lock);
    return GetText(key);
}

bool Save() { return changed.empty() || Merge(Lock()); }

}  // namespace engine::Preferences
