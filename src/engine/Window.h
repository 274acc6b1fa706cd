// The player's window, and what he does in it.
#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "engine/Input.h"
#include "engine/Math.h"

struct SDL_Window;

namespace engine {

class Window {
public:
    /// Throws std::runtime_error when there can be none.
    Window(const char* title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    /// In pixels.
    Vector2 Size() const;
    /// Not while it is minimised.
    bool IsSeen() const;

    /// Tells what the player did since the last call. False when he closed the window.
    bool ReadInput(Input& input);

    SDL_Window* Handle() const { return window; }

private:
    /// The mouse, or a fingertip: its screen's number and its own.
    using Finger = std::pair<std::int64_t, std::int64_t>;

    void Press(Input& input, Finger finger, Vector2 place);
    /// False when it has pressed nothing.
    bool Move(Input& input, Finger finger, Vector2 place);
    void Release(Input& input, Finger finger);
    /// A button that is let go while the window can't be seen stays held for SDL, which keeps the next press to itself.
    void HearNextPress(Input& input, Vector2 place);

    SDL_Window* window = nullptr;
    enum class Button { Seen, Held, LetGo } unseen = Button::Seen;
    std::vector<std::optional<Finger>> touching;  // by the number of its touch: the first is touch 0
};

}  // namespace engine
