#include "toolkit/Display.h"

#include "engine/Application.h"
#include "engine/Log.h"
#include "toolkit/Theme.h"
#include "toolkit/UICamera.h"

Display::Display(const char* title, int width, int height) : width(width), height(height) {
    engine::SetScreenSize({float(width), float(height)});
    if (!title) return;
    window = std::make_unique<engine::Window>(title, width, height);
    canvas = std::make_unique<engine::Canvas>(*window);
    constexpr int iconSide = 64;
    canvas->Clear({0, 0, 0, 0});
    Theme::DrawSprite(*canvas, "button icon sword", {2, 2, iconSide - 4, iconSide - 4}, {});
    canvas->UseAsIcon(iconSide);
}

void Display::ReadInput(engine::Input& input) {
    if (!window) return;
    if (!window->ReadInput(input)) engine::Quit();
    if (IsSeen()) engine::SetScreenSize(window->Size());
}

void Display::Draw() {
    if (!IsDrawn()) return;
    canvas->Clear(Theme::background);
    UICamera::DrawAll(*canvas);
}

void Display::Present() {
    if (!picture.empty()) canvas->SavePicture(std::exchange(picture, {}));
    if (IsSeen()) canvas->Present();
}

void Display::FinishPicture(std::chrono::steady_clock::time_point then) {
    if (canvas) canvas->FinishPicture(then);
}

void Display::SavePicture(const std::filesystem::path& file) {
    try {
        if (!canvas) canvas = std::make_unique<engine::Canvas>(width, height);
        picture = file;
    } catch (const std::runtime_error& error) {
        engine::log::Error("no picture can be saved: {}", error.what());
        engine::Quit();  // whoever waits for it would wait for ever
    }
}
