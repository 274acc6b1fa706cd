#include "console/OpenChanker.h"

#include <fmt/format.h>

#include "console/ConsoleDebug.h"
#include "engine/Application.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/World.h"

using engine::Vector2;

namespace {

constexpr float cornerSize = 200, longestPause = 5;

/// -1 at the left or the bottom, 1 at the right or the top, 0 between them.
Vector2 CornerAt(Vector2 place) {
    const auto side = [](float at, float whole) {
        return at < cornerSize ? -1.f : at > whole - cornerSize ? 1.f : 0.f;
    };
    const Vector2 screen = engine::ScreenSize();
    return {side(place.x, screen.x), side(place.y, screen.y)};
}

}  // namespace

void OpenChanker::SetOpen(bool open) {
    isOpen = open;
    if (console) console->SetActive(open);
}

void OpenChanker::PerFrame() {
    const engine::Input& input = engine::TheInput();
    const auto touch = std::ranges::find(input.Touches(), 0, &engine::Touch::id);
    const bool isTouched = touch != input.Touches().end();
    const bool isEnd = isTouched && touch->phase == engine::TouchPhase::Ended, isSecond = hadFirstStroke;
    sinceStroke += engine::Time().realDelta;
    if (sinceStroke > longestPause && (!isTouched || isEnd)) {
        sinceStroke = 0;
        hadFirstStroke = false;
    }
    if (isTouched && touch->phase == engine::TouchPhase::Began) start = touch->position;
    if (isEnd) EndStroke(touch->position, isSecond);  // however long it took
    if (input.IsHeld("Left Alt") && input.WasPressed("Down")) SetOpen(!isOpen);
}

void OpenChanker::Draw() const {
    engine::Gui::Label({10, 160, 150, 20}, fmt::format("{}", holdTimer));
    engine::Gui::Label({10, 180, 150, 20}, fmt::format("{}", clickCount));
}

void OpenChanker::EndStroke(Vector2 end, bool isSecond) {
    const Vector2 wanted{-1, isSecond ? -1.f : 1.f}, opposite = wanted * -1;
    const Vector2 from = CornerAt(start), to = CornerAt(end);
    const bool isRight = from == wanted && to == opposite, isBackwards = from == opposite && to == wanted;
    if (isRight || isBackwards) sinceStroke = 0;
    if (!isRight) return;
    hadFirstStroke = !isSecond;
    if (isSecond) SetOpen(!isOpen);
}

void PerformanceLog::PaintGui() {
    const bool isCovered = bool(node.GetBelow<ConsoleDebug>());  // by the line for commands
    if (!isCovered) engine::Gui::Label({10, 10, 150, 150}, fmt::format("fps: {}", result));
    ++fpsNum;
    passed += engine::Time().delta;
    if (engine::Time().time <= next) return;
    next = engine::Time().time + 0.5;
    result = fmt::format("{}", float(fpsNum) / passed);
    fpsNum = 0;
    passed = 0;
}
