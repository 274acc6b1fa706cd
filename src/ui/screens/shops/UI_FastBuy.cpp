#include "ui/screens/shops/UI_FastBuy.h"

#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "results/Tips.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_Count.h"

struct UI_FastBuy::Runs {
    FastBuyEvent::BuyType offer;
    CGBuySubLevelCountRequest::EType request;
    EVipWelfare welfare;  // how many a day
    int (AAvatarCommon::*bought)() const;
};

namespace {

constexpr int anyCount = 999'999;

}  // namespace

const UI_FastBuy::Runs* UI_FastBuy::RunsOf(FastBuyEvent::BuyType type) {
    using enum FastBuyEvent::BuyType;
    using enum CGBuySubLevelCountRequest::EType;
    static constexpr Runs all[] = {
        {ElitelBuyType, Elite, EVipWelfare::EliteLevelBuyCount, &AAvatarCommon::GetBuyedEliteLevelCount},
        {DevilBuyType, Devil, EVipWelfare::DevilLevelBuyCount, &AAvatarCommon::GetBuyedDevilLevelCount}};
    const auto found = std::ranges::find(all, type, &Runs::offer);
    return found == std::end(all) ? nullptr : found;
}

void UI_FastBuy::Declare(engine::Declaration& declare) {
    declare.Answer("RefreshUIWithData", &UI_FastBuy::RefreshUIWithData);
}

void UI_FastBuy::Offer(int itemID, int needed) {
    const AContentBase* const item = FindItem(itemID);
    if (!item) return;
    FastBuyEvent offer(FastBuyEvent::BuyType::BuyItemType, needed - Held(itemID));
    offer.itemId = itemID;
    offer.title = TemplateLocalText::Format("itemCountNotEnough", item->m_sName, offer.wantBuycount);
    EventListener::Instance().DispatchEvent(offer);
}

void UI_FastBuy::FirstFrame() {
    OnChange<UI_Count>("Count", &UI_FastBuy::OnNumChange);
    OnClick("Buttons_quip01", &UI_FastBuy::OnBuy);
}

void UI_FastBuy::RefreshUIWithData(const FastBuyEvent& offer) {
    SetText("Content", offer.title);
    runs = RunsOf(offer.buyType);
    if (runs) {
        OfferRuns(*runs);
    } else if (!OfferItem(offer.itemId)) {
        return OnCloseUI();
    }
    Find<UI_Count>("Count")->SetValue(offer.wantBuycount);
    OnNumChange();
}

void UI_FastBuy::OfferRuns(const Runs& offered) {
    const int vipLevel = Me().GetVipLevel();
    const int most = AVipDataLoader::Instance().GetVipValue(vipLevel, offered.welfare);
    const int left = std::max(most - (Me().*offered.bought)(), 0);  // a VIP level may have been lent
    price = {int(EMoneyType::Diamond), 10};
    SetText("Content", TemplateLocalText::Format("buyLevelDes", vipLevel, most, left));
    Find<UI_Count>("Count")->SetMost(left);
    Show("Count", left > 0);
    StaticFuns::EnableObject(Find("Buttons_quip01"), left > 0);
}

/// More than he can pay for may be chosen: the purchase then leads to more diamonds.
bool UI_FastBuy::OfferItem(int itemID) {
    const ANormalGoodsData* const goods = ANormalShopDataLoader::Instance().GetGoodByItemId(itemID);
    if (!goods) {
        if (FindItem(itemID)) CommonTip("noThisGood");
        return false;
    }
    goodsID = goods->goodsID;
    price = {goods->costType, goods->costPrice};
    const std::int64_t affordable = price.amount > 0 ? price.Owned() / price.amount : anyCount;
    Find<UI_Count>("Count")->SetMost(int(std::min<std::int64_t>(affordable, anyCount)), anyCount);
    Show("Count");
    StaticFuns::EnableObject(Find("Buttons_quip01"), true);
    return true;
}

void UI_FastBuy::OnNumChange() {
    ShowPrice(*this, "diamond", {price.costType, price.amount * Find<UI_Count>("Count")->Value()});
}

void UI_FastBuy::OnBuy() {
    const int count = Find<UI_Count>("Count")->Value();
    const Price whole{price.costType, price.amount * count};
    if (!whole.IsAffordable()) {
        CommonTip(whole.ShortageTip());
    } else if (!(runs ? AClientApis::BuySubLevelCountRequest(runs->request, count)
                      : AClientApis::NormalShopBuyRequest(goodsID, count))) {
        return;  // the last one isn't answered yet
    }
    OnCloseUI();
}
