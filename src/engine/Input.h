// What the player does: touches (the mouse is touch 0), keys and typing. The window tells of it, and so does a tour; it
// takes effect with the next frame.
#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended };

struct Touch {
    int id;
    Vector2 position;  // in pixels of the window, from the left bottom
    TouchPhase phase;
};

class Input {
public:
    const std::vector<Touch>& Touches() const { return touches; }
    /// Where the mouse is, or the first touch.
    Vector2 Pointer() const { return pointer; }

    // Keys, by their names: "Escape", "Left Alt", "Down", "A".

    bool IsHeld(std::string_view key) const { return held.contains(key); }
    bool WasPressed(std::string_view key) const { return pressed.contains(key); }  // in this frame
    /// How far the wheel was turned in this frame; above 0 upwards.
    float Scrolled() const { return scrolled; }
    /// What was typed in this frame; "\b" takes a character back, "\n" is Return.
    const std::string& Typed() const { return typed; }

    // For whoever tells of it.

    void Press(int id, Vector2 position);
    void Move(int id, Vector2 position);
    void Release(int id);
    void Point(Vector2 position);  // without a touch
    void Scroll(float steps);
    void PressKey(std::string key);
    void ReleaseKey(std::string key);
    void Type(std::string text);

    /// Takes in what was told since the last frame.
    void BeginFrame();

private:
    Touch* Find(int id);

    /// Each is a step of the player's. False: not in this frame any more (a touch begins in one and ends in another).
    std::vector<std::function<bool()>> told;
    std::vector<Touch> touches;
    Vector2 pointer;
    std::set<std::string, std::less<>> held, pressed;
    std::string typed;
    float scrolled = 0;
};

/// The player's own, in the window.
Input& TheInput();

}  // namespace engine
