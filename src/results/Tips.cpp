/*
 * Turns shortages, refusals and lost connections into events that the interface shows as notice
 * lines or boxes. The shortage functions pick a key and its arguments and pass them to CommonTip,
 * while text that is already formatted goes through TextTip. The last functions lead the player
 * back to the login.
 */
#include "results/Tips.h"

#include "core/EventDefs.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/Sdk.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "results/DialogButtons.h"
#include "toolkit/Markup.h"

void CommonTip(const std::string& key, std::vector<std::string> arguments) {
    EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::CommonTip, key, {}, std::move(arguments)));
}

void TextTip(const std::string& text) {
    EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::SimpleText, text));
}

void PlayerTip(const std::string& key, const std::string& name) {
    TextTip(TemplateLocalText::Format(key, PlainName(name)));
}

namespace OnlineSubsystem {

void goldNotEnough() { CommonTip("notEnoughGold"); }
void diamondNotEnough() {
    // Switched on before the tip goes out, so that this one makes its offer even if an earlier
    // caller had switched it off.
    shouldOpenDiamondTip = true;
    CommonTip("notEnoughDiamond");
}
void prestigeNotEnough() { CommonTip("notEnoughPrestige"); }
void lowLevelTip() { CommonTip("lowlevel"); }
void lowLevelTip(int needed) { CommonTip("shouldLv", {std::to_string(needed)}); }

void vipNotEnough(int vipLv) {
    if (vipLv < 1) {
        CommonTip("noEnoughVip");
    } else {
        CommonTip("shouldVipLv", {std::to_string(vipLv)});
    }
}

void vipNotEnough(EVipWelfare welfare) {
    const AVipDataLoader& vips = AVipDataLoader::Instance();
    const int his = AGameClient::myAvatar().GetVipLevel();
    // Ends at the first level without data. If his level 2 allows 3, level 3 also 3 and level 4
    // allows 5, the tip names level 4.
    for (int level = his + 1; vips.GetVipDataByVipLevel(level); ++level) {
        if (vips.GetVipValue(level, welfare) > vips.GetVipValue(his, welfare)) return vipNotEnough(level);
    }
    CommonTip("notEnoughCount");
}

void activityNotOpen(EActivity activity, const char* tip) {
    const AActivityData* const data = AActivityDataLoader::Instance().Find(activity);
    // A missing level comes first, since waiting for the hour wouldn't help him.
    if (data && AGameClient::myAvatar().GetLevel() < data->m_iLevel) {
        return lowLevelTip(data->m_iLevel);
    }
    CommonTip(tip, {AActivityManagerClient::HourOf(activity)});
}

void returnToLogin() {
    if (Util_SDK::hadSDK) return Util_SDK::SDKLogOut();
    EventListener::Instance().DispatchEvent(EventDefs::ReturnToLoginSceneEvent);
}

void TellAndReturnToLogin(const char* key) {
    const auto back = DialogButtons::To(&DialogButtons::ReturnToLogin);
    EventListener::Instance().DispatchEvent(MessageBoxEvent(MBType::OK, key, back, {}, {}));
}

void reconnectGameServerTip() { TellAndReturnToLogin("lostgameserver"); }

void watchGameServer() {
    // The check for an open box keeps repeated calls from stacking a new one each time.
    if (!AGameClient::isConnected() && !Factory_UI::GetUI(UIMESSAGEBOX)) reconnectGameServerTip();
}

}  // namespace OnlineSubsystem
