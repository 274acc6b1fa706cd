#include "console/ConsoleLog.h"

#include <utility>

void ConsoleLog::Add(std::string_view text) {
    const std::lock_guard guard(lock);
    texts.emplace_front(text);
    if (texts.size() > most) texts.pop_back();
    hasNews = true;
}

std::string ConsoleLog::Text() const {
    const std::lock_guard guard(lock);
    std::string all;
    for (const std::string& text : texts) all += text + '\n';
    return all;
}

bool ConsoleLog::HasNews() {
    const std::lock_guard guard(lock);
    return std::exchange(hasNews, false);
}
