// Small parts that several screens use.
#include "ui/framework/Widgets.h"

#include "Stage.h"
#include "engine/Application.h"
#include "engine/Template.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Count.h"

namespace {

/// Counts what it hears.
class UI_Ear : public UI_Base {
public:
    // Two separate counters let a test tell which of two bindings on the same button was run.
    int heard = 0, heardFromOthers = 0;
    void Hear() { ++heard; }
    void HearOther() { ++heardFromOthers; }
};

class Widgets : public Stage {
protected:
    // Stage is constructed before this member, so screens can already serve as the parent.
    // GoogleTest builds a new fixture for each test, so both counters start at zero every time.
    const engine::Ref<UI_Ear> ear = engine::CreateNode("ear", screens)->Add<UI_Ear>();
};

TEST_F(Widgets, ACountStaysWithinWhatThereIsHoweverItIsChosen) {
    const Node element = Instantiate(engine::LoadTemplate("Prefabs/UI/Parts/Count"), screens);
    const auto count = element->Get<UI_Count>();
    count->SetMost(3);
    count->onChange.emplace_back(*ear, &UI_Ear::Hear);
    Run(0.04f);
    // Reads the value right after the click with no frame in between, so a button has to change
    // the count at once.
    const auto tap = [&](const char* button) {
        SendClick(*element->Find(button));
        return count->Value();
    };
    // The count starts at 1, which is also its lower bound, so taking one away leaves it there.
    EXPECT_EQ(tap("Buttonsunadd"), 1);
    EXPECT_EQ(tap("Buttonsadd"), 2);
    EXPECT_EQ(tap("ButtonsMax"), 3);
    EXPECT_EQ(tap("Buttonsadd"), 3);
    const auto field = element->Find("InputSaleNum")->Get<UIInput>();
    // Typed text ends up between 1 and the 3 set above: zero, negatives and non-numbers become 1,
    // and 99999999999, too large for a 32-bit integer, becomes 3. The field must show the
    // corrected number too. Only the first entry spells out std::pair, because the list's element
    // type is deduced from it.
    for (const auto& [typed, expected] : {std::pair("0", 1), {"-5", 1}, {"many", 1}, {"99999999999", 3}, {"2", 2}}) {
        field->SetValue(typed);
        EXPECT_EQ(count->Value(), expected) << typed;
        EXPECT_EQ(field->Value(), std::to_string(expected));
    }
    // An empty field is the exception: it isn't refilled, so the player can clear it and type,
    // while the count itself already reads 1.
    field->SetValue("");
    EXPECT_EQ(field->Value(), "") << "another number is coming";
    EXPECT_EQ(count->Value(), 1);
    EXPECT_GT(ear->heard, 0);
}

TEST_F(Widgets, WhoTakesAControlOverGivesItBack) {
    const Node button = engine::CreateNode("Exit", screens);
    button->Add<UIButtonMessage>()->message = ClickBinding(*ear, &UI_Ear::Hear);
    const auto takeover = button->Add<UI_Takeover>();
    takeover->onClick = ClickBinding(*ear, &UI_Ear::HearOther);
    SendClick(*button);
    EXPECT_EQ(std::pair(ear->heard, ear->heardFromOthers), std::pair(0, 1));
    engine::Destroy(takeover);
    // Lets a frame pass after the removal, before the next click is expected to reach the button's
    // own message again.
    Run(0.04f);
    SendClick(*button);
    EXPECT_EQ(std::pair(ear->heard, ear->heardFromOthers), std::pair(1, 1));
}

TEST_F(Widgets, ACountdownTellsOnceThatItIsOver) {
    const Node label = engine::CreateNode("time", screens);
    label->Add<UILabel>();
    const auto countdown = label->Add<UI_Countdown>();
    countdown->onEnd.emplace_back(*ear, &UI_Ear::Hear);
    countdown->SetSeconds(62);
    EXPECT_EQ(label->Get<UILabel>()->text, "1:02");
    // Half a second of the 62 is left here. The next run goes 2.5 seconds past the end, over which
    // the end must be reported just once.
    Run(61.5f);
    EXPECT_EQ(ear->heard, 0);
    Run(3);
    EXPECT_EQ(ear->heard, 1);
    countdown->SetSeconds(3e9);  // more than a number of seconds holds
    // A huge duration must not wrap round and look as if it had already run out, which would raise
    // the count to 2.
    EXPECT_EQ(ear->heard, 1);
}

TEST_F(Widgets, ATextComesToThePointerButStaysWithinTheWindow) {
    const Node tip = engine::CreateNode("tip", screens), back = engine::CreateNode("back", tip);
    tip->SetLayerOfAll(screens->layer);
    const auto label = engine::CreateNode("label", tip)->Add<UILabel>();
    label->align = "left";
    label->valign = "top";
    label->width = 400;
    label->height = 100;
    // Positions refer to the label's centre: 208 minus half of 400 gives 8, and -54 plus half of
    // 100 gives -4.
    label->node.localPosition = {208, -54, 0};  // 8 from the left, 4 from above
    const auto text = tip->Add<UI_Tooltip_Label>();
    text->background = back->Add<UISprite>();
    tip->localPosition = {30, 40, 0};
    text->SetText("Here");
    Run(2);
    EXPECT_EQ(tip->localPosition, (engine::Vector3{30, 40, 0})) << "it was told before its first frame";
    const engine::Vector2 printed = label->PrintedSize(), half = engine::ScreenSize() / 2;
    // The background adds the label's offset on both sides: twice 8 across and twice 4 down.
    EXPECT_NEAR(text->background->width, printed.x + 16, 1);
    EXPECT_NEAR(text->background->height, printed.y + 8, 1);

    // Tries the middle and two opposite corners of the screen. Only in the middle does the tip end
    // up at the origin.
    for (const auto& [pointer, isFree] : {std::pair(half, true), {half * 2, false}, {engine::Vector2(), false}}) {
        engine::TheInput().Point(pointer);
        Run(0.04f);
        text->SetText("Here");
        Run(2);
        const auto shown = *BoundsOf(*back);
        const engine::Vector3 at = tip->localPosition;
        EXPECT_EQ(at == engine::Vector3(), isFree) << "the middle of the window";
        // The text extends right and down from the tip, so the right and lower edges are the ones
        // checked, with one unit of tolerance.
        EXPECT_LE(at.x + shown.x + shown.width, UICamera::design.x / 2 + 1);
        EXPECT_GE(at.y + shown.y, -UICamera::design.y / 2 - 1);
    }
    text->SetText("");
    Run(2);
    EXPECT_EQ(label->color.a, 0);
}

TEST_F(Widgets, AClickSendsOthersOnTheirWay) {
    const Node button = engine::CreateNode("button", screens), drawer = engine::CreateNode("drawer", screens);
    const auto starter = button->Add<TweenStarter>();
    // The empty second target must be passed over without disturbing the first.
    starter->targets = {drawer, {}};
    starter->style = TweenPositionEx::Left | TweenPositionEx::Up;
    const auto way = drawer->Add<TweenPositionEx>();
    way->tweenDistance = 30;
    SendClick(*button);
    EXPECT_EQ(drawer->localPosition, (engine::Vector3{-30, 30, 0})) << "without a duration at once";
    way->tweenDuration = 0.5f;
    SendClick(*button);
    // With a duration set, the click alone moves nothing; the way is covered in the frames that
    // follow.
    EXPECT_EQ(drawer->localPosition, (engine::Vector3{-30, 30, 0}));
    Run(1);
    // The second move adds another 30 on each axis to the current place, so -30 becomes -60 and 30
    // becomes 60.
    EXPECT_EQ(drawer->localPosition, (engine::Vector3{-60, 60, 0})) << "from where it is";
}

}  // namespace
