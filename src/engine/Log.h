// The log. Any thread may write; one line an event, to the standard error stream and to the listeners.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

namespace engine::log {

/// What is for debugging reaches only the listeners.
enum class Level { Debug, Info, Warning, Error };

void Write(Level level, std::string_view line);
/// Whether anybody would get a line of that level; for lines that take time to make.
bool IsHeard(Level level);

template <class... Arguments>
void Debug(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(Level::Debug, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <class... Arguments>
void Info(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(Level::Info, fmt::format(format, std::forward<Arguments>(arguments)...));
}
template <class... Arguments>
void Warning(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(Level::Warning, fmt::format(format, std::forward<Arguments>(arguments)...));
}
template <class... Arguments>
void Error(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(Level::Error, fmt::format(format, std::forward<Arguments>(arguments)...));
}

/// Receives every line from now on, from any thread, until the returned object ends. It must not write to the log.
class Listener {
public:
    explicit Listener(std::function<void(Level, std::string_view)> receive);
    ~Listener();
    Listener(const Listener&) = delete;

private:
    friend void Write(Level, std::string_view);
    std::function<void(Level, std::string_view)> receive;
};

/// Lines below this level don't go to the standard error stream; listeners get them all the same.
void ShowFrom(Level level);

}  // namespace engine::log
