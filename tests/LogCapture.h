// Collects the warnings and errors that the log gets while it lives, and keeps them off the screen.
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/Log.h"

class LogCapture {
public:
    LogCapture() { engine::log::ShowFrom(engine::log::Level(int(engine::log::Level::Error) + 1)); }
    ~LogCapture() { engine::log::ShowFrom(engine::log::Level::Info); }

    std::vector<std::string> Lines() const {
        std::lock_guard guard(lock);
        return lines;
    }
    bool Has(std::string_view part) const {
        for (const std::string& line : Lines()) {
            if (line.find(part) != line.npos) return true;
        }
        return false;
    }

private:
    mutable std::mutex lock;
    std::vector<std::string> lines;
    engine::log::Listener listener{[this](engine::log::Level level, std::string_view line) {
        std::lock_guard guard(lock);
        if (level >= engine::log::Level::Warning) lines.emplace_back(line);
    }};
};
