#include "console/Tour.h"

#include <fstream>
#include <iostream>

#include "console/Gallery.h"
#include "core/typeParser.h"
#include "engine/Camera.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "toolkit/Markup.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr double longestStep = 10;
constexpr int dragSteps = 10;

Ref<Node> FindScreen(const std::string& layout) {
    for (const char* parent : {"UIParent/", ""}) {
        if (const Ref<Node> root = engine::FindNode(parent + layout + "(Clone)")) return root;
    }
    return {};
}

/// The node of that name in the open screen of that layout, or at a path in it.
Ref<Node> FindIn(const std::string& screen, const std::string& name) {
    const Ref<Node> root = FindScreen(screen);
    const Ref<engine::Behaviour> code = root ? root->Get<engine::Behaviour>() : nullptr;
    if (!root || (code && !code->HadFirstFrame())) return {};
    const std::size_t slash = name.find('/');
    const Ref<Node> found = root->Find(name.substr(0, slash));
    if (!found || slash == name.npos) return found;
    const Ref<Node> below = found->At(name.substr(slash + 1));
    return below && below->IsActiveInScene() ? below : nullptr;
}

std::string TextOf(const Node& node) {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    return label ? WithoutMarks(label->text) : std::string();
}

/// What a person could read and touch, screen by screen.
void PrintScreen(const Node& node, const std::string& path = {}) {
    for (const Ref<Node>& child : node.Children()) {
        if (!child->IsActive()) continue;
        const std::string place = path + "/" + child->name;
        const Ref<UILabel> label = child->Get<UILabel>();
        const Ref<engine::Collider> collider = child->Get<engine::Collider>();
        const bool isButton = collider && collider->IsActive() && child->Get<UIWidget>();
        if (isButton || (label && !label->text.empty())) {
            std::cout << (isButton ? "  [" : "   ") << place.substr(1) << (isButton ? "] " : "  ") << TextOf(*child)
                      << "\n";
        }
        PrintScreen(*child, place);
    }
}

}  // namespace

float Tour::Step::Number(std::size_t index) const { return typeParser::floatParse(Word(index)); }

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
        const std::size_t single = step.command == "type" || step.command == "log" ? 0 : 2;
        for (std::string word; step.words.size() < single && words >> word;) step.words.push_back(word);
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
                if (const Ref<Node> player = engine::FirstTagged("Player")) {
                    std::cout << fmt::format("the player at {} {}\n", player->Position().x, player->Position().z);
                }
                PrintScreen(engine::TheWorld().Scene());
                state = State::Failed;
                co_return;
            }
            co_await engine::NextFrame{};
        }
        co_await Finish(step);
        co_await engine::NextFrame{};
    }
    state = State::Passed;
}

bool Tour::Try(const Step& step) {
    const std::string& command = step.command;
    if (command == "wait") return bool(FindIn(step.Word(0), step.Word(1)));
    if (command == "gone") return !FindIn(step.Word(0), step.Word(1));
    if (command == "click" || command == "hold" || command == "drag") return Touch(step.Word(0), step.Word(1));
    if (command == "walk") return Walk(step.Number(0), step.Number(1));
    if (command == "near") return IsNear(step.Word(0), step.Number(1));
    if (command == "away") return !IsNear(step.Word(0), step.Number(1));
    if (command == "check") {
        const Ref<Node> node = FindIn(step.Word(0), step.Word(1));
        return node && "= " + TextOf(*node) == step.Word(2);
    }
    if (command == "type") {
        std::string text = step.Word(0);
        const bool isSent = text.ends_with("\\n");
        if (isSent) text.replace(text.size() - 2, 2, "\n");
        input->Type(text);
        return true;
    }
    if (command == "key") {
        input->PressKey(step.Word(0));
        return true;
    }
    if (command == "event") {
        if (awaitedEvent != step.Word(0)) {
            awaitedEvent = step.Word(0);
            isEventHere = false;
            EventListener::Instance().RegistEventListener(awaitedEvent, BindEvent(*this, &Tour::OnEvent));
        }
        return isEventHere;
    }
    if (command == "trouble") {
        std::ofstream(engine::Preferences::Folder() / "trouble.txt") << step.Word(0);
        return true;
    }
    if (command == "log") return WasLogged(step.Word(0));
    if (command == "time") {
        const auto last = std::exchange(timedAt, std::chrono::steady_clock::now());
        std::cout << fmt::format("{}: {} ms\n", step.Word(0),
                                 std::chrono::duration_cast<std::chrono::milliseconds>(timedAt - last).count());
        return true;
    }
    if (command == "open") return bool(ShowLayout(step.Word(0)));
    if (command == "picture") return savePicture(step.Word(0));
    if (command == "print") {
        PrintScreen(engine::TheWorld().Scene());
        return true;
    }
    return false;
}

bool Tour::WasLogged(const std::string& text) {
    const std::lock_guard lock(logLock);
    const auto found =
        std::ranges::find_if(logged, [&](const std::string& line) { return line.find(text) != line.npos; });
    if (found == logged.end()) return false;
    logged.erase(logged.begin(), found + 1);
    return true;
}

/// The part of a step that needs time.
engine::Routine Tour::Finish(const Step& step) {
    const bool isTouch = step.command == "click" || step.command == "hold" || step.command == "drag";
    if (step.command == "hold") co_await engine::Seconds{step.Number(2)};
    if (step.command == "key") {
        co_await engine::Seconds{step.Number(1)};
        input->ReleaseKey(step.Word(0));
    }
    if (step.command == "drag") {
        std::istringstream way(step.Word(2));
        engine::Vector2 units;
        float seconds = 0;
        way >> units.x >> units.y >> seconds;
        for (int part = 1; part <= dragSteps; ++part) {
            const engine::Vector2 moved = units * (float(part) / dragSteps / UICamera::UnitsPerPixel());
            input->Move(0, finger + moved);
            co_await engine::NextFrame{};
        }
        co_await engine::Seconds{seconds};
    }
    if (!isTouch && step.command != "walk") co_return;
    input->Release(0);
    for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame{};  // until it has been felt
}

bool Tour::Touch(const std::string& screen, const std::string& name) {
    const Ref<Node> node = FindIn(screen, name);
    const Ref<UICamera> camera = node ? UICamera::ForLayer(node->layer) : nullptr;
    if (!camera) return false;
    // Not before it has found its place on the screen.
    const engine::Vector2 before = std::exchange(finger, camera->PlaceOf(*node));
    if (before != finger || HitNode(finger) != node) return false;
    input->Press(0, finger);
    return true;
}

bool Tour::IsNear(const std::string& name, float distance) const {
    const Ref<Node> player = engine::FirstTagged("Player"), other = engine::FindNode(name);
    return player && other && Distance(player->Position(), other->Position()) < distance;
}

bool Tour::Walk(float x, float z) {
    const Ref<engine::Camera> camera = engine::MainCamera();
    const auto ground = engine::RayCast({{x, 100, z}, {0, -1, 0}}, 200, engine::LayerMask("Floor"));
    if (!camera || !ground) return false;
    const engine::Vector3 place = camera->WorldToScreen(ground->point);
    if (place.z <= 0) return false;
    input->Press(0, {place.x, place.y});
    return true;
}
