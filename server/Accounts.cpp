#include "Accounts.h"

#include <fmt/ranges.h>

#include <chrono>
#include <ctime>
#include <map>
#include <set>

#include "Client.h"
#include "Seals.h"
#include "core/typeParser.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/ReplaceFile.h"

using nlohmann::json;

namespace {

std::filesystem::path file;
std::map<std::string, Accounts::Avatars> accounts;
std::int64_t lastID = 1000;
json world = json::object();
std::string saved;  // what the file holds
bool isFailing = false;

std::map<std::int64_t, std::string> texts;  // of each avatar, for the file
std::set<std::int64_t> touched;             // those that may have changed since
std::set<std::int64_t> unsaved;             // those whose text is older than they are

constexpr std::string_view lastLine = "\n}}\n";  // of the file
std::set<std::string> damaged;  // the accounts that have lost something; "" when nobody knows whose it was

std::string ToText(const json& value) { return value.dump(-1, ' ', false, json::error_handler_t::replace); }

/// Where it lies by now, for people: its folder may have been moved, or deleted.
std::string FileName() {
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::read_symlink(file.parent_path(), error);
    return (folder / file.filename()).string();
}

/// What can't be put into words stays as it was saved last, and holds nobody else up.
std::string Write(const Avatar& avatar, const std::string& before) {
    try {
        std::string text = ToText(avatar.ToJson());
        unsaved.erase(avatar.AvatarID);
        return text;
    } catch (const std::exception& error) {
        if (unsaved.insert(avatar.AvatarID).second) {
            engine::log::Error("{} can't be saved: {}", avatar.AvatarName(), error.what());
        }
        return before;
    }
}

/// Only those that somebody has had in his hands are put into words again: with a thousand of them, all take too long.
/// Each has a line of its own, so that damage to one leaves the others readable.
std::string Write() {
    const std::map<std::int64_t, std::string> before = std::exchange(texts, {});
    std::vector<std::string> lists;
    for (const auto& [account, avatars] : accounts) {
        std::vector<std::string_view> list;
        for (const auto& avatar : avatars) {
            const std::int64_t id = avatar->AvatarID;
            const auto written = before.find(id);
            std::string text = written == before.end() ? std::string() : written->second;
            if (text.empty() || touched.contains(id)) text = Write(*avatar, text);
            if (!text.empty()) list.push_back(texts[id] = std::move(text));
        }
        if (!list.empty()) lists.push_back(fmt::format("{}:[\n{}\n]", ToText(account), fmt::join(list, ",\n")));
    }
    touched.clear();
    for (const auto& [id, player] : Player::All()) touched.insert(id);
    return fmt::format("{{\"lastAvatarID\":{},\"world\":{},\"seals\":{},\"accounts\":{{\n{}{}", lastID, ToText(world),
                       ToText(Seals::Of(world)), fmt::join(lists, ",\n"), lastLine);
}

template <class Test>
std::shared_ptr<Avatar> FindWith(Test&& test) {
    for (const auto& [account, avatars] : accounts) {
        const auto found = std::ranges::find_if(avatars, [&](const auto& avatar) { return test(*avatar); });
        if (found == avatars.end()) continue;
        touched.insert((*found)->AvatarID);
        return *found;
    }
    return nullptr;
}

/// What can be read of a file that is none any more, line by line.
json Salvage(const std::string& text) {
    const auto parse = [](std::string_view line, const char* end) {
        return json::parse(std::string(line) + end, nullptr, false);
    };
    json stored = json::object();
    std::string account;
    for (std::string_view line : typeParser::Split(text, '\n')) {
        if (line.ends_with(',')) line.remove_suffix(1);
        if (line.ends_with(":[")) {
            const json name = parse(line.substr(0, line.size() - 2), "");
            account = name.is_string() ? name.get<std::string>() : std::string();
        } else if (line.ends_with("\"accounts\":{")) {
            stored = parse(line, "}}");
            if (!stored.is_object()) stored = json::object();  // which lacks something, as is told then
        } else if (line.size() > 2) {
            const json avatar = parse(line, "");
            if (avatar.is_object() && !account.empty()) {
                stored["accounts"][account].push_back(avatar);
            } else {
                damaged.insert(account);
            }
        }
    }
    return stored;
}

bool IsID(const json& value) {
    constexpr std::int64_t highest = 1LL << 50;  // nobody lives to see more of them
    return value.is_number_integer() && value > 0 && value < highest;
}

void ReadAvatars(const json& all) {
    std::set<std::int64_t> ids;
    std::vector<std::shared_ptr<Avatar>> nameless;  // or called as another one is
    for (const auto& [account, avatars] : all.items()) {
        for (const json& each : avatars) {
            try {
                const auto avatar = std::make_shared<Avatar>(each);
                const bool isNamed = IsID(avatar->AvatarID) && ids.insert(avatar->AvatarID).second;
                if (isNamed) {
                    lastID = std::max(lastID, avatar->AvatarID);
                } else {
                    nameless.push_back(avatar);
                }
                accounts[account].push_back(avatar);
                for (const auto& [item, equip] : avatar->propContainer.Items()) {
                    if (IsID(item)) lastID = std::max(lastID, item - Avatar::firstItem);
                }
                if (avatar->isDamaged || !isNamed) damaged.insert(account);
            } catch (const std::exception& error) {
                engine::log::Error("an avatar is lost: {}", error.what());
                damaged.insert(account);
            }
        }
    }
    for (const auto& avatar : nameless) avatar->AvatarID = ++lastID;
}

void Read(const std::string& text) {
    json stored = json::parse(text, nullptr, false);
    if (!stored.is_object()) {
        stored = Salvage(text);
        if (damaged.empty() || !text.ends_with(lastLine)) damaged.insert("");
    }
    world = stored.value("world", json::object());
    bool isWhole = Seals::Check(world, stored.value("seals", json::object()), json::value_t::string);
    const json last = stored.value("lastAvatarID", json());
    if (IsID(last)) {
        lastID = std::max(lastID, last.get<std::int64_t>());
    } else {
        isWhole = false;
    }
    if (!isWhole) damaged.insert("");
    ReadAvatars(stored.value("accounts", json::object()));
}

/// Those whose progress is for nothing hear of it, once a minute.
void WarnPlayers() {
    static std::map<std::int64_t, std::chrono::steady_clock::time_point> nextWarning;
    const auto now = std::chrono::steady_clock::now();
    for (const auto& [id, player] : Player::All()) {
        if ((!isFailing && !unsaved.contains(id)) || now < nextWarning[id]) continue;
        player->Push(GCGameMessage{"notSaved"});
        nextWarning[id] = now + std::chrono::minutes(1);
    }
}

}  // namespace

void Accounts::Open(std::filesystem::path path) {
    file = std::move(path);
    std::filesystem::create_directories(file.parent_path());
    if (!std::filesystem::exists(file)) return;
    const std::optional<std::string> text = engine::ReadFile(file);
    if (!text) throw std::runtime_error(fmt::format("{} can't be read; whose file is it?", FileName()));
    saved = *text;
    Read(saved);
    if (damaged.empty()) return;
    const std::string ending = fmt::format(".damaged-{}", std::time(nullptr));
    std::filesystem::copy_file(file, file.string() + ending, std::filesystem::copy_options::overwrite_existing);
    engine::log::Error("{0} is damaged: what can be read of it goes on, and a copy is kept as {0}{1}", FileName(),
                       ending);
}

bool Accounts::HasLost(const std::string& account) { return damaged.contains(account) || damaged.contains(""); }

Accounts::Avatars& Accounts::Of(const std::string& account) {
    Avatars& avatars = accounts[account];
    for (const auto& avatar : avatars) touched.insert(avatar->AvatarID);
    return avatars;
}

std::vector<std::shared_ptr<const Avatar>> Accounts::All() {
    std::vector<std::shared_ptr<const Avatar>> all;
    for (const auto& [account, avatars] : accounts) all.insert(all.end(), avatars.begin(), avatars.end());
    return all;
}

std::shared_ptr<Avatar> Accounts::Find(const std::string& name) {
    return FindWith([&](const Avatar& avatar) { return avatar.AvatarName() == name; });
}

std::shared_ptr<Avatar> Accounts::Find(std::int64_t avatarID) {
    return FindWith([&](const Avatar& avatar) { return avatar.AvatarID == avatarID; });
}

json& Accounts::World() { return world; }

std::int64_t Accounts::NewID() { return ++lastID; }

bool Accounts::Save(std::int64_t avatarID) {
    std::string text = Write();
    const bool wasFailing = std::exchange(isFailing, text != saved && !engine::ReplaceFile(file, text));
    if (isFailing && !wasFailing) engine::log::Error("the avatars can't be written to {}", FileName());
    if (!isFailing) saved = std::move(text);
    return !isFailing && !unsaved.contains(avatarID);
}

void Accounts::Tick() {
    static std::chrono::steady_clock::time_point next;
    const auto now = std::chrono::steady_clock::now();
    if (now < next) return;
    Save();
    WarnPlayers();
    next = now + std::chrono::seconds(1);
}
