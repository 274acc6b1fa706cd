// Files from the content server. A download runs by itself; whoever started it asks now and then whether it is done.
//
//     const Download download(GameConfig::GetCDNPath() + "conf.txt");
//     while (!download.IsDone()) co_await NextFrame{};
//     if (download.Error().empty()) GameConfig::InitRemote(download.Bytes());
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Download {
public:
    /// http and https only. Nothing is thrown: what goes wrong is told by Error.
    explicit Download(const std::string& address);
    /// Whether the bytes can be used.
    using Check = bool (*)(const std::string& bytes);
    /// From the cache when the version with this hash lies there, else downloaded and kept. Bytes that don't pass the
    /// check are an error, and never kept.
    Download(const std::string& address, const std::string& hash, Check check);

    bool IsDone() const;
    /// The part that is there, from 0 to 1; 0 for as long as nobody knows how much there is.
    float Progress() const;
    /// Why there are no bytes, for people; empty when there are.
    std::string Error() const;
    const std::string& Bytes() const;

    /// Whether any download is under way; a headless run keeps pace with it.
    static bool IsAnyUnderWay();
    /// At the end of the game; they have failed.
    static void EndAll();

private:
    struct State;
    static std::vector<std::shared_ptr<State>>& All();  // and maybe some that are done

    std::shared_ptr<State> state;
};

/// Drops what lies in the cache for longer than that. The cache is a folder of the user's.
void SetDownloadCacheExpiry(long long seconds);

/// For a part of an address: everything but letters, digits and "-_.~" as %XX.
std::string EscapeUrl(std::string_view text);

}  // namespace engine
