#include "engine/Download.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

namespace engine {
namespace {

constexpr long connectSeconds = 10, silentSeconds = 20;
/// Far more than any file of the game; a server that sends without end must not fill the memory.
constexpr std::size_t longestFile = 1u << 30;

std::atomic<int> underWay = 0;
std::atomic<bool> isEnding = false;

std::size_t Append(char* data, std::size_t, std::size_t length, void* to) {
    std::string& bytes = *static_cast<std::string*>(to);
    if (bytes.size() + length > longestFile) return 0;
    bytes.append(data, length);
    return length;
}

/// Empty when the bytes are there.
std::string Fetch(const std::string& address, std::string& bytes) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    curl_easy_setopt(curl.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_FOLLOWLOCATION, 1L);
    // What was asked for in secret isn't fetched in the open.
    curl_easy_setopt(curl.get(), CURLOPT_REDIR_PROTOCOLS_STR, address.starts_with("https:") ? "https" : "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(
        curl.get(), CURLOPT_XFERINFOFUNCTION,
        +[](void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return int(isEnding); });
    curl_easy_setopt(curl.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_CONNECTTIMEOUT, connectSeconds);
    curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_LOW_SPEED_TIME, silentSeconds);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, Append);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &bytes);
    char reason[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(curl.get(), CURLOPT_ERRORBUFFER, reason);
    const CURLcode result = curl_easy_perform(curl.get());
    if (result == CURLE_OK) return {};
    bytes.clear();
    return *reason ? reason : curl_easy_strerror(result);
}

std::filesystem::path CacheFolder() { return Preferences::Folder() / "downloads"; }

/// One file for each version of each address.
std::filesystem::path CacheFile(const std::string& address, const std::string& hash) {
    return CacheFolder() / fmt::format("{:016x}-{}", std::hash<std::string>()(address), EscapeUrl(hash));
}

void Keep(const std::filesystem::path& file, const std::string& bytes) {
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    const std::filesystem::path fresh = file.string() + fmt::format(".{}.new", getpid());
    std::ofstream(fresh, std::ios::binary) << bytes;
    if (std::filesystem::file_size(fresh, error) == bytes.size()) std::filesystem::rename(fresh, file, error);
}

}  // namespace

struct Download::State {
    std::atomic<bool> isDone = false;
    std::string error, bytes;  // of the thread until it is done, then of everybody
};

Download::Download(const std::string& address) : Download(address, {}, nullptr) {}

Download::Download(const std::string& address, const std::string& hash, Check check)
    : state(std::make_shared<State>()) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK) log::Error("there are no downloads: {}", curl_easy_strerror(ready));
    ++underWay;
    const std::filesystem::path kept = hash.empty() ? std::filesystem::path() : CacheFile(address, hash);
    std::thread([state = state, address, kept, hash, check] {
        auto bytes = kept.empty() ? std::nullopt : ReadFile(kept);
        if (bytes && check(*bytes, hash)) {
            state->bytes = std::move(*bytes);
        } else {
            state->error = Fetch(address, state->bytes);
            if (state->error.empty() && !kept.empty()) {
                if (check(state->bytes, hash)) {
                    Keep(kept, state->bytes);
                } else {
                    state->error = "the file is damaged";
                    state->bytes.clear();
                }
            }
        }
        state->isDone = true;
        --underWay;
    }).detach();
}

bool Download::IsDone() const { return state->isDone; }
std::string Download::Error() const { return IsDone() ? state->error : "not there yet"; }
const std::string& Download::Bytes() const {
    static const std::string nothing;
    return IsDone() ? state->bytes : nothing;
}

bool Download::IsAnyUnderWay() { return underWay > 0; }
void Download::EndAll() {
    isEnding = true;
    while (IsAnyUnderWay()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

void SetDownloadCacheExpiry(long long seconds) {
    std::error_code error;
    const auto oldest = std::filesystem::file_time_type::clock::now() - std::chrono::seconds(seconds);
    for (const auto& file : std::filesystem::directory_iterator(CacheFolder(), error)) {
        if (file.last_write_time(error) < oldest) std::filesystem::remove(file.path(), error);
    }
}

std::string EscapeUrl(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                             std::string_view("-_.~").find(c) != std::string_view::npos;
        escaped += isPlain ? std::string(1, c) : fmt::format("%{:02X}", std::uint8_t(c));
    }
    return escaped;
}

}  // namespace engine
