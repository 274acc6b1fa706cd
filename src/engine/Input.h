// What the player does: touches, of fingertips and of the mouse (the first is touch 0), keys and typing. The window
// tells of it, and so does a tour; it takes effect with the next frame.
#pragma once

#include <functional>
#include <optional>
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
    bool isBroken = false;  // it has ended without the player
};

/// A step of writing: a text, or a key. Letters come as both, so a field takes only those keys that it has a use for.
struct Keystroke {
    std::string text;                           // as an input method gives it, also a whole word; empty for a key
    std::string key;                            // "Backspace", "Return", "Tab", "Left", "Home", "A"
    bool hasControl = false, hasShift = false;  // held with the key
};

class Input {
public:
    const std::vector<Touch>& Touches() const { return touches; }
    /// Where the mouse is, or the first touch.
    Vector2 Pointer() const { return pointer; }
    /// Not once a fingertip was lifted from there.
    bool IsPointing() const { return isPointing; }

    // Keys, by their names: "Escape", "Left Alt", "Down", "A"; also the mouse's "Right Button".

    bool IsHeld(std::string_view key) const { return held.contains(key); }
    bool WasPressed(std::string_view key) const { return pressed.contains(key); }  // in this frame
    /// Whoever makes use of a press leaves nothing of it to those after him.
    void EndPress(std::string_view key);
    /// How far the wheel was turned in this frame, at the pointer; above 0 upwards.
    float Scrolled() const { return scrolled; }
    /// Whoever makes use of the wheel's turn leaves nothing of it to those after him.
    void EndScroll() { scrolled = 0; }

    // Writing. The clipboard is in Application.h.

    /// All of this frame in their order; a key that is held comes again and again.
    const std::vector<Keystroke>& Keystrokes() const { return keystrokes; }
    /// What an input method is still putting together. It shows at the caret, and isn't part of the text yet.
    const std::string& Composed() const { return composed; }
    /// Who is written into says so in each frame, with the caret's place in pixels of the window: an input method is on
    /// only then, and shows its choices beside it.
    void AskForText(Rect caret) { caretPlace = caret; }
    const std::optional<Rect>& CaretPlace() const { return caretPlace; }

    // For whoever tells of it.

    void Press(int id, Vector2 position);
    void Move(int id, Vector2 position);
    void Release(int id, bool isFingertip = false);
    /// He can't be seen any more: nothing is held, and what he had pressed isn't clicked.
    void LetGo();
    void Point(Vector2 position);  // without a touch
    void Scroll(float steps);
    void PressKey(std::string key);  // also again while it is held
    void ReleaseKey(std::string key);
    void Type(std::string text);  // "\b" and "\n" in it are the keys
    void Compose(std::string text);

    /// Takes in what was told since the last frame.
    void BeginFrame();

private:
    Touch* Find(int id);
    void PointAt(Vector2 position);

    /// Each is a step of the player's. False: not in this frame any more (a touch begins in one and ends in another).
    std::vector<std::function<bool()>> told;
    std::vector<Touch> touches;
    Vector2 pointer;
    bool isPointing = true;
    std::set<std::string, std::less<>> held, pressed;
    std::vector<Keystroke> keystrokes;
    std::string composed;
    std::optional<Rect> caretPlace;
    float scrolled = 0;
};

/// The player's own, in the window.
Input& TheInput();

}  // namespace engine
