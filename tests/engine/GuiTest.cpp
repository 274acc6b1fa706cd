/*
 * Drives immediate-mode widgets frame by frame with a simulated Input: text typed before a tap is
 * lost, later text goes to the tapped field, the one-line field drops the newline that the area
 * keeps, and no typing presses the button.
 */
#include "engine/Gui.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(Gui, AFieldTakesWhatIsTypedOnceItWasTapped) {
    Input input;
    Gui::Use(nullptr, input);
    std::string name = "Änn", note;
    int presses = 0;
    const auto frame = [&] {
        input.BeginFrame();
        name = Gui::TextField({0, 0, 100, 20}, name);
        note = Gui::TextArea({0, 30, 100, 50}, note);
        presses += Gui::Button({0, 100, 100, 20}, "Send");
    };
    const auto tap = [&](float fromTop) {
        // Input counts y from the bottom of a 720 high screen, so 10 from the top is pressed at
        // 710.
        input.Press(0, {50, 720 - fromTop});
        input.Release(0);
        for (int i = 0; i < 3; ++i) frame();
    };
    input.Type("lost");
    frame();
    tap(10);
    input.Type("\b\b\bü\n");
    frame();
    EXPECT_EQ(name, "ü");
    tap(50);
    input.Type("a\nb");
    frame();
    EXPECT_EQ(note, "a\nb");
    EXPECT_EQ(presses, 0);
    tap(110);
    EXPECT_EQ(presses, 1);
}

}  // namespace
