#include "ui/screens/shops/UI_Shop.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "results/Tips.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"

void UI_Shop::FirstFrame() {
    OnChange<UI_Pager>("Pages", &UI_Shop::Refresh);
    Listen(EventDefs::BagUpdateEvent, &UI_Shop::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_Shop::Refresh);
    Refresh();
}

void UI_Shop::Refresh() {
    constexpr int perPage = 10;
    const std::vector<const ANormalGoodsData*> goods = Goods();
    FillList("Goods", Find<UI_Pager>("Pages")->PageOf(goods, perPage),
             [this](const Cell& cell, const ANormalGoodsData* each) {
                 ShowOffer(cell, {each->goodsID,
                                  each->itemContentID,
                                  each->sellNum,
                                  each->goodsName,
                                  {each->costType, each->costPrice}});
             });
}

void UI_Shop::ShowOffer(const Cell& cell, const Offer& offer) {
    const AContentBase* const item = FindItem(offer.itemContentID);
    cell.Root().SetActive(item != nullptr);
    if (!item) return engine::log::Error("无效的道具ID {}", offer.itemContentID);

    const Price& price = offer.price;
    const bool isExchange = !offer.isRandom && price.costType > int(EMoneyType::Prestige);
    DrawItem(cell, *item, {.count = std::to_string(offer.count)});
    cell.SetText("labelGoodName", offer.name);
    ShowPrice(cell, "labelGoodCost", price);
    if (isExchange && EMoneyType(price.costType) != EMoneyType::Cookie) {
        const std::int64_t held = price.Owned();
        cell.SetText("labelGoodCost", fmt::format("[{}]{}/{}", held < price.amount ? "ff0000" : "00ff00", price.amount,
                                                  TemplateLocalText::Format("hasWingPiece", held)));
    }
    cell.SetText("buyLabel", GetText(isExchange ? "exchangeBtnLabel" : "buyBtnLabel"));
    OnClick(cell, &UI_Shop::OnClickGoods, offer.itemContentID);
    OnClick(cell, "buyBtn", &UI_Shop::OnBuy, offer);
}

void UI_Shop::OnClickGoods(int itemContentID) {
    const AContentBase* const item = FindItem(itemContentID);
    if (!item) return;
    const bool isEquipment = item->m_ePropType == EPropType::Equip;
    const engine::Ref<Data_Item> data =
        OpenItemTip(isEquipment ? E_UIEQUIPTIP : E_UIITEMTIP, itemContentID, itemContentID);
    if (!data) return;
    data->Id = itemContentID;
    data->NumInBag = Held(itemContentID);
}

void UI_Shop::OnBuy(const Offer& offer) {
    UI_SystemTip::CreateTip(PurchaseQuestion(offer.itemContentID, offer.name, offer.count, offer.price),
                            {*this, &UI_Shop::DoBuy, offer});
}

void UI_Shop::DoBuy(const Offer& offer) {
    const Price& price = offer.price;
    // Random goods know no cookies: there, that number is an item like any other.
    const bool isItem = offer.isRandom && EMoneyType(price.costType) == EMoneyType::Cookie;
    if (isItem ? Held(price.costType) < price.amount : !price.IsAffordable()) {
        CommonTip(isItem ? "BuyNotEnoughItem" : price.ShortageTip());
    } else if (offer.isRandom) {
        // New ones may have come since the question.
        const auto isIt = [&](const CRandomGoodsRef& each) {
            return each.data->goodsID == offer.goodsID && !each.bSoldOut;
        };
        const bool isThere = std::ranges::any_of(Me().randomShopComponentClient.curGoods(), isIt);
        if (!isThere) return CommonTip("noThisGood");
        AClientApis::RandomShopBuyRequest(offer.goodsID);
    } else {
        AClientApis::NormalShopBuyRequest(offer.goodsID, 1);
    }
}
