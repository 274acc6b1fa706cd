// What the player does: touches (the mouse is touch 0) and keys. The window fills it in, and so does a tour.
#pragma once

#include <string>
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

    // For whoever fills it in.

    void Press(int id, Vector2 position);
    void Move(int id, Vector2 position);
    void Release(int id);
    /// At the end of a frame: what began or ended in it did so once.
    void EndFrame();

private:
    Touch* Find(int id);

    std::vector<Touch> touches;
    std::vector<int> ending;  // began in this frame and was lifted already: it ends in the next
    Vector2 pointer;
};

}  // namespace engine
