// The list of avatars, as far as it needs no server.
#include "Stage.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "results/OnlineSubsystem.h"

namespace {

class AvatarList : public Stage {
protected:
    ~AvatarList() override { OnlineSubsystem::avatarList.clear(); }
};

TEST_F(AvatarList, EnterAndDeleteCanBeTouchedOnlyWhileAnAvatarIsChosen) {
    OnlineSubsystem::avatarList = {{7, "Gwen", 1}, {8, "Wanda", 2}};
    const Node screen = Factory_UI::CreateUI(E_UIAvatarList);
    Run(0.1f);
    const auto canBeTouched = [&](const char* button) {
        return screen->Find(button)->Get<engine::Collider>()->IsActive();
    };
    EXPECT_TRUE(canBeTouched("btnEnterGame") && canBeTouched("btnDelAvatar"));
    EventListener::Instance().DispatchEvent(EventDefs::RemoveAvatarEvent, std::int64_t(7));
    EventListener::Instance().OnTick();
    EXPECT_FALSE(canBeTouched("btnEnterGame") || canBeTouched("btnDelAvatar"));
    EXPECT_TRUE(canBeTouched("btnCreateAvatar"));
}

}  // namespace
