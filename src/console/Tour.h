// A tour plays the game from a script, as a person would, and checks what it sees. One step a line:
//
//     wait SCREEN NODE            until the screen shows that node
//     event NAME                  until that event is handed out
//     click SCREEN NODE           as soon as nothing lies over it
//     check SCREEN NODE = TEXT    until the first label there reads so
//     picture FILE                saves what the window shows
//     print                       the tree of nodes
//
// SCREEN is the name of a layout. A step that takes longer than ten seconds fails, and with it the tour.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "core/EventListener.h"
#include "engine/Component.h"
#include "engine/Input.h"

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
    };

    engine::Routine PlaySteps();
    /// Tries the step; true when it is done.
    bool Try(const Step& step);
    bool Click(const std::string& screen, const std::string& name);
    void OnEvent() { isEventHere = true; }

    std::vector<Step> steps;
    engine::Input* input = nullptr;
    std::function<bool(const std::filesystem::path&)> savePicture;
    std::string awaitedEvent;
    bool isEventHere = false;
    State state = State::Running;
};
