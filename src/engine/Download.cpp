#include "engine/Download.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>
#include <vector>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

namespace engine {
namespace {

constexpr long connectSeconds = 10;
/// A download may take as long as it needs, but not bring less than that in so many seconds each.
constexpr long slowestBytesASecond = 1024, slowSeconds = 30;
/// Far more than any file of the game; a server that sends without end must not fill the memory.
constexpr std::size_t longestFile = 1u << 30;

/// What a client that was killed has left half-written is older than that.
constexpr std::chrono::minutes longestWrite{10};

std::size_t Append(char* data, std::size_t, std::size_t length, void* to) {
    std::string& bytes = *static_cast<std::string*>(to);
    if (bytes.size() + length > longestFile) return 0;
    bytes.append(data, length);
    return length;
}

/// Notes whether the headers have ended: with them cut off, the answer looks like an empty file.
std::size_t ReadHeader(char* data, std::size_t, std::size_t length, void* hasEnded) {
    const std::string_view line(data, length);
    bool& isWhole = *static_cast<bool*>(hasEnded);
    if (line.starts_with("HTTP/")) isWhole = false;  // after another address was named, all begins anew
    if (line == "\r\n" || line == "\n") isWhole = true;
    return length;
}

/// What the thread of a download and everybody else know of each other while it runs.
struct Watch {
    std::stop_token stop;
    std::atomic<float>& progress;
};

int OnProgress(void* watch, curl_off_t all, curl_off_t there, curl_off_t, curl_off_t) {
    const Watch& each = *static_cast<Watch*>(watch);
    if (all > 0) each.progress = float(double(there) / double(all));
    return each.stop.stop_requested();
}

/// Empty when the bytes are there.
std::string Fetch(const std::string& address, std::string& bytes, Watch watch) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    char reason[CURL_ERROR_SIZE] = "";
    bool isWhole = false;
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    // What was asked for in secret isn't fetched in the open.
    set(CURLOPT_REDIR_PROTOCOLS_STR, curl_strnequal(address.c_str(), "https:", 6) ? "https" : "http,https");
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, connectSeconds);
    set(CURLOPT_LOW_SPEED_LIMIT, slowestBytesASecond);
    set(CURLOPT_LOW_SPEED_TIME, slowSeconds);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, OnProgress);
    set(CURLOPT_XFERINFODATA, &watch);
    set(CURLOPT_HEADERFUNCTION, ReadHeader);
    set(CURLOPT_HEADERDATA, &isWhole);
    set(CURLOPT_WRITEFUNCTION, Append);
    set(CURLOPT_WRITEDATA, &bytes);
    set(CURLOPT_ERRORBUFFER, reason);
    const CURLcode result = curl_easy_perform(curl.get());
    if (result == CURLE_OK && isWhole) return {};
    bytes.clear();
    return result == CURLE_OK ? "the answer ended within its headers" : *reason ? reason : curl_easy_strerror(result);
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
    std::atomic<float> progress = 0;
    std::string error, bytes;  // of the thread until it is done, then of everybody
    std::jthread thread;       // asked to stop and waited for when this goes
};

std::vector<std::shared_ptr<Download::State>>& Download::All() {
    // The libraries under a thread are taken down after it, since they were set up before this list.
    [[maybe_unused]] static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    static std::vector<std::shared_ptr<State>> all;
    return all;
}

Download::Download(const std::string& address) : Download(address, {}, nullptr) {}

Download::Download(const std::string& address, const std::string& hash, Check check)
    : state(std::make_shared<State>()) {
    std::erase_if(All(), [](const auto& other) { return other->isDone.load(); });
    All().push_back(state);
    const std::filesystem::path kept = hash.empty() ? std::filesystem::path() : CacheFile(address, hash);
    state->thread = std::jthread([&to = *state, address, kept, check](std::stop_token stop) {
        auto bytes = kept.empty() ? std::nullopt : ReadFile(kept);
        if (bytes && check(*bytes)) {
            to.bytes = std::move(*bytes);
        } else {
            to.error = Fetch(address, to.bytes, {stop, to.progress});
            if (to.error.empty() && !kept.empty()) {
                if (check(to.bytes)) {
                    Keep(kept, to.bytes);
                } else {
                    to.error = "the file is damaged";
                    to.bytes.clear();
                }
            }
        }
        to.isDone = true;
    });
}

bool Download::IsDone() const { return state->isDone; }
float Download::Progress() const { return state->progress; }
std::string Download::Error() const { return IsDone() ? state->error : "not there yet"; }
const std::string& Download::Bytes() const {
    static const std::string nothing;
    return IsDone() ? state->bytes : nothing;
}

bool Download::IsAnyUnderWay() {
    return std::ranges::any_of(All(), [](const auto& download) { return !download->isDone; });
}

void Download::EndAll() {
    for (const auto& download : All()) download->thread.request_stop();
    for (const auto& download : All()) download->thread.join();
    All().clear();
}

void SetDownloadCacheExpiry(long long seconds) {
    std::error_code error;
    const auto now = std::filesystem::file_time_type::clock::now();
    for (const auto& file : std::filesystem::directory_iterator(CacheFolder(), error)) {
        const auto age = now - file.last_write_time(error);
        const bool isHalf = file.path().extension() == ".new" && age > longestWrite;
        if (isHalf || age > std::chrono::seconds(seconds)) std::filesystem::remove(file.path(), error);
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
