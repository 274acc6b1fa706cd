// What testers see of the console before they open it: nothing but the frame rate.
#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Node.h"

/// Opens and closes the console: with Left Alt and Down, or by two strokes across the window, the first from the left
/// top to the right bottom, the other, within five seconds, from the left bottom to the right top.
class OpenChanker : public engine::Behaviour {
public:
    engine::Ref<engine::Node> console;

    bool IsOpen() const { return isOpen; }
    void SetOpen(bool open);

    void PerFrame() override;
    /// Two figures, from PaintGui of whoever wants to see them.
    void Draw() const;

private:
    void EndStroke(engine::Vector2 end, bool isSecond);

    bool isOpen = false;  // the console may also have closed itself
    bool hadFirstStroke = false;
    float sinceStroke = 0;  // real seconds
    engine::Vector2 start;  // of the stroke that is under way
    float holdTimer = 0;
    int clickCount = 0;
};

/// How many pictures were painted a second, told twice a second.
class PerformanceLog : public engine::Behaviour {
public:
    void PaintGui() override;

private:
    std::string result = "0";
    int fpsNum = 0;
    float passed = 0;   // seconds, since the last refresh
    double next = 0.5;  // refresh, in game time
};
