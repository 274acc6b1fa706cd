#include "ui/screens/gifts/UI_Vip.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "data/Vip.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIScrollView.h"
#include "ui/framework/Controls.h"
#include "ui/screens/gifts/UI_GiftCell.h"

namespace {

constexpr std::size_t mostItems = 4;

const AVipData* RowOf(int level) { return AVipDataLoader::Instance().GetVipDataByVipLevel(level); }
/// Nothing for the highest level.
const AVipData* RowAfter(int level) {
    const AVipData* const row = RowOf(level);
    return row && row->bCanLevelUp ? RowOf(level + 1) : nullptr;
}

}  // namespace

void UI_Vip::FirstFrame() {
    OnClick("Button_Recharge", &UI_Vip::OnRecharge);
    OnClick("Buttons_arrowleft", &UI_Vip::Turn, -1);
    OnClick("Buttons_arrowright", &UI_Vip::Turn, 1);
    OnClick("Button_Lingqu", &UI_Vip::GetVipReward);
    Listen(EventDefs::ParamUpdateEvent, &UI_Vip::Refresh);
    Listen(EventDefs::GetVipRewardEvent, &UI_Vip::OnGetVipReward);
    SelectedLevel = Me().GetVipLevel();
    if (RowAfter(SelectedLevel)) ++SelectedLevel;
    Refresh();
}

void UI_Vip::Refresh() {
    RefreshCurVipInfo();
    ChangedSelectVip();
}

void UI_Vip::RefreshCurVipInfo() {
    const int level = Me().GetVipLevel(), exp = Me().GetVipExp();
    const AVipData* const row = RowOf(level);
    if (!row) return;
    const AVipData* const next = RowAfter(level);
    const int needed = (next ? next : row)->vipExp;
    SetText("curVipLvLabel", fmt::format("VIP{}", level));
    SetText("Label_Star", std::to_string(level));
    SetText("Label_Pro",
            next ? TemplateLocalText::Format("vipNextLvTip", needed - exp, level + 1) : GetText("vipMaxLvTip"));
    SetText("Label_progress", fmt::format("{}/{}", exp, needed));
    Find<UISlider>("VBP001")->SetValue(needed > 0 ? float(exp) / float(needed) : 0);
    const int left = Me().GetIntParamValue(ParamNameDefs::VipLevelTime);
    SetText("tempvip",
            Me().GetTempVipLevel() < 1
                ? ""
                : TemplateLocalText::Format("tempVip", Utils_MoneyFormate::GetFormatedTimeValue(left, true)));
}

void UI_Vip::ChangedSelectVip() {
    const AVipData* const row = RowOf(SelectedLevel);
    if (!row) return;
    SetText("vipLabel", fmt::format("VIP{}", SelectedLevel));
    SetText("Label_Content", row->sDes);
    const AVipRewardData* const reward = AVipRewardDataLoader::Instance().GetVipData(row->rewardID);
    ItemCounts items = reward ? KnownItems(reward->rewardList) : ItemCounts();
    items.resize(std::min(items.size(), mostItems));
    ShowGifts(*this, "Awards", items);
    const bool isOpen = Me().CanGetVipReward(SelectedLevel) && SelectedLevel != rewardedLevel;
    StaticFuns::EnableObject(Find("Button_Lingqu"), reward && isOpen);
    StaticFuns::EnableObject(Find("Buttons_arrowleft"), CanTurn(-1));
    StaticFuns::EnableObject(Find("Buttons_arrowright"), CanTurn(1));
}

bool UI_Vip::CanTurn(int by) const {
    return by > 0 ? bool(RowAfter(SelectedLevel)) : SelectedLevel > 1 && RowOf(SelectedLevel - 1);
}

void UI_Vip::Turn(int by) {
    if (!CanTurn(by)) return;
    SelectedLevel += by;
    Find<UIScrollView>("Label_Scroll")->ResetPosition();
    ChangedSelectVip();
}

void UI_Vip::OnRecharge() {
    OnCloseUI();
    Factory_UI::CreateUI(E_UIPayment);
}

void UI_Vip::OnGetVipReward(int level) {
    rewardedLevel = level;
    ChangedSelectVip();
}

void UI_Vip::GetVipReward() { AClientApis::FetchVipRewardRequest(SelectedLevel); }
