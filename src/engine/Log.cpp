/*
 * Passes lines to the error stream and the listeners under one process-wide mutex, which also
 * guards the listener list and the lowest shown level. Write holds it while listeners run, so a
 * listener that logs would lock it twice.
 */
#include "engine/Log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace engine::log {
namespace {

// Never destroyed: threads may write until the very end of the process.
struct State {
    std::mutex lock;
    std::vector<Listener*> listeners;
    Level shownFrom = Level::Info;
};
State& TheState() {
    static State& state = *new State;
    return state;
}

constexpr const char* names[] = {"debug", "info", "warning", "error"};

}  // namespace

void Write(Level level, std::string_view line) {
    State& state = TheState();
    std::lock_guard guard(state.lock);
    if (level >= state.shownFrom) {
        // The precision is needed because a string_view need not end in a null character.
        std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(line.size()), line.data());
    }
    for (Listener* listener : state.listeners) listener->receive(level, line);
}

bool IsHeard(Level level) {
    std::lock_guard guard(TheState().lock);
    return level >= TheState().shownFrom || !TheState().listeners.empty();
}

void ShowFrom(Level level) {
    std::lock_guard guard(TheState().lock);
    TheState().shownFrom = level;
}

Listener::Listener(std::function<void(Level, std::string_view)> receive) : receive(std::move(receive)) {
    std::lock_guard guard(TheState().lock);
    TheState().listeners.push_back(this);
}

Listener::~Listener() {
    // Waits for a Write under way, so `receive` isn't destroyed in the middle of a call.
    std::lock_guard guard(TheState().lock);
    std::erase(TheState().listeners, this);
}

}  // namespace engine::log
