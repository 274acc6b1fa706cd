#include "console/Tour.h"

#include <fstream>
#include <iostream>

#include "engine/Log.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr double longestStep = 10;

/// The node of that name in the open screen of that layout.
Ref<Node> FindIn(const std::string& screen, const std::string& name) {
    const Ref<Node> root = engine::FindNode("UIParent/" + screen + "(Clone)");
    const Ref<engine::Behaviour> code = root ? root->Get<engine::Behaviour>() : nullptr;
    return code && code->HadFirstFrame() ? root->Find(name) : nullptr;
}

std::string TextOf(const Node& node) {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    return label ? label->text : std::string();
}

void PrintTree(const Node& node, int depth = 0) {
    std::string line(std::size_t(depth) * 2, ' ');
    line += node.name + (node.IsActive() ? "" : " (inactive)");
    if (const Ref<UILabel> label = node.Get<UILabel>()) line += " \"" + label->text + "\"";
    std::cout << line << "\n";
    for (const Ref<Node>& child : node.Children()) PrintTree(*child, depth + 1);
}

}  // namespace

void Tour::Play(const std::filesystem::path& file, engine::Input& from,
                std::function<bool(const std::filesystem::path&)> save) {
    input = &from;
    savePicture = std::move(save);
    std::ifstream stream(file);
    if (!stream) engine::log::Error("there is no tour {}", file.string());
    std::string text;
    for (int line = 1; std::getline(stream, text); ++line) {
        std::istringstream words(text);
        Step step{line, {}, {}};
        if (!(words >> step.command) || step.command[0] == '#') continue;
        for (std::string word; step.words.size() < 2 && words >> word;) step.words.push_back(word);
        if (std::string rest; std::getline(words >> std::ws, rest)) step.words.push_back(rest);
        steps.push_back(std::move(step));
    }
    if (steps.empty()) state = State::Failed;
    StartRoutine(&Tour::PlaySteps);
}

engine::Routine Tour::PlaySteps() {
    for (const Step& step : steps) {
        const double latest = engine::Time().realTime + longestStep;
        while (!Try(step)) {
            if (engine::Time().realTime > latest) {
                engine::log::Error("the tour failed in line {}: {} {}", step.line, step.command,
                                   fmt::join(step.words, " "));
                PrintTree(engine::TheWorld().Scene());
                state = State::Failed;
                co_return;
            }
            co_await engine::NextFrame{};
        }
        co_await engine::NextFrame{};
    }
    state = State::Passed;
}

bool Tour::Try(const Step& step) {
    const auto word = [&](std::size_t index) { return index < step.words.size() ? step.words[index] : std::string(); };
    if (step.command == "wait") return bool(FindIn(word(0), word(1)));
    if (step.command == "click") return Click(word(0), word(1));
    if (step.command == "check") {
        const Ref<Node> node = FindIn(word(0), word(1));
        return node && "= " + TextOf(*node) == word(2);
    }
    if (step.command == "event") {
        if (awaitedEvent != word(0)) {
            awaitedEvent = word(0);
            isEventHere = false;
            EventListener::Instance().RegistEventListener(awaitedEvent, BindEvent(*this, &Tour::OnEvent));
        }
        return isEventHere;
    }
    if (step.command == "picture") return savePicture(word(0));
    if (step.command == "print") {
        PrintTree(engine::TheWorld().Scene());
        return true;
    }
    return false;
}

/// Taps where the node is, as soon as nothing lies over it.
bool Tour::Click(const std::string& screen, const std::string& name) {
    const Ref<Node> node = FindIn(screen, name);
    const Ref<Node> cameraNode = engine::FindNode("2DCamera");
    if (!node || !cameraNode) return false;
    const Ref<UICamera> camera = cameraNode->Get<UICamera>();
    const engine::Vector2 place = camera->PlaceOf(*node);
    if (camera->Hit(place) != node) return false;
    input->Press(0, place);
    input->Release(0);
    return true;
}
