#include "engine/Input.h"

#include <algorithm>

namespace engine {

Input& TheInput() {
    static Input input;
    return input;
}

Touch* Input::Find(int id) {
    for (Touch& touch : touches) {
        if (touch.id == id && touch.phase != TouchPhase::Ended) return &touch;
    }
    return nullptr;
}

void Input::EndPress(std::string_view key) {
    if (const auto found = pressed.find(key); found != pressed.end()) pressed.erase(found);
}

void Input::PointAt(Vector2 position) {
    pointer = position;
    isPointing = true;
}

void Input::Press(int id, Vector2 position) {
    told.push_back([=, this] {
        PointAt(position);
        if (!Find(id)) touches.push_back({id, position, TouchPhase::Began});
        return true;
    });
}

void Input::Move(int id, Vector2 position) {
    told.push_back([=, this] {
        Touch* const touch = Find(id);
        if (touch && touch->phase == TouchPhase::Began) return false;
        PointAt(position);
        if (touch) {
            touch->position = position;
            touch->phase = TouchPhase::Moved;
        }
        return true;
    });
}

void Input::Release(int id, bool isFingertip) {
    told.push_back([=, this] {
        Touch* const touch = Find(id);
        if (touch && touch->phase == TouchPhase::Began) return false;
        isPointing = !isFingertip;
        if (touch) touch->phase = TouchPhase::Ended;
        return true;
    });
}

void Input::LetGo() {
    told.push_back([this] {
        if (std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0) return false;
        for (Touch& touch : touches) {
            if (touch.phase != TouchPhase::Ended) touch = {touch.id, touch.position, TouchPhase::Ended, true};
        }
        held.clear();
        return true;
    });
}

void Input::Point(Vector2 position) {
    told.push_back([=, this] {
        PointAt(position);
        return true;
    });
}

void Input::Scroll(float steps) {
    told.push_back([=, this] {
        scrolled += steps;
        return true;
    });
}

void Input::PressKey(std::string key) {
    told.push_back([=, this] {
        if (held.insert(key).second) pressed.insert(key);
        keystrokes.push_back(
            {"", key, IsHeld("Left Ctrl") || IsHeld("Right Ctrl"), IsHeld("Left Shift") || IsHeld("Right Shift")});
        return true;
    });
}

void Input::ReleaseKey(std::string key) {
    told.push_back([=, this] {
        held.erase(key);
        return true;
    });
}

void Input::Type(std::string text) {
    told.push_back([=, this] {
        for (const char byte : text) {
            if (byte == '\b' || byte == '\n') {
                keystrokes.push_back({"", byte == '\b' ? "Backspace" : "Return"});
            } else {
                if (keystrokes.empty() || keystrokes.back().text.empty()) keystrokes.emplace_back();
                keystrokes.back().text += byte;
            }
        }
        return true;
    });
}

void Input::Compose(std::string text) {
    told.push_back([=, this] {
        composed = text;
        return true;
    });
}

void Input::BeginFrame() {
    std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
    for (Touch& touch : touches) touch.phase = TouchPhase::Stationary;
    pressed.clear();
    keystrokes.clear();
    caretPlace.reset();
    scrolled = 0;
    std::size_t done = 0;
    while (done < told.size() && told[done]()) ++done;
    told.erase(told.begin(), told.begin() + std::ptrdiff_t(done));
}

}  // namespace engine
