#include "engine/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

void Tell(SDL_EventType what, SDL_FingerID finger, Vector2 place) {
    SDL_Event event{.tfinger = {.type = what, .touchId = 5, .fingerId = finger, .x = place.x, .y = place.y}};
    SDL_PushEvent(&event);
}

void Click(SDL_EventType what, int x, int y) {
    SDL_Event event{.button = {.type = what, .button = SDL_BUTTON_LEFT, .x = x, .y = y}};
    SDL_PushEvent(&event);
}

std::string Told(Window& window, Input& input) {
    window.ReadInput(input);
    input.BeginFrame();
    std::string all;
    for (const Touch& touch : input.Touches()) {
        all += fmt::format("{}{} at {},{}  ", touch.id, "bms-"[int(touch.phase)], touch.position.x, touch.position.y);
    }
    return all;
}

TEST(Window, EachFingertipIsATouchOfItsOwnBesideTheMouse) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window("", 800, 400);
    Input input;
    Tell(SDL_FINGERDOWN, 70, {0.25f, 0.5f});
    Tell(SDL_FINGERDOWN, 71, {0.75f, 0.25f});
    EXPECT_EQ(Told(window, input), "0b at 200,200  1b at 600,300  ");
    Tell(SDL_FINGERMOTION, 70, {0.5f, 0.5f});
    Click(SDL_MOUSEBUTTONDOWN, 10, 390);
    EXPECT_EQ(Told(window, input), "0m at 400,200  1s at 600,300  2b at 10,10  ");
    Tell(SDL_FINGERUP, 70, {0.5f, 0.5f});
    Tell(SDL_FINGERDOWN, 72, {0, 0});
    Click(SDL_MOUSEBUTTONUP, 10, 390);
    EXPECT_EQ(Told(window, input), "0- at 400,200  1s at 600,300  2- at 10,10  0b at 0,400  ");
    EXPECT_FALSE(input.Touches().empty());
}

TEST(Window, WhereAFingertipWasLiftedNothingPoints) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window("", 800, 400);
    Input input;
    Tell(SDL_FINGERDOWN, 70, {0.25f, 0.5f});
    Told(window, input);
    EXPECT_TRUE(input.IsPointing());
    Tell(SDL_FINGERUP, 70, {0.25f, 0.5f});
    Told(window, input);
    EXPECT_FALSE(input.IsPointing());
    Click(SDL_MOUSEBUTTONDOWN, 10, 10);
    Click(SDL_MOUSEBUTTONUP, 10, 10);
    Told(window, input), Told(window, input);
    EXPECT_TRUE(input.IsPointing()) << "the mouse is still there";
}

}  // namespace
