// Small parts that several screens use.
#include "ui/framework/Widgets.h"

#include "Stage.h"
#include "engine/Template.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Count.h"

namespace {

/// Counts what it hears.
class UI_Ear : public UI_Base {
public:
    int heard = 0, heardFromOthers = 0;
    void Hear() { ++heard; }
    void HearOther() { ++heardFromOthers; }
};

class Widgets : public Stage {
protected:
    const engine::Ref<UI_Ear> ear = engine::CreateNode("ear", screens)->Add<UI_Ear>();
};

TEST_F(Widgets, ACountStaysWithinWhatThereIsHoweverItIsChosen) {
    const Node element = Instantiate(engine::LoadTemplate("Prefabs/UI/Parts/Count"), screens);
    const auto count = element->Get<UI_Count>();
    count->SetMost(3);
    count->onChange.emplace_back(*ear, &UI_Ear::Hear);
    Run(0.04f);
    const auto tap = [&](const char* button) {
        SendClick(*element->Find(button));
        return count->Value();
    };
    EXPECT_EQ(tap("Buttonsunadd"), 1);
    EXPECT_EQ(tap("Buttonsadd"), 2);
    EXPECT_EQ(tap("ButtonsMax"), 3);
    EXPECT_EQ(tap("Buttonsadd"), 3);
    const auto field = element->Find("InputSaleNum")->Get<UIInput>();
    for (const auto& [typed, expected] : {std::pair("0", 1), {"-5", 1}, {"many", 1}, {"99999999999", 3}, {"2", 2}}) {
        field->SetValue(typed);
        EXPECT_EQ(count->Value(), expected) << typed;
        EXPECT_EQ(field->Value(), std::to_string(expected));
    }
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
    Run(61.5f);
    EXPECT_EQ(ear->heard, 0);
    Run(3);
    EXPECT_EQ(ear->heard, 1);
}

}  // namespace
