#include "results/Tips.h"

#include "core/EventDefs.h"
#include "core/Events.h"
#include "results/DialogButtons.h"

void CommonTip(const std::string& key, std::vector<std::string> arguments) {
    EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::CommonTip, key, {}, std::move(arguments)));
}

namespace OnlineSubsystem {

void goldNotEnough() { CommonTip("notEnoughGold"); }
void diamondNotEnough() { CommonTip("notEnoughDiamond"); }
void prestigeNotEnough() { CommonTip("notEnoughPrestige"); }
void lowLevelTip() { CommonTip("lowlevel"); }

void vipNotEnough(int vipLv) {
    if (vipLv == -1) {
        CommonTip("noEnoughVip");
    } else {
        CommonTip("shouldVipLv", {std::to_string(vipLv)});
    }
}

void vipNotEnough(EVipWelfare welfare) { vipNotEnough(AVipDataLoader::Instance().GetMinVipLvWithWelfare(welfare)); }

void returnToLogin() { EventListener::Instance().DispatchEvent(EventDefs::ReturnToLoginSceneEvent); }

void TellAndReturnToLogin(const char* key) {
    const auto back = DialogButtons::To(&DialogButtons::ReturnToLogin);
    EventListener::Instance().DispatchEvent(MessageBoxEvent(MBType::OK, key, back, {}, {}));
}

void reconnectGameServerTip() { TellAndReturnToLogin("lostgameserver"); }

}  // namespace OnlineSubsystem
