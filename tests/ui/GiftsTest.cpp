// Screens of gifts that nothing in the city opens, and what VIPs see at both ends of their levels.
#include "ui/screens/gifts/UI_Award.h"

#include "ScreenStage.h"
#include "core/ApiDateTime.h"
#include "results/OnlineSubsystem.h"
#include "toolkit/UIControls.h"
#include "ui/screens/gifts/UI_PayPlusReward.h"

using namespace ParamNameDefs;

namespace {

class Gifts : public ScreenStage {};

class Confirmed : public engine::Behaviour {
public:
    void Count() { ++times; }
    int times = 0;
};

TEST_F(Gifts, AnAwardTellsItsSizeAndRunsWhatTheConfirmationIsFor) {
    const auto confirmed = engine::CreateNode("caller")->Add<Confirmed>();
    const auto open = [&](const auto& awards) {
        UI_Award::CreateAwardWnd(awards, {*confirmed, &Confirmed::Count});
        screen = Factory_UI::GetUI(E_UIAWARD);
        Run(0.1f);
    };
    open(Award{"gold", 150000, 1});
    EXPECT_EQ(Texts("Jiangli", "Label_num"), std::vector<std::string>{"150000"});
    EXPECT_EQ(Texts("Jiangli", "Label_lv"), std::vector<std::string>{"1"});
    Click("Button_Close");
    EXPECT_EQ(confirmed->times, 0);
    open(std::vector<Award>{{"gold", 150000, 0}, {"potion", 3, 12}});
    EXPECT_EQ(Texts("Jiangli", "Label_num"), (std::vector<std::string>{"150K", "3"}));
    EXPECT_EQ(Texts("Jiangli", "Label_lv"), (std::vector<std::string>{"", "12"}));
    Click("Button_quding");
    EXPECT_EQ(confirmed->times, 1);
    EXPECT_FALSE(Factory_UI::GetUI(E_UIAWARD));
}

TEST_F(Gifts, TheWheelTellsWhatWasWonHoweverLateTheAnswerIs) {
    DataManager::LotteryItems->assign(10, {160055, 2});
    screen = Factory_UI::CreateUI(E_UIGifts);
    screen->Send("defaultIndex", 1);
    Run(0.1f);
    EventListener::Instance().DispatchEvent(EventDefs::PayLottleResult, 3);  // it doesn't wait for one
    Run(10);
    EXPECT_EQ(TextAt("Label_Old"), "You won Silver Chest x2");
}

TEST_F(Gifts, TheFirstDaysShowWhatWasTakenAndWhatCanBeToday) {
    constexpr struct {
        int taken;
        bool wasHereToday;
        const char* told;
        bool canTake;
    } cases[] = {{0, false, "Day 1 of your visits", true},
                 {3, true, "Day 3 of your visits", false},
                 {3, false, "Day 4 of your visits", true},
                 {7, false, "Day 8 of your visits", false}};
    for (const auto& [taken, wasHereToday, told, canTake] : cases) {
        const auto now = std::int64_t(ApiDateTime::SecondsFromBegin());
        me.SetParamValue(DailyCheckNum, taken);
        me.SetParamValue(DailyCheckTime, wasHereToday ? now : now - 86400);
        Open(E_UICONLOGINAWARD);
        EXPECT_EQ(TextAt("Label_AcumDays"), told);
        EXPECT_EQ(IsShown("Button_Day"), canTake) << told;
        int marked = 0;
        for (const Node& day : At("Grids")->Children()) marked += day->IsActive() && day->Find("Got");
        EXPECT_EQ(marked, taken);
        Factory_UI::CloseUI(E_UICONLOGINAWARD);
    }
}

TEST_F(Gifts, VipLevelsBeginWithTheNextOneAndEndWithTheHighest) {
    Open(E_UIVIP);
    EXPECT_EQ(TextAt("vipLabel"), "VIP1");
    Click("Buttons_arrowleft");
    EXPECT_EQ(TextAt("vipLabel"), "VIP1");
    Click("Buttons_arrowright");
    EXPECT_EQ(TextAt("vipLabel"), "VIP2");
    me.SetParamValue(VIPLevel, 10);
    me.SetParamValue(VipExp, 100000);
    Open(E_UIVIP);
    EXPECT_EQ(TextAt("vipLabel"), "VIP10");
    EXPECT_EQ(TextAt("Label_Star"), "10");
    EXPECT_EQ(TextAt("Label_Pro"), "This is the highest VIP level");
    EXPECT_EQ(At("VBP001")->Get<UISlider>()->Value(), 1);
    Click("Buttons_arrowright");
    EXPECT_EQ(TextAt("vipLabel"), "VIP10");
}

TEST_F(Gifts, AVipRewardIsTakenOnce) {
    me.SetParamValue(VipRewardStat, 1 << 1 | 1 << 2);
    Open(E_UIVIP);
    const auto canTake = [&] { return At("Button_Lingqu")->Get<engine::Collider>()->IsEnabled(); };
    EXPECT_TRUE(canTake());
    EventListener::Instance().DispatchEvent(EventDefs::GetVipRewardEvent, 1);
    Run(0.1f);
    EXPECT_FALSE(canTake());
    Click("Buttons_arrowright");
    EXPECT_TRUE(canTake());
}

TEST_F(Gifts, APageShowsWhatHasHappenedWhileAnotherWasOpen) {
    Open(E_UIGifts);
    Click("Button07_leiji");
    EXPECT_EQ(TextAt("Label_all"), "Bought so far: 0 yuan");
    Click("Button03_yueka");
    me.SetParamValue(TotalPayRMB, 3000);
    EventListener::Instance().DispatchEvent(EventDefs::ParamUpdateEvent, TotalPayRMB.index);
    Run(0.1f);
    Click("Button07_leiji");
    EXPECT_EQ(TextAt("Label_all"), "Bought so far: 30 yuan");
}

TEST_F(Gifts, RewardsForPaymentsAreOfferedForThreeDaysEach) {
    using namespace std::chrono;
    constexpr auto at = [](auto date, int hour) { return (sys_days(date) + hours(hour)).time_since_epoch() / 1s; };
    const auto endAt = [&](auto date, int hour) { return UI_PayPlusReward::GetEndDateTime(at(date, hour)); };
    EXPECT_EQ(endAt(2014y / May / 14, 12), at(2014y / May / 16, 0));
    EXPECT_EQ(endAt(2014y / May / 15, 23), at(2014y / May / 16, 0));
    EXPECT_EQ(endAt(2014y / May / 16, 0), at(2014y / May / 19, 0));
    EXPECT_EQ(endAt(2014y / December / 31, 12), at(2015y / January / 2, 0));
}

}  // namespace
