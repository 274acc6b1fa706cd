#include "ui/framework/Prices.h"

#include <algorithm>

#include "data/Items.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAstralComponent.h"
#include "model/AAvatarClient.h"
#include "model/AInventoryComponent.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"

namespace {

struct Way {
    EMoneyType money;
    std::int64_t (*owned)(const AAvatarClient& me);
    const char* shortageTip;
};

constexpr Way ways[] = {
    {EMoneyType::Diamond, [](const AAvatarClient& me) { return me.GetMoney(); }, "notEnoughDiamond"},
    {EMoneyType::Gold, [](const AAvatarClient& me) { return me.GetGold(); }, "notEnoughGold"},
    {EMoneyType::Prestige, [](const AAvatarClient& me) { return std::int64_t(me.GetPrestige()); }, "notEnoughPrestige"},
    {EMoneyType::AstralPoint, [](const AAvatarClient& me) { return std::int64_t(me.astralComponentClient.PointValue); },
     "NotEnoughPoint"},
    {EMoneyType::Cookie, [](const AAvatarClient& me) { return std::int64_t(me.GetCookie()); }, "NotEnoughCookie"},
};

const Way* WayOf(int costType) {
    const auto way = std::ranges::find(ways, EMoneyType(costType), &Way::money);
    return way == std::end(ways) ? nullptr : way;
}

}  // namespace

std::int64_t Price::Owned() const {
    const AAvatarClient& me = Me();
    if (const Way* const way = WayOf(costType)) return way->owned(me);
    return costType > 0 ? me.inventoryComponentClient.GetItemCountsByItemID(costType) : 0;
}

std::string Price::Icon() const {
    if (WayOf(costType)) return GetText("iconType" + std::to_string(costType));
    const AContentBase* const item = FindItem(costType);
    return item ? item->m_sIconName : "";
}

std::string Price::Text() const {
    if (WayOf(costType)) return TemplateLocalText::Format("price" + std::to_string(costType), amount);
    const AContentBase* const item = FindItem(costType);
    return item ? fmt::format("{} x{}", item->m_sName, amount) : "";
}

const char* Price::ShortageTip() const {
    if (const Way* const way = WayOf(costType)) return way->shortageTip;
    return costType > 0 ? "BuyNotEnoughItem" : "";
}

void ShowPrice(const Cell& cell, std::string_view icon, std::string_view label, const Price& price) {
    cell.SetSprite(icon, price.Icon());
    cell.SetText(label, std::to_string(price.amount));
    cell.Find<UILabel>(label)->color = price.IsAffordable() ? engine::Color{} : engine::Color{1, 0.48f, 0.48f, 1};
}

void ShowPrice(const Cell& cell, const std::string& label, const Price& price) {
    ShowPrice(cell, label + "Icon", label, price);
}

std::string PurchaseQuestion(int itemID, const std::string& name, int count, const Price& price) {
    return TemplateLocalText::Format("buyConfirm", count, name, price.Text()) + ConditionOf(itemID);
}

std::string MoneyText(const Payment& product) { return fmt::format("{}{:.7g}", GetText("moneyTag"), product.price); }

void UI_Purse::Declare(engine::Declaration& declare) { declare.Field("payment", &UI_Purse::payment); }

void UI_Purse::FirstFrame() {
    Listen(EventDefs::ParamUpdateEvent, &UI_Purse::Refresh);
    Refresh();
}

void UI_Purse::Refresh() {
    const std::int64_t owned = Price{payment, 0}.Owned();
    const bool isFull = EMoneyType(payment) == EMoneyType::Diamond;  // each one counts
    node.GetBelow<UILabel>()->text = isFull ? std::to_string(owned) : Utils_MoneyFormate::GetFormatedIntValue(owned);
}
