#include "engine/Input.h"

namespace engine {

Touch* Input::Find(int id) {
    for (Touch& touch : touches) {
        if (touch.id == id && touch.phase != TouchPhase::Ended) return &touch;
    }
    return nullptr;
}

void Input::Press(int id, Vector2 position) {
    pointer = position;
    if (!Find(id)) touches.push_back({id, position, TouchPhase::Began});
}

void Input::Move(int id, Vector2 position) {
    pointer = position;
    Touch* const touch = Find(id);
    if (!touch) return;
    touch->position = position;
    if (touch->phase == TouchPhase::Stationary) touch->phase = TouchPhase::Moved;
}

void Input::Release(int id) {
    Touch* const touch = Find(id);
    if (touch && touch->phase == TouchPhase::Began) {
        ending.push_back(id);
    } else if (touch) {
        touch->phase = TouchPhase::Ended;
    }
}

void Input::EndFrame() {
    std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
    for (Touch& touch : touches) touch.phase = TouchPhase::Stationary;
    for (const int id : std::exchange(ending, {})) Release(id);
}

}  // namespace engine
