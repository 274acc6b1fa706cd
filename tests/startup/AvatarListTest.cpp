// The list of avatars and the making of one, as far as they need no server.
#include "Stage.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "results/OnlineSubsystem.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

namespace {

class AvatarList : public Stage {
protected:
    ~AvatarList() override {
        OnlineSubsystem::avatarList.clear();
        OnlineSubsystem::playedElsewhere.clear();
    }
};

TEST_F(AvatarList, EnterAndDeleteCanBeTouchedOnlyWhileAnAvatarIsChosen) {
    OnlineSubsystem::avatarList = {{7, "Gwen", 1}, {8, "Wanda", 2}};
    const Node screen = Factory_UI::CreateUI(E_UIAvatarList);
    Run(0.1f);
    const auto canBeTouched = [&](const char* button) {
        return screen->Find(button)->Get<engine::Collider>()->IsActive();
    };
    EXPECT_TRUE(canBeTouched("btnEnterGame") && canBeTouched("btnDelAvatar"));
    OnlineSubsystem::avatarList.erase(OnlineSubsystem::avatarList.begin());
    EventListener::Instance().DispatchEvent(EventDefs::RemoveAvatarEvent, std::int64_t(7));
    EventListener::Instance().OnTick();
    EXPECT_FALSE(canBeTouched("btnEnterGame") || canBeTouched("btnDelAvatar"));
    EXPECT_TRUE(canBeTouched("btnCreateAvatar"));

    const Node list = screen->Find("Avatars"), other = list->Child(1);
    ASSERT_EQ(list->ChildCount(), 2) << "the row to copy, and the one that is left";
    EXPECT_EQ(other->Find("Label_name")->Get<UILabel>()->text, "Wanda");
    EXPECT_FALSE(other->Get<UIToggle>()->Value()) << "it stands where the chosen one was";
    SendClick(*other);
    EXPECT_TRUE(canBeTouched("btnEnterGame") && other->Get<UIToggle>()->Value());
}

TEST_F(AvatarList, NobodyIsChosenFirstWhoIsPlayedInAnotherGame) {
    OnlineSubsystem::avatarList = {{7, "Gwen", 1}, {8, "Wanda", 2}};
    const auto choiceWhen = [this](std::vector<std::int64_t> played) {
        OnlineSubsystem::playedElsewhere = std::move(played);
        const Node screen = Factory_UI::CreateUI(E_UIAvatarList);
        Run(0.1f);
        const bool canEnter = screen->Find("btnEnterGame")->Get<engine::Collider>()->IsActive();
        const bool isWanda = screen->Find("Avatars")->Child(2)->Get<UIToggle>()->Value();
        Factory_UI::CloseUI(E_UIAvatarList);
        Run(0.1f);
        return std::pair(canEnter, isWanda);
    };
    EXPECT_EQ(choiceWhen({}), std::pair(true, false));
    EXPECT_EQ(choiceWhen({7}), std::pair(true, true));
    EXPECT_EQ(choiceWhen({7, 8}), std::pair(false, false));
}

class TipListener : public engine::Behaviour {
public:
    void Created() override {
        EventListener::Instance().RegistEventListener(EventDefs::SystemTipEvent, *this, &TipListener::OnTip);
    }
    void OnTip(const SystemTipEvent& tip) { last = tip.sTips; }
    std::string last;
};

TEST_F(AvatarList, AProfessionThatIsOnlyShownCannotBeTaken) {
    const auto listener = engine::CreateNode("tips")->Add<TipListener>();
    const Node screen = Factory_UI::CreateUI(E_UICreateAvatar);
    const Node shown = engine::CreateNode("knight", engine::CreateNode("lInvalidAvatarModels", screen));
    Run(0.1f);
    SendClick(*shown);
    SendClick(*screen->Find("btnEnterGame"));
    Run(0.1f);
    EXPECT_EQ(listener->last, "contentNotValid");
}

}  // namespace
