#include "engine/Window.h"

#include <SDL2/SDL.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr int smallestWidth = 640, smallestHeight = 360;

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

std::string NameOf(SDL_Keycode key) { return key == SDLK_KP_ENTER ? "Return" : SDL_GetKeyName(key); }

}  // namespace

Window::Window(const char* title, int width, int height) {
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // the rest of the desktop stays as it is
    if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_OPENGL);
    if (!window) throw std::runtime_error(SDL_GetError());
    SDL_SetWindowMinimumSize(window, smallestWidth, smallestHeight);
}

Window::~Window() { SDL_DestroyWindow(window); }

Vector2 Window::Size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(std::max(width, 1)), float(std::max(height, 1))};
}

bool Window::IsSeen() const { return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

bool Window::ReadInput(Input& input) {
    const float height = Size().y;
    SwitchTextInput(input, height);
    bool goesOn = true;
    const auto place = [&](int x, int y) { return Vector2{float(x), height - float(y)}; };
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT: goesOn = false; break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) input.Press(0, place(event.button.x, event.button.y));
                if (event.button.button == SDL_BUTTON_RIGHT) input.PressKey("Right Button");
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) input.Release(0);
                if (event.button.button == SDL_BUTTON_RIGHT) input.ReleaseKey("Right Button");
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.state & SDL_BUTTON_LMASK)
                    input.Move(0, place(event.motion.x, event.motion.y));
                else
                    input.Point(place(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL: input.Scroll(event.wheel.preciseY); break;
            case SDL_WINDOWEVENT:
                // Whoever holds something then lets it go unseen.
                for (const int lost : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_MINIMIZED}) {
                    if (event.window.event == lost) input.LetGo();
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
    return goesOn;
}

}  // namespace engine
