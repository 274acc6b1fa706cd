#include "ui/screens/gifts/UI_OneDayGift.h"

#include "core/Factory_UI.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Widgets.h"
#include "ui/screens/gifts/UI_GiftCell.h"

void UI_OneDayGift::FirstFrame() {
    OnClick("btnFetch", &UI_OneDayGift::OnFetch);
    Find("labelReward")->GetOrAdd<LabelClickLink>()->delClick = {*this, &UI_OneDayGift::ClickLinkCb};
    Find("labelTime")->GetOrAdd<UI_Countdown>()->onEnd = {engine::Binding<>(*this, &UI_OneDayGift::Refresh)};
    Listen(EventDefs::OneDayGiftCount, &UI_OneDayGift::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_OneDayGift::Refresh);
    Refresh();
}

void UI_OneDayGift::Refresh() {
    const AOneDayGiftData* const gift =
        AOneDayGiftDataLoader::Instance().GetData(Me().GetIntParamValue(ParamNameDefs::OneDayGiftCount));
    const std::int64_t left = gift ? StaticFuns::SecondsToGift(*gift) : 0;
    const bool isReady = gift && left < 1;
    ShowGifts(*this, "Rewards", gift ? KnownItems(gift->lRewards.rewardItems) : ItemCounts());
    Show("spriteCanFetch", isReady);
    Show("spriteCannotFetch", left > 0);
    StaticFuns::EnableObject(Find("btnFetch"), isReady);
    Show("labelTime", left > 0);
    if (left > 0) Find<UI_Countdown>("labelTime")->SetSeconds(double(left));
    Show("labelDone", !gift);
}

void UI_OneDayGift::OnFetch() { AClientApis::FetchOneDayGiftRequest(); }

/// Whatever the link says.
void UI_OneDayGift::ClickLinkCb(const std::string&) {
    constexpr int box = 210001;
    OpenItemTip(E_UIITEMTIP, box, box);
}
