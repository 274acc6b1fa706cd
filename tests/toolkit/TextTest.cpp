// What the player writes, chooses from and reads.
#include "toolkit/UIText.h"

#include "ScreenTest.h"
#include "engine/Font.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"

using engine::Node;
using engine::Ref;

namespace {

// Two input fields, one 100 units below the other, share a screen. The tests send taps and keys
// through the shared input and then compare the value a field holds with the text its label shows.
class Fields : public ScreenTest {
protected:
    static Ref<UIInput> Field(const Ref<Node>& parent, float y) {
        const Ref<Node> node = Widget("field", parent, 224, 40);
        node->localPosition.y = y;
        const Ref<UILabel> label = engine::CreateNode("label", node)->Add<UILabel>();
        label->align = "left";
        return node->Add<UIInput>();
    }
    /// Each is a key, such as "Shift Left", or a text after a quotation mark.
    void Type(const std::vector<std::string>& steps) {
        for (const std::string& step : steps) {
            if (step.starts_with('\'')) {
                input.Type(step.substr(1));
                continue;
            }
            // A step such as "Shift Left" becomes three calls: "Left Shift" goes down, "Left" is
            // pressed, "Left Shift" comes up. Only a left-hand key can therefore be held.
            const std::size_t space = step.find(' ');
            const std::string held = space == step.npos ? "" : "Left " + step.substr(0, space);
            if (!held.empty()) input.PressKey(held);
            // Without a space, npos + 1 wraps round to 0, so the whole step is the key.
            input.PressKey(step.substr(space + 1));
            if (!held.empty()) input.ReleaseKey(held);
        }
        Run();
    }
    // What the label shows may differ from Value(): it also holds letters still being composed,
    // and of a long text only the part around the caret.
    static std::string Shown(const Ref<UIInput>& field) { return field->node.GetBelow<UILabel>()->text; }

    Ref<Node> screen = Panel("screen", 1);
    // Members are set up in the order of their declaration, so the screen has to stand above the
    // fields that hang on it.
    Ref<UIInput> field = Field(screen, 0), next = Field(screen, -100);
    const engine::Vector2 leftEnd = At(-99, 0), rightEnd = At(99, 0);
};

TEST_F(Fields, EditAsPeopleExpect) {
    // Each case starts with "a管c" fully chosen and room for five letters. After End and two Shift
    // Left, "管c" is chosen and x replaces it, giving "ax". Pasting "a管c" in front of itself leaves
    // room for two more letters, so only "a管" goes in and the old text stays whole: "a管a管c".
    const struct {
        std::vector<std::string> steps;
        const char* value;
    } cases[] = {
        {{"'x", "'y"}, "xy"},  // the tap has chosen everything
        {{"Right", "'x"}, "a管cx"},
        {{"Left", "'x"}, "xa管c"},
        {{"Home", "Delete"}, "管c"},
        {{"End", "Left", "Backspace", "Backspace", "Backspace"}, "c"},
        {{"End", "Shift Left", "Shift Left", "'x"}, "ax"},
        {{"Home", "Shift End", "Backspace"}, ""},
        {{"Ctrl C", "End", "Ctrl V"}, "a管ca管"},  // five letters at most
        {{"Ctrl X", "Ctrl V", "Home", "Ctrl V"}, "a管a管c"},
        {{"End", "'[u]"}, "a管c[u"},
        {{"Ctrl A", "'1\b2"}, "2"},
    };
    for (const auto& [steps, value] : cases) {
        // The limit is set before the value, since SetValue cuts to it as well. It still holds
        // after the loop, where 40,000 letters become five.
        field->characterLimit = 5;
        field->SetValue("a管c");
        Tap(leftEnd);
        Type(steps);
        EXPECT_EQ(field->Value(), value) << testing::PrintToString(steps);
        // A tap elsewhere gives up the field. Without it the next case's tap would be a second
        // one, which sets the caret instead of choosing everything.
        Tap(At(300, 300));
        EXPECT_FALSE(UIInput::Selected());
    }
    field->SetValue(std::string(40'000, 'a'));
    EXPECT_EQ(field->Value(), "aaaaa");
}

TEST_F(Fields, TheMouseChoosesAndTabGoesOn) {
    field->SetValue("abc");
    Run();
    Drag(leftEnd, rightEnd);
    // The drag has chosen "abc", so x replaces it. Tab takes y to the lower field, and after Shift
    // Tab and End the z lands behind the x.
    Type({"'x", "Tab", "'y", "Shift Tab", "End", "'z"});
    EXPECT_EQ(field->Value(), "xz");
    EXPECT_EQ(next->Value(), "y");
    Tap(leftEnd);  // a second tap puts the caret there
    Type({"'-"});
    EXPECT_EQ(field->Value(), "-xz");
}

TEST_F(Fields, ShowMarksAsTheyWereTypedAndWhatIsBeingComposedAtTheCaret) {
    field->SetValue("[u]b");
    Run();
    EXPECT_FALSE(input.CaretPlace()) << "no input method without a field";
    Tap(leftEnd);
    // The caret now stands between "]" and "b", which is where the composed letters must appear.
    // They belong to the label only, and the value stays "[u]b" until they are really typed.
    Type({"End", "Left"});
    input.Compose("ni");
    Run();
    EXPECT_EQ(Shown(field), "[u]nib");
    EXPECT_EQ(field->Value(), "[u]b");
    const engine::Ref<UILabel> label = field->node.GetBelow<UILabel>();
    // The width equals that of the raw letters, so "[u]" is printed as text and doesn't underline
    // what follows.
    EXPECT_EQ(label->PrintedSize(), engine::MeasureText("[u]nib", label->fontSize));
    ASSERT_TRUE(input.CaretPlace());
    // The text begins at -100, and the caret stands behind the composed letters, so its place is
    // -100 plus the width of "[u]ni".
    EXPECT_NEAR(input.CaretPlace()->x, At(-100 + engine::MeasureText("[u]ni", label->fontSize).x, 0).x, 0.1);
}

TEST_F(Fields, ALongTextMovesWithTheCaret) {
    field->SetValue("start" + std::string(50, 'm') + "end");
    Tap(leftEnd);
    EXPECT_TRUE(Shown(field).ends_with("mend"));
    Type({"Home"});
    EXPECT_TRUE(Shown(field).starts_with("startm"));
    // The steps run one by one, so the visible part has to follow the caret thirty times from the
    // start of the text, not jump there once.
    for (int letter = 0; letter < 30; ++letter) Type({"Right"});
    const Ref<UILabel> label = field->node.GetBelow<UILabel>();
    EXPECT_LE(label->PrintedSize().x, label->width);
    EXPECT_LE(input.CaretPlace()->x, rightEnd.x + 2);
}

using Lists = ScreenTest;

TEST_F(Lists, AnOpenPopupListLiesAboveItsScreenAndClosesAfterAClickElsewhere) {
    const Ref<Node> screen = Panel("screen", 1);
    const Ref<Node> choice = Widget("choice", screen, 100, 40);
    const Ref<UIPopupList> popup = choice->Add<UIPopupList>();
    popup->AddItem("one");
    popup->AddItem("two");
    const Ref<Node> inner = engine::CreateNode("inner", screen);
    // The button's panel has depth 7 against the screen's 1, and the point 80 below the centre
    // lies both on the button and on the open list. A list that kept its own screen's depth would
    // lose that tap to the button.
    inner->Add<UIPanel>()->depth = 7;
    const Ref<Node> button = Widget("button", inner, 100, 200);
    button->localPosition.y = -120;
    Tap(At(0, 0));
    Tap(At(0, -80));
    EXPECT_EQ(popup->Value(), "two");
    EXPECT_EQ(camera->Hit(At(0, -80)), button) << "a choice closes it";
    Tap(At(0, 0));
    EXPECT_NE(camera->Hit(At(0, -80)), button);
    Tap(At(0, -200));
    EXPECT_EQ(camera->Hit(At(0, -80)), button);
}

TEST_F(Lists, EachLineOfATextListStartsCleanAndItsEndsAreFirm) {
    const Ref<Node> node = Widget("list", nullptr, 200, 100);
    const Ref<UILabel> label = engine::CreateNode("label", node)->Add<UILabel>();
    const float high = engine::LineHeight(label->fontSize);
    label->height = 3 * high + 1;
    const Ref<UITextList> list = node->Add<UITextList>();
    // The first line leaves three marks open, and the last two would make one link mark if they
    // were read together. Neither may reach into another line.
    for (const char* line : {"[url=x][sup][ff0000]hi", "well", "[url=", "y]"}) list->Add(line);
    const std::vector<TextLine> lines = LayOut(label->text, 20);
    // The checks below index these lines, so a wrong count has to end the test here.
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[0].runs.front().link, "x");
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const TextRun& run = lines[i].runs.front();
        EXPECT_TRUE(run.link.empty() && !run.isRaised && !run.color) << i;
    }
    EXPECT_EQ(label->linesBelow, 0);
    // Four lines in a label with room for three leave one to scroll. If the list remembered the
    // full 1000, going back by one line wouldn't bring the end into view again.
    list->ScrollBack(1000);
    EXPECT_EQ(label->linesBelow, 1);
    list->ScrollBack(-high);
    EXPECT_EQ(label->linesBelow, 0) << "the way back is as short as the way that it could go";
}

}  // namespace
