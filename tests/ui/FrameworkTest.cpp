// Which screen lies above which, and the ones that come and go by themselves.
#include <fmt/ranges.h>

#include "LogCapture.h"
#include "Stage.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/Util_Plugins.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Covers.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Ref;

namespace {

/// Remembers the last thing that the player was told.
class Ear : public engine::Behaviour {
public:
    void Hear(const SystemTipEvent& tip) { heard = tip.sTips; }
    std::string heard;
};

/// Sells something, after a question.
class Stall : public engine::Behaviour {
public:
    void Ask() { UI_SystemTip::CreateTip("Really?", {*this, &Stall::Buy}); }
    void Buy() {
        isOwed = true;
        RestTapped([] { return isOwed; });
    }
    static inline bool isOwed = false;
};

class Screens : public Stage {
protected:
    int DepthOf(int kind) const { return Factory_UI::GetUI(kind)->Get<UIPanel>()->depth; }
    int CountOf(int kind) const {
        int count = 0;
        for (const Ref<UI_Base>& screen : screens->GetAllBelow<UI_Base>(true)) count += screen->UITage == kind;
        return count;
    }
};

TEST_F(Screens, LieAboveTheOthersOfTheirPriorityAndAllLowerOnes) {
    const int fromBelow[] = {E_UICOMMONTIP,   E_UISYSTEMNOTICE, E_UISYSTEMTIP,
                             E_UICommonCover, UIMESSAGEBOX,     E_UIWaiting};
    for (const int kind :
         {E_UIWaiting, E_UISYSTEMNOTICE, UIMESSAGEBOX, E_UICOMMONTIP, E_UICommonCover, E_UISYSTEMTIP}) {
        ASSERT_TRUE(Factory_UI::CreateUI(kind)) << kind;
    }
    for (std::size_t i = 1; i < std::size(fromBelow); ++i) {
        EXPECT_LT(DepthOf(fromBelow[i - 1]), DepthOf(fromBelow[i])) << i;
    }
    Factory_UI::GetUI(E_UICOMMONTIP)->Get<UI_Base>()->SetPriority(200);
    EXPECT_GT(DepthOf(E_UICOMMONTIP), DepthOf(E_UIWaiting));
    Factory_UI::CreateUI(E_UISYSTEMTIP);
    EXPECT_EQ(CountOf(E_UISYSTEMTIP), 1) << "a screen replaces the one of its kind";
}

TEST_F(Screens, AllOpenAndCloseWithoutAComplaint) {
    AGameClient::myAvatar().reinit(7, "Gwen", 1);
    const Ref<Ear> ear = engine::CreateNode("ear")->Add<Ear>();
    EventListener::Instance().RegistEventListener(EventDefs::SystemTipEvent, *ear, &Ear::Hear);
    int opened = 0;
    for (const auto& [kind, layout, code, priority, button, level] : Factory_UI::Kinds()) {
        ear->heard.clear();
        const LogCapture log;
        const Node screen = Factory_UI::CreateUI(kind);
        if (screen) {
            ++opened;
            screen->Add<Data_Item>()->SetContentId(410001);  // for the tips
        }
        Run(0.2f);
        const auto buttons = screen ? screen->GetAllBelow<UIButton>() : std::vector<Ref<UIButton>>();
        const auto close = std::ranges::find(buttons, "close", [](const auto& button) { return button->node.tag; });
        if (close != buttons.end() && kind != E_UILEVELPOINTS) {  // there it leads out of the level
            Tap((*close)->node);
            EXPECT_FALSE(screen) << kind << " can't be closed";
        }
        EXPECT_EQ(ear->heard + fmt::format("{}", fmt::join(log.Lines(), "\n")), "") << kind;
        engine::Destroy(screen);
        Run(0.1f);
    }
    EXPECT_GE(opened, 18);
}

TEST_F(Screens, TheLoadingScreenIsKeptWhateverPlayersCallThemselves) {
    engine::CreateNode("13Loading(Clone)");  // as a name plate may be
    const Node loading = Factory_UI::CreateUI(E_UILOADING);
    ASSERT_TRUE(loading && loading->Get<UI_Base>());
    EXPECT_EQ(Factory_UI::CreateUI(E_UILOADING), loading);
    engine::Destroy(loading);
    EXPECT_NE(Factory_UI::CreateUI(E_UILOADING), loading);
}

TEST_F(Screens, AWaitingCoverGoesWhenItsEndIsAskedForHoweverOftenItWasOpened) {
    UUIWaiting::Create();
    UUIWaiting::Create();
    Run(0.1f);
    EXPECT_EQ(CountOf(E_UIWaiting), 1);
    UUIWaiting::Close();
    EXPECT_EQ(CountOf(E_UIWaiting), 0);

    Util_Plugins::Util_WaitBegin("on the way", true);
    Run(11);
    EXPECT_EQ(CountOf(E_UICommonCover), 1) << "it is held";
    Util_Plugins::Util_WaitEnd();
    Util_Plugins::Util_WaitBegin("and again");
    Run(9);
    EXPECT_EQ(CountOf(E_UICommonCover), 1) << "a new wait has its own ten seconds";
    Run(1.1f);
    EXPECT_EQ(CountOf(E_UICommonCover), 0);
}

TEST_F(Screens, AQuestionHasBothButtonsWhateverTheLastOneHad) {
    const Ref<UI_SystemTip> tip = UI_SystemTip::CreateTip("Only one way?", {});
    tip->OnHideConfirmBtn(true);
    EXPECT_FALSE(tip->node.Find("Buttons_quip01", true)->IsActive());
    Run(1);
    engine::TheInput().Point({10, 10});
    const engine::Vector3 place = tip->node.Find("Content")->Position();
    tip->Ask("Really?", {}, {});
    EXPECT_TRUE(tip->node.Find("Buttons_quip01", true)->IsActive());
    Run(2);
    EXPECT_EQ(tip->node.Find("Content")->Position(), place) << "its text is no hint at the pointer";
    const Node buttons = tip->node.Find("1Tips_add"), back = tip->node.Find("BG");
    buttons->localPosition.y -= 50;
    tip->SetBackHeight();
    EXPECT_GT(BoundsOf(*buttons)->y, BoundsOf(*back)->y);
}

TEST_F(Screens, EscapeClosesTheUppermostOneAndReturnAnswersAQuestionButAFieldGoesFirst) {
    AGameClient::myAvatar().reinit(7, "Gwen", 1);
    const auto press = [&](const char* key) {
        engine::TheInput().PressKey(key);
        world.Frame(0.02);
        const bool isLeft = engine::TheInput().WasPressed(key);  // for a channel, which asks who leaves the game
        engine::TheInput().ReleaseKey(key);
        Run(0.1f);
        return isLeft;
    };
    const Node settings = Factory_UI::CreateUI(E_UISYSTEMSET), account = Factory_UI::CreateUI(E_UIAccount);
    Run(0.1f);
    EXPECT_FALSE(press("Escape"));
    EXPECT_FALSE(account);

    const Ref<Stall> stall = engine::CreateNode("stall")->Add<Stall>();
    for (const auto& [key, isBought] : {std::pair("Escape", false), {"Return", true}}) {
        Stall::isOwed = false;
        stall->Ask();
        Run(0.1f);
        press(key);
        EXPECT_EQ(CountOf(E_UISYSTEMTIP), 0) << key;
        EXPECT_EQ(Stall::isOwed, isBought) << key;
    }
    Stall::isOwed = false;
    UUIWaiting::Create();
    Run(0.1f);
    press("Escape");
    EXPECT_TRUE(settings) << "no finger gets there, either";
    UUIWaiting::Close();
    Tap(settings->Find("InputQues"));
    EXPECT_FALSE(press("Escape"));
    EXPECT_TRUE(settings) << "it has only ended the writing";
    press("Escape");
    EXPECT_FALSE(settings);
    EXPECT_TRUE(press("Escape"));
}

TEST_F(Screens, AButtonRestsUntilWhatWasConfirmedForItIsDone) {
    const Node button = engine::CreateNode("Buy", screens);
    button->layer = screens->layer;
    button->Add<UISprite>();
    button->Add<UIButton>();
    button->Add<engine::BoxCollider>();
    button->Add<UIButtonMessage>()->message = ClickBinding(*button->Add<Stall>(), &Stall::Ask);
    Tap(button);
    Tap(Factory_UI::GetUI(E_UISYSTEMTIP)->Find("Buttons_quip01"));
    EXPECT_TRUE(Stall::isOwed);
    Tap(button);
    EXPECT_EQ(CountOf(E_UISYSTEMTIP), 0);
    Stall::isOwed = false;
    Tap(button);
    EXPECT_EQ(CountOf(E_UISYSTEMTIP), 1);
}

TEST_F(Screens, TheNewestNoticeComesFirstAndEachStaysForFiveSeconds) {
    const Ref<UI_SystemNotice> notice = UI_SystemNotice::Instance();
    const auto shown = [&] {
        std::string all;
        for (const Node& line : UI_SystemNotice::Instance()->node.Find("labels")->Children()) {
            if (line->IsActive()) all += line->GetBelow<UILabel>()->text + "|";
        }
        return all;
    };
    notice->AddSystemNotice("one");
    Run(3);
    for (int times = 0; times < 2; ++times) notice->AddSystemNotice("two");
    EXPECT_EQ(shown(), "[00ff00]two[-]|[00ff00]one[-]|") << "told twice, it stands there once";
    Run(2.1f);
    EXPECT_EQ(shown(), "[00ff00]two[-]|");
    notice->SetDelayShow(true);
    EXPECT_EQ(shown(), "");
    Run(6);
    notice->SetDelayShow(false);
    EXPECT_EQ(shown(), "[00ff00]two[-]|") << "nobody could read it meanwhile";

    notice->SetDelayShow(true);
    engine::Destroy(Node(notice->node));  // as with the scene
    Run(0.1f);
    UI_SystemNotice::Instance();
    Run(0.1f);
    EXPECT_EQ(shown(), "[00ff00]two[-]|");
}

}  // namespace
