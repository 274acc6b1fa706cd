// A tour plays the game from a script, as a person would, and checks what it sees. One step a line:
//
//     wait SCREEN NODE            until the screen shows that node
//     event NAME                  until that event is handed out
//     click SCREEN NODE           as soon as nothing lies over it
//     hold SCREEN NODE SECONDS    keeps the finger on it
//     drag SCREEN NODE X Y [S]    from there, by so many units of the screens, and holds it there for S seconds
//     type TEXT                   into the field that was clicked; \n sends it
//     key NAME SECONDS            holds a key, such as W or Escape
//     walk X Z                    taps the ground there
//     near NODE DISTANCE          until the player's character is that near to it; away: until it is farther off
//     check SCREEN NODE = TEXT    until the first label there reads so
//     gone SCREEN NODE            until it isn't shown any more
//     log TEXT                    until a line of the log has had that text, since the last such step
//     time NAME                   prints the milliseconds since the last such step
//     trouble WORD                what the local server does wrong from now on; "none" ends it
//     open SCREEN                 shows a layout without its code
//     picture FILE                saves what the window shows
//     print                       what is on the screen
//
// SCREEN is the name of a layout. A step that takes longer than ten seconds fails, and with it the tour.
#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "core/EventListener.h"
#include "engine/Component.h"
#include "engine/Input.h"
#include "engine/Log.h"

class Tour : public engine::Behaviour {
public:
    enum class State { Running, Passed, Failed };

    /// Starts the script, with what it needs of the window.
    void Play(const std::filesystem::path& file, engine::Input& input,
              std::function<bool(const std::filesystem::path&)> savePicture);
    State Result() const { return state; }

private:
    struct Step {
        int line;
        std::string command;
        std::vector<std::string> words;

        std::string Word(std::size_t index) const { return index < words.size() ? words[index] : std::string(); }
        float Number(std::size_t index) const;
    };

    engine::Routine PlaySteps();
    /// Tries to begin the step; true when it is done but for what it takes in time.
    bool Try(const Step& step);
    engine::Routine Finish(const Step& step);
    /// Puts the finger on the node, as soon as nothing lies over it.
    bool Touch(const std::string& screen, const std::string& name);
    bool Walk(float x, float z);
    bool IsNear(const std::string& name, float distance) const;
    bool WasLogged(const std::string& text);
    void OnEvent() { isEventHere = true; }

    std::vector<Step> steps;
    engine::Input* input = nullptr;
    std::function<bool(const std::filesystem::path&)> savePicture;
    engine::Vector2 finger;
    std::string awaitedEvent;
    bool isEventHere = false;
    State state = State::Running;

    std::mutex logLock;  // any thread may write to the log
    std::vector<std::string> logged;
    engine::log::Listener listener{[this](engine::log::Level, std::string_view line) {
        const std::lock_guard lock(logLock);
        logged.emplace_back(line);
    }};
    std::chrono::steady_clock::time_point timedAt = std::chrono::steady_clock::now();
};
