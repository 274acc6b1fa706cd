/*
 * Presents the reward for a first payment, lets the player see himself wearing it, and either
 * fetches it or leads to the payment screen. Reward feeds both the list and the model, while
 * RefreshBtnState follows the player's parameters.
 */
#include "ui/screens/gifts/UI_FirstCharge.h"

#include "actors/ModelManager.h"
#include "core/Factory_UI.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/gifts/UI_GiftCell.h"

namespace {

constexpr std::size_t mostFirstItems = 5;

ItemCounts Reward() {
    std::vector<std::pair<int, int>> items;
    for (const APayFirstRewardData& each : APayFirstRewardDataLoader::Instance().GetAllPayFirstRewardData()) {
        items.emplace_back(int(each.productId), each.productNum);
    }
    ItemCounts mine = RewardsForMe(items);
    // Cut here and not in the list, so the model wears nothing that the list doesn't show.
    mine.resize(std::min(mine.size(), mostFirstItems));
    return mine;
}

}  // namespace

void UI_FirstCharge::FirstFrame() {
    OnClick("Showbg", &UI_FirstCharge::ShowAvatar);
    OnClick("Button_Get", &UI_FirstCharge::OnGetReward);
    OnClick("Button_Pay", &UI_FirstCharge::OnRecharge);
    Listen(EventDefs::ParamUpdateEvent, &UI_FirstCharge::RefreshBtnState);
    ShowGifts(*this, "Awards", Reward());
    RefreshBtnState();
}

void UI_FirstCharge::Enabled() {
    // FirstFrame refreshes the button itself, so an earlier call has nothing to do.
    if (HadFirstFrame()) RefreshBtnState();
}

void UI_FirstCharge::RefreshBtnState() {
    const bool isTaken = Me().CheckIfGetFirstPayReward();
    SetText("Button_Get", GetText(isTaken ? "yilingqu" : "kingAward"));
    StaticFuns::EnableObject(Find("Button_Get"), !isTaken);
}

void UI_FirstCharge::ShowAvatar() {
    // The model is built at the first click only.
    if (std::exchange(hadCreateModel, true)) return;
    // Starts from what the player wears and replaces just the pieces that the reward holds; of two
    // of the same type the later one stays.
    SuitPack look(Me());
    for (const auto& [item, count] : Reward()) {
        const auto* const equip = dynamic_cast<const AEquipContent*>(item);
        if (!equip) continue;
        if (equip->m_eEquipType == EEquipType::wing) look.wingId = equip->m_iContentID;
        if (equip->m_eEquipType == EEquipType::fashion) look.armorID = int(equip->m_iContentID);
        if (equip->m_eEquipType == EEquipType::weapon) look.weaponID = int(equip->m_iContentID);
    }
    ModelManager::InitModelWithSuit(Find("Avatar"), look);
    Hide("Hint");
}

void UI_FirstCharge::OnGetReward() {
    // No VIP experience is taken to mean that he hasn't paid yet, so he is offered the payment
    // instead.
    if (Me().GetVipExp() != 0) {
        AClientApis::PayFirstRewardRequest();
    } else {
        UI_SystemTip::CreateTip(GetText("payNow"), {*this, &UI_FirstCharge::OnRecharge});
    }
}

void UI_FirstCharge::OnRecharge() {
    if (isScreen) OnCloseUI();
    Factory_UI::CreateUI(E_UIPayment);
}
