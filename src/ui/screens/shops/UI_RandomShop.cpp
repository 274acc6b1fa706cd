#include "ui/screens/shops/UI_RandomShop.h"

#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "toolkit/UIControls.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/framework/Widgets.h"

void UI_RandomShop::Declare(engine::Declaration& declare) {
    declare.Answer("defaultShop", &UI_RandomShop::SetDefaultShop);
}

void UI_RandomShop::Open(EShopType shop) {
    if (const engine::Ref<engine::Node> screen = Factory_UI::CreateUI(E_UISHOP)) {
        screen->Get<UI_RandomShop>()->curShopType = shop;
    }
}

void UI_RandomShop::FirstFrame() {
    using enum EShopType;
    for (const EShopType shop : {Diamond, Gold, Wing, Prestige, Devil, RandomShop}) {
        const std::string tab = fmt::format("Tab{}", int(shop));
        Find<UIToggle>(tab)->SetValue(shop == curShopType);
        OnClick(tab, &UI_RandomShop::ToggleShop, shop);
    }
    OnClick("refreshBtn", &UI_RandomShop::OnRefreshClick);
    Listen(EventDefs::RandomShopListEvent, &UI_RandomShop::Refresh);
    AClientApis::RandomShopListRequest();
    UI_Shop::FirstFrame();
}

void UI_RandomShop::ToggleShop(EShopType shop) {
    if (shop == curShopType) return;
    curShopType = shop;
    Find<UI_Pager>("Pages")->SetPage(0);
    Refresh();
}

std::vector<const ANormalGoodsData*> UI_RandomShop::Goods() const {
    constexpr int everything = -1, nothing = 0;
    constexpr int shops[] = {everything, 1, 2, 5, 3, 6, nothing, nothing};  // of the table, by tab
    const auto tab = std::size_t(curShopType);
    const int shop = tab < std::size(shops) ? shops[tab] : nothing;
    const ANormalShopDataLoader& table = ANormalShopDataLoader::Instance();
    std::vector<const ANormalGoodsData*> goods = table.GetCostTypeDatas(shop);
    if (shop == everything) {
        for (const ANormalGoodsData& each : table.AllData()) goods.push_back(&each);
    }
    std::erase_if(goods, [](const ANormalGoodsData* each) { return !each->IsFor(Me().GetContentID()); });
    return goods;
}

void UI_RandomShop::Refresh() {
    const bool isRandom = curShopType == EShopType::RandomShop;
    Show("FixedGoods", !isRandom);
    Show("RandomGoods", isRandom);
    Show("Renewal", isRandom);
    if (isRandom) {
        ShowRandomGoods();
    } else {
        UI_Shop::Refresh();
    }
}

void UI_RandomShop::ShowRandomGoods() {
    constexpr std::size_t mostGoods = 6;
    const ARandomShopComponent& shop = Me().randomShopComponentClient;
    const std::span goods(shop.curGoods());
    FillList("RandomGoods", goods.first(std::min(goods.size(), mostGoods)),
             [this](const Cell& cell, const CRandomGoodsRef& each) {
                 const ARandomGoods& data = *each.data;
                 ShowOffer(cell, {.goodsID = data.goodsID,
                                  .itemContentID = data.itemContentID,
                                  .count = each.bSoldOut ? 0 : data.sellNum,
                                  .name = data.goodsName,
                                  .price = {data.costType, data.costPrice},
                                  .isRandom = true});
                 cell.Show("buyBtn", !each.bSoldOut);
             });
    ShowPrice(*this, "refreshCost", {int(EMoneyType::Diamond), InitValueDefs::RandomShopRefreshPrice});
    Find<UI_Countdown>("labelTime")->before = GetText("shop_renews") + " ";
    Find<UI_Countdown>("labelTime")->SetSeconds(double(shop.GetNextRefreshListSecond()));
}

void UI_RandomShop::OnRefreshClick() {
    UI_SystemTip::CreateTip(
        TemplateLocalText::Format("refreshRandomShopConfirmBT", InitValueDefs::RandomShopRefreshPrice),
        {*this, &UI_RandomShop::OnRefresh});
}

void UI_RandomShop::OnRefresh() { AClientApis::RandomShopRefreshListRequest(); }
