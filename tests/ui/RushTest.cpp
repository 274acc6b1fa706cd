// Sweeps: how many there can be, and what becomes of answers that come when they want.
#include "ScreenStage.h"
#include "core/Events.h"
#include "model/MyAvatar.h"
#include "protocol/sweep.h"
#include "scene/Data_Body.h"
#include "toolkit/UIInput.h"
#include "ui/framework/UI_SystemTip.h"

using namespace ParamNameDefs;

namespace {

// Drives the screen that repeats a level many times, with the test acting as both player and
// server. OpenFor names the level before the first frame, Type and the buttons set the count, and
// Arrive delivers an answer whenever a test wants it, even after a stop or without a start. An
// answer carries the number of runs done but not the request it belongs to, so the screen has to
// judge by its own state. Of the two levels, wolfDen costs 6 energy a run, and wolfKing shows how
// runs bought raise the day's limit.
constexpr int wolfDen = 10070, wolfKing = 11001;

class Sweeps : public ScreenStage {
protected:
    // A component because the event listener binds its handlers to one. It remembers whether a
    // system tip was announced.
    class Ear : public engine::Component {
    public:
        void Hear(const SystemTipEvent&) { hasHeard = true; }
        bool hasHeard = false;
    };

    void OpenFor(int level) {
        screen = Factory_UI::CreateUI(E_UIRUSH);
        screen->GetOrAdd<Data_Base>()->Id = level;
        Run(0.1f);
    }
    std::string Count() const { return At("Input")->Get<UIInput>()->Value(); }
    void Type(const char* count) { At("Input")->Get<UIInput>()->SetValue(count); }
    void Arrive(const GCRushLevelResult& result) {
        EventListener::Instance().DispatchEvent(EventDefs::RushEvent, result);
        Run(0.1f);
    }
    static GCRushLevelResult Runs(int count) {
        return {.eResult = GCRushLevelResult::EResult::Success, .goldNum = 300, .rushedNum = count};
    }
};

TEST_F(Sweeps, TheMostIsWhatEnergyAndTheDayAllow) {
    struct Case {
        int level, energy, bottle, doneToday, bought;
        const char* most;
    };
    // 45 and 5 from the bottle are 50 energy, enough for 8 runs of 6. The second case has the same
    // energy, so its 7 comes from the day. The king allows 3 a day, and with 1 done and 2 bought
    // there are 4 left.
    constexpr Case cases[] = {{wolfDen, 45, 5, 0, 0, "8"},
                              {wolfDen, 45, 5, 3, 2, "7"},
                              {wolfDen, 3, 0, 0, 0, "0"},
                              {wolfKing, 200, 0, 1, 2, "4"},
                              {wolfKing, 200, 0, 3, 0, "0"}};
    for (const Case& each : cases) {
        me.SetParamValue(Energy, each.energy);
        me.SetParamValue(DailyEnergyBottle, each.bottle);
        me.SetParamValue(ZentroLevelCount, each.bought);
        // Overwrites the record of the case before, and must be done before the screen opens.
        me.levelComponentClient.lLevels[each.level] = {each.level, 3, each.doneToday};
        OpenFor(each.level);
        Click("ButtonsMax");
        EXPECT_EQ(Count(), each.most) << each.level << " with " << each.energy;
    }
}

TEST_F(Sweeps, TheCountStaysBetweenNoneAndAHundred) {
    OpenFor(wolfDen);
    Click("Buttonsunadd");
    EXPECT_EQ(Count(), "0");
    Type("99");
    Click("Buttonsadd");
    // 99 and two more would be 101, but the button stops at 100.
    Click("Buttonsadd");
    EXPECT_EQ(Count(), "100");
    EXPECT_EQ(TextAt("Label_tili"), "600");
    // A minute for each run: 100 are 1:40 hours. The typed 999 below is reckoned in full, 16 hours
    // and 39 minutes.
    EXPECT_EQ(TextAt("Label_time"), "01:40:00");
    Type("999");
    EXPECT_EQ(TextAt("Label_time"), "16:39:00");
    OpenFor(4711);
    Click("Buttonsadd");
    Click("Buttons01");
    EXPECT_FALSE(IsShown("Scrol02")) << "no such level";
}

TEST_F(Sweeps, ALateAnswerIsShownButStartsNothing) {
    me.SetParamValue(Energy, 100);
    OpenFor(wolfDen);
    Type("3");
    Click("Buttons01");
    EXPECT_TRUE(IsShown("Scrol02"));
    Arrive(Runs(0));
    // With one run done the second is under way, hence 2/3.
    Arrive(Runs(1));
    EXPECT_EQ(TextAt("Label_Rushing"), "2/3");
    EXPECT_EQ(TextAt("Label_needdiamond"), "5");
    // The button that started the sweep now stops it, and the panel for the count returns.
    Click("Buttons01");
    EXPECT_TRUE(IsShown("Scrol"));
    Type("5");
    // Belongs to the stopped sweep. It adds a row, but the 5 just typed must stay, and no sweep
    // may begin in the seconds that follow.
    Arrive(Runs(1));
    Run(3);
    EXPECT_EQ(Count(), "5");
    EXPECT_TRUE(IsShown("Scrol"));
    EXPECT_EQ(Texts("Rush_List", "Label_gold"), (std::vector<std::string>{"300", "300", "300"}));
}

TEST_F(Sweeps, TimeStandsStillWhileThePlayerIsAskedAndGoesOnHoweverThatEnds) {
    me.SetParamValue(Energy, 100);
    OpenFor(wolfDen);
    Type("2");
    Click("Buttons01");
    Run(1);
    Click("But_Speed");
    const std::string before = TextAt("Label_Timer");
    Run(3);
    EXPECT_EQ(TextAt("Label_Timer"), before);
    // Another tip takes the place of the question, which thus ends without an answer. The clock
    // must go on all the same.
    UI_SystemTip::CreateTip("something else", {});
    Run(2);
    // Texts can be compared here because the digits have fixed places, so an earlier time also
    // sorts first.
    EXPECT_LT(TextAt("Label_Timer"), before);
    Click("But_Speed");
    Arrive(Runs(2));
    SendClick(*Factory_UI::GetUI(E_UISYSTEMTIP)->Find("Buttons_quip01", true));
    Run(2);
    EXPECT_TRUE(IsShown("Scrol")) << "all were done meanwhile";
}

TEST_F(Sweeps, OnlyOneWithRunsLeftIsCalledStopped) {
    me.SetParamValue(Energy, 100);
    for (const int done : {1, 2}) {
        OpenFor(wolfDen);
        Type("2");
        Click("Buttons01");
        Arrive(Runs(done));
        // A new one each time, so that it starts with nothing heard, and registered after the
        // answer, so that only tips from closing count.
        const engine::Ref<Ear> ear = engine::CreateNode("Ear")->Add<Ear>();
        EventListener::Instance().RegistEventListener(EventDefs::SystemTipEvent, *ear, &Ear::Hear);
        Click("Button_Close");
        EXPECT_EQ(ear->hasHeard, done == 1);
    }
}

TEST_F(Sweeps, ItemsAreNamedInOneLine) {
    OpenFor(wolfDen);
    GCRushLevelResult run = Runs(4);
    // The table lacks the second item. It leaves an empty place between the commas instead of
    // spoiling the line.
    run.lItemID = {100001, 99999, 160006};
    run.lItemNum = {2, 1, 1};
    Arrive(run);
    const auto name = [](int id) { return APropDataLoader::Instance().FindContentByContentID(id)->m_sName; };
    EXPECT_EQ(Texts("Rush_List", "Label_item"),
              std::vector<std::string>{name(100001) + " x2,," + name(160006) + " x1"});
    EXPECT_EQ(Texts("Rush_List", "Label_idx"), std::vector<std::string>{"4"});
}

}  // namespace
