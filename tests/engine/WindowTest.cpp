#include "engine/Window.h"

#include <SDL2/SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/OpenGl.h"

using namespace engine;

namespace {

class AWindow : public testing::Test {
protected:
    static void SetUpTestSuite() {
        const GlContext any(nullptr);  // whose libraries stay, with what the search for leaks must find in them
        setenv("SDL_VIDEODRIVER", "offscreen", true);
        unsetenv("DISPLAY");  // through which a library looks for the session's bus, and leaks when there is none
    }

    Window window{"", 800, 400};
    Input input;
};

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

TEST_F(AWindow, TakesEachFingertipForATouchOfItsOwnBesideTheMouse) {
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
}

TEST_F(AWindow, HasNoPointerWhereAFingertipWasLifted) {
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

TEST_F(AWindow, IsDrawnAndSavedAnewWhileTheLastPictureIsShown) {
    const auto draw = [](Canvas& canvas, int number) {
        canvas.Clear({0.1f, 0.2f, 0.3f});
        canvas.Text({20, 20}, fmt::format("picture {}", number), 60, {});
        const auto file = std::filesystem::path(testing::TempDir()) / "window.png";
        EXPECT_TRUE(canvas.SavePicture(file));
        canvas.Present();
        return ReadFile(file).value_or("");
    };
    std::vector<std::string> saved;
    {
        Canvas unseen(800, 400);
        for (int number = 0; number < 4; ++number) saved.push_back(draw(unseen, number));
    }
    EXPECT_NE(saved[0], saved[1]);
    Canvas seen(window);
    for (int number = 0; number < 4; ++number) EXPECT_EQ(draw(seen, number), saved[std::size_t(number)]) << number;
    SDL_SetWindowSize(window.Handle(), 700, 500);
    EXPECT_NE(draw(seen, 1), saved[1]);
    SDL_SetWindowSize(window.Handle(), 800, 400);
    EXPECT_EQ(draw(seen, 1), saved[1]);
}

/// Green at the left bottom, else red.
void DrawCorner(Canvas& canvas) {
    canvas.Clear({1, 0, 0});
    canvas.Fill({0, 0, 10, 10}, {0, 1, 0});
}

TEST_F(AWindow, ShowsWhatTheProcessorHasDrawnInWhateverSize) {
    Canvas canvas(window);
    for (const auto& [width, height] : {std::pair(800, 400), {801, 399}, {1277, 731}, {643, 361}}) {
        SDL_SetWindowSize(window.Handle(), width, height);
        DrawCorner(canvas);
        canvas.Present();
        canvas.FinishPicture(std::chrono::steady_clock::time_point::max());
        const SDL_Surface* const seen = SDL_GetWindowSurface(window.Handle());
        ASSERT_TRUE(seen);
        const auto at = [&](int x, int y) {
            return static_cast<const std::uint32_t*>(seen->pixels)[y * seen->pitch / 4 + x] & 0xFFFFFF;
        };
        EXPECT_EQ(at(9, height - 10), 0x00FF00u) << width;
        for (const auto& [x, y] :
             {std::pair(10, height - 10), {9, height - 11}, {width - 1, 0}, {width - 1, height - 1}}) {
            EXPECT_EQ(at(x, y), 0xFF0000u) << width << ": " << x << " " << y;
        }
    }
}

TEST_F(AWindow, IsDrawnByOpenGlWhereItsMemoryDoesntFit) {
    Canvas canvas(window);
    DrawCorner(canvas);
    SDL_SetWindowSize(window.Handle(), 700, 400);
    canvas.Present();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    std::uint32_t seen[2]{};
    glReadPixels(9, 9, 2, 1, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, seen);
    EXPECT_EQ(seen[0] & 0xFFFFFF, 0x00FF00u);
    EXPECT_EQ(seen[1] & 0xFFFFFF, 0xFF0000u);
}

}  // namespace
