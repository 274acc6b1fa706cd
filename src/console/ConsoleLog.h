// The last lines that testers see, the newest first. Any thread may write.
#pragma once

#include <deque>
#include <mutex>
#include <string>
#include <string_view>

class ConsoleLog {
public:
    void Add(std::string_view text);
    /// Each line ends with a line feed.
    std::string Text() const;
    /// Whether any has come since the last call.
    bool HasNews();

private:
    static constexpr std::size_t most = 200;  // texts

    mutable std::mutex lock;
    std::deque<std::string> texts;
    bool hasNews = false;
};
