/*
 * Feeds an Input by hand and reads it back after BeginFrame, which turns what has gathered since
 * the last one into that frame's keystrokes and ends the last frame's request for text. The
 * clipboard is checked on its own, with no window open.
 */
#include "engine/Input.h"

#include <gtest/gtest.h>

#include "engine/Application.h"

using namespace engine;

namespace {

/// "text", <Key>, ^ for control and + for shift.
std::string Written(const Input& input) {
    std::string all;
    for (const Keystroke& stroke : input.Keystrokes()) {
        if (stroke.hasControl) all += '^';
        if (stroke.hasShift) all += '+';
        all += stroke.key.empty() ? '"' + stroke.text + '"' : '<' + stroke.key + '>';
    }
    return all;
}

TEST(Input, AFieldGetsTextsAndKeysInTheirOrderAndHeldKeysAgainAndAgain) {
    Input input;
    input.Type("你");
    input.Type("好");
    input.PressKey("Left");
    input.PressKey("Left");
    input.PressKey("Right Shift");
    input.PressKey("Home");
    input.ReleaseKey("Right Shift");
    input.PressKey("Left Ctrl");
    input.PressKey("C");
    input.Type("x\b\n");
    input.BeginFrame();
    // Adjacent texts join, control characters in a text become keys, a modifier counts from its
    // own stroke on, and the second Left without a release is a repeat.
    EXPECT_EQ(Written(input), R"("你好"<Left><Left>+<Right Shift>+<Home>^<Left Ctrl>^<C>"x"<Backspace><Return>)");
    EXPECT_TRUE(input.WasPressed("Left"));
    input.PressKey("Left");
    input.BeginFrame();
    // Left Ctrl was not released, so the repeat in the next frame still carries ^.
    EXPECT_EQ(Written(input), "^<Left>");
    EXPECT_FALSE(input.WasPressed("Left")) << "it was held all the time";
}

TEST(Input, AnInputMethodIsOnOnlyInFramesInWhichSomebodyAsksForText) {
    Input input;
    input.BeginFrame();
    EXPECT_FALSE(input.CaretPlace());
    input.AskForText({10, 20, 2, 30});
    EXPECT_EQ(input.CaretPlace(), (Rect{10, 20, 2, 30}));
    input.BeginFrame();
    EXPECT_FALSE(input.CaretPlace());
}

TEST(Input, WithoutAWindowTheClipboardIsTheGamesOwn) {
    SetClipboard("Änderung 好");
    EXPECT_EQ(Clipboard(), "Änderung 好");
}

}  // namespace
