#include "engine/Window.h"

#include <SDL2/SDL.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr int smallestWidth = 640, smallestHeight = 360;
constexpr std::pair<std::int64_t, std::int64_t> mouse{-1, 0};

/// Not on a touch pad, which moves the mouse.
bool IsOnScreen(const SDL_TouchFingerEvent& finger) {
    const SDL_TouchDeviceType device = SDL_GetTouchDeviceType(finger.touchId);
    return device != SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE && device != SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;
}

/// An input method gets the keys only while somebody writes: W, A, S and D are for walking.
void SwitchTextInput(Input& input, float height) {
    const std::optional<Rect>& caret = input.CaretPlace();
    if (!caret) {
        if (!SDL_IsTextInputActive()) return;
        SDL_StopTextInput();
        return input.Compose("");
    }
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
    const SDL_Rect place{int(caret->x), int(height - caret->y - caret->height), int(caret->width), int(caret->height)};
    SDL_SetTextInputRect(&place);
}

std::pair<std::int64_t, std::int64_t> FingerOf(const SDL_TouchFingerEvent& told) {
    return {told.touchId, told.fingerId};
}

/// With the borders that the desktop gives it, which it has told by the next event.
bool IsLargerThanScreen(SDL_Window* window, int width, int height) {
    SDL_PumpEvents();
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    SDL_Rect free{};
    const bool isKnown = SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &free) == 0;
    return isKnown && (width + left + right > free.w || height + top + bottom > free.h);
}

std::string NameOf(SDL_Keycode key) { return key == SDLK_KP_ENTER ? "Return" : SDL_GetKeyName(key); }

}  // namespace

Window::Window(const char* title, int width, int height) {
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");                  // a fingertip counts once
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // the rest of the desktop stays as it is
    if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_OPENGL);
    if (!window) throw std::runtime_error(SDL_GetError());
    SDL_SetWindowMinimumSize(window, smallestWidth, smallestHeight);
    if (IsLargerThanScreen(window, width, height)) SDL_MaximizeWindow(window);
}

Window::~Window() { SDL_DestroyWindow(window); }

Vector2 Window::Size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(std::max(width, 1)), float(std::max(height, 1))};
}

bool Window::IsSeen() const { return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

void Window::Press(Input& input, Finger finger, Vector2 place) {
    auto touch = std::find(touching.begin(), touching.end(), std::nullopt);
    if (touch == touching.end()) touch = touching.emplace(touch);
    *touch = finger;
    input.Press(int(touch - touching.begin()), place);
}

bool Window::Move(Input& input, Finger finger, Vector2 place) {
    const auto touch = std::ranges::find(touching, finger);
    if (touch != touching.end()) input.Move(int(touch - touching.begin()), place);
    return touch != touching.end();
}

void Window::Release(Input& input, Finger finger) {
    const auto touch = std::ranges::find(touching, finger);
    if (touch == touching.end()) return;
    input.Release(int(touch - touching.begin()), finger != mouse);
    touch->reset();
}

void Window::HearNextPress(Input& input, Vector2 place) {
    const bool isHeld = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    if (unseen == Button::Held && !isHeld) {
        SDL_PumpEvents();  // it may just have been told
        unseen = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK ? Button::LetGo : Button::Seen;
    } else if (unseen == Button::LetGo && isHeld && SDL_GetMouseFocus() == window) {
        unseen = Button::Seen;
        Press(input, mouse, place);
    }
}

bool Window::ReadInput(Input& input) {
    const auto [width, height] = Size();
    SwitchTextInput(input, height);
    bool goesOn = true;
    const auto place = [&](int x, int y) { return Vector2{float(x), height - float(y)}; };
    const auto placeOf = [&](const SDL_TouchFingerEvent& finger) {
        return Vector2{finger.x * width, (1 - finger.y) * height};
    };
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT: goesOn = false; break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) Press(input, mouse, place(event.button.x, event.button.y));
                if (event.button.button == SDL_BUTTON_RIGHT) input.PressKey("Right Button");
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) {
                    // Faster than a frame.
                    if (unseen == Button::LetGo) Press(input, mouse, place(event.button.x, event.button.y));
                    unseen = Button::Seen;
                    Release(input, mouse);
                }
                if (event.button.button == SDL_BUTTON_RIGHT) input.ReleaseKey("Right Button");
                break;
            case SDL_MOUSEMOTION:
                if (!Move(input, mouse, place(event.motion.x, event.motion.y)))
                    input.Point(place(event.motion.x, event.motion.y));
                break;
            case SDL_FINGERDOWN:
                if (IsOnScreen(event.tfinger)) Press(input, FingerOf(event.tfinger), placeOf(event.tfinger));
                break;
            case SDL_FINGERMOTION: Move(input, FingerOf(event.tfinger), placeOf(event.tfinger)); break;
            case SDL_FINGERUP: Release(input, FingerOf(event.tfinger)); break;
            case SDL_MOUSEWHEEL: input.Scroll(event.wheel.preciseY); break;
            case SDL_WINDOWEVENT:
                // Whoever holds something then lets it go unseen.
                for (const int lost : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_MINIMIZED}) {
                    if (event.window.event != lost) continue;
                    input.LetGo();
                    touching.clear();
                    if (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) unseen = Button::Held;
                }
                break;
            case SDL_KEYDOWN: input.PressKey(NameOf(event.key.keysym.sym)); break;
            case SDL_KEYUP: input.ReleaseKey(NameOf(event.key.keysym.sym)); break;
            case SDL_TEXTINPUT: input.Type(event.text.text); break;
            case SDL_TEXTEDITING: input.Compose(event.edit.text); break;
            case SDL_TEXTEDITING_EXT:
                input.Compose(event.editExt.text);
                SDL_free(event.editExt.text);
                break;
            default: break;
        }
    }
    if (unseen != Button::Seen) {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        HearNextPress(input, place(x, y));
    }
    return goesOn;
}

}  // namespace engine
