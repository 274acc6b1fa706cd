#include "ui/screens/growth/UI_Hallow_Tabs.h"

#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "protocol/shops.h"
#include "results/Tips.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_Count.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/growth/UI_EmbedStorelist.h"
#include "ui/screens/shops/UI_BatchBuy.h"

namespace {

int FrameOf(const AContentBase* item) { return item ? int(item->m_ePropQuality) + 1 : 0; }

/// A line for each stat that it has.
template <class ValueOf>
std::string StatsText(const ValueOf& valueOf) {
    std::string text;
    for (const char* const stat : {"phyatt", "phydef", "skiatt", "skidef", "hp", "crit", "crires", "reddam"}) {
        const int value = valueOf(stat);
        if (value > 0) text += fmt::format("{}: {}\n", GetText(stat), value);
    }
    return text;
}

}  // namespace

// ---- gems

void UI_Hallow_Embed_Ctrl::Refresh() {
    const std::shared_ptr<AEquip> piece = SelectedEquip();
    ShowSelected("Eq_Selectedstore01");
    Find<UI_EmbedStorelist>("Storelists")->SetEquip(piece);
    Show("Label_power", piece != nullptr);
    if (!piece) return;
    std::vector<std::pair<std::string, int>> stats;
    for (const ParamName& stat : ParamNameDefs::sBattleParamName) {
        stats.emplace_back(stat.text, piece->GetIntParamValue(stat));
    }
    double power = double(StaticFuns::CalcPower(stats));
    for (const GemSlot& slot : piece->GemSlots()) {
        if (slot.gem) power += StaticFuns::GetParamFightPower(slot.gem->m_sParamName, slot.gem->m_iParamNum);
    }
    SetText("Label_all", fmt::format("{}", std::round(power * 10) / 10));
}

// ---- finer pieces

void UI_Hallow_Upgrade_Ctrl::FirstFrame() {
    OnClick("Button_jinjie", &UI_Hallow_Upgrade_Ctrl::OnUpgradeClick);
    OnClick("But_Buy", &UI_Hallow_Upgrade_Ctrl::OpenShopOfWings);
}

void UI_Hallow_Upgrade_Ctrl::OnItemSelect(std::int64_t itemID) {
    UI_Hallow_Panel::OnItemSelect(itemID);
    if (SelectedEquip() && !UpgradeRow()) CommonTip("yijinjiedaozuigaodengji");
}

const AGEUpgradeData* UI_Hallow_Upgrade_Ctrl::UpgradeRow() const {
    const std::shared_ptr<AEquip> piece = SelectedEquip();
    return piece ? AGodEquipDataLoader::Instance().LookupUpgradeData(int(piece->equipContent()->m_iContentID))
                 : nullptr;
}

void UI_Hallow_Upgrade_Ctrl::Refresh() {
    const AGodEquipDataLoader& rules = AGodEquipDataLoader::Instance();
    const std::shared_ptr<AEquip> piece = SelectedEquip();
    const AGEUpgradeData* const row = UpgradeRow();
    const AGEUpgradeData upgrade = row ? *row : AGEUpgradeData();

    ShowSelected(
        "Eq_Selected",
        row ? TemplateLocalText::Format("jibie", HaveNeed(piece->GetStrengthenLevel(), upgrade.m_iFromLevel)) : "");
    SetText("Label_from",
            piece ? StatsText([&](const char* stat) { return piece->GetIntParamValue(stat); }) : std::string());

    const AContentBase* const target = FindItem(upgrade.m_iToID);
    const auto* const finer = dynamic_cast<const AEquipContent*>(target);
    const int neededLevel = finer ? StaticFuns::MinLevelOf(*finer) : 0;
    const bool isForHim = Me().GetLevel() >= neededLevel;
    ShowLine("Eq_Selectedto", target, {.level = fmt::format("+{}", upgrade.m_iToLevel), .frame = FrameOf(target)},
             isForHim ? "" : "[ff0000]" + TemplateLocalText::NeedsLevel(neededLevel) + "[-]");
    const bool isKnown =
        finer && rules.LookupStrengthenData(finer->m_eEquipType, finer->m_ePropQuality, upgrade.m_iToLevel);
    SetText("Label_to",
            isKnown ? StatsText([&](const char* stat) { return rules.GetStat(*finer, upgrade.m_iToLevel, stat); })
                    : std::string());

    const AContentBase* const material = FindItem(upgrade.m_iPropID);
    ShowLine("Eq_Needed", material, {.frame = FrameOf(material)},
             material ? HaveNeed(Held(upgrade.m_iPropID), upgrade.m_iPropCount) : "");
    SetText("Eq_need", std::to_string(upgrade.m_iConsumeGold));
    Show("From", piece != nullptr);
    for (const char* const part : {"Eq_Selectedto", "To", "Eq_Needed", "But_Buy"}) Show(part, row);
    StaticFuns::EnableObject(Find("Button_jinjie"), row && isForHim);
}

void UI_Hallow_Upgrade_Ctrl::OnUpgradeClick() {
    if (SelectedItemId() != 0 && AClientApis::GodEquipUpgradeRequest(SelectedItemId())) upgraded = SelectedItemId();
}

void UI_Hallow_Upgrade_Ctrl::OnUpgradeCB(EResult result) {
    using enum EResult;
    switch (result) {
        case Success: {
            CommonTip("Success");
            // What is worn is put on again as what it has become.
            const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(upgraded);
            if (piece && Me().IsEquiped(piece.get())) AClientApis::EquipRequest(upgraded);
            break;
        }
        case NotEnoughGold: CommonTip("notEnoughGold"); break;
        case NotEnoughProp: {
            const AGEUpgradeData* const row = UpgradeRow();
            const AContentBase* const material = row ? FindItem(row->m_iPropID) : nullptr;
            if (material) {
                CommonTip("GodEquipUpgradeNotEnoughProp", {material->m_sName, std::to_string(row->m_iPropCount)});
            }
            break;
        }
        case NotEnoughLevel: CommonTip("GodEquipUpgradeTooLowLevel"); break;
        case SystemFailed: CommonTip("SystemFailed"); break;
    }
}

// ---- materials

void UI_Hallow_Composite_Ctrl::FirstFrame() { OnClick("Button_hecheng", &UI_Hallow_Composite_Ctrl::OnBtnComposite); }

void UI_Hallow_Composite_Ctrl::OnItemSelect(std::int64_t itemID) {
    UI_Hallow_Panel::OnItemSelect(itemID);
    Find<UI_Count>("Scrol")->SetValue(1);
}

void UI_Hallow_Composite_Ctrl::Refresh() {
    const AContentBase* const material = FindItem(SelectedItemId());
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByEnterItem(int(SelectedItemId()));
    const AContentBase* const product = recipe ? FindItem(recipe->gainedItemID) : nullptr;
    const int held = Held(int(SelectedItemId())), needed = recipe ? recipe->neededItems.front().second : 0;
    const int most = needed > 0 ? held / needed : 0;
    ShowLine("Eq_Selected", material, {.frame = FrameOf(material)},
             material ? HaveNeed(held, needed) : GetText("holy_choose"));
    ShowLine("Eq_Selectedto", product, {.frame = FrameOf(product)}, product ? std::to_string(most) : "");
    Show("Eq_Selectedto", product);
    SetText("Eq_need", std::to_string(recipe ? recipe->neededGold : 0));
    Find<UI_Count>("Scrol")->SetMost(most);
    StaticFuns::EnableObject(Find("Button_hecheng"), most > 0);
}

void UI_Hallow_Composite_Ctrl::OnBtnComposite() {
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByEnterItem(int(SelectedItemId()));
    if (recipe) AClientApis::CompositeRequest(recipe->contentID, Find<UI_Count>("Scrol")->Value());
}

// ---- the shop

void UI_Hallow_Shop_Ctrl::FirstFrame() { OnChange<UI_Pager>("Arrow", &UI_Hallow_Shop_Ctrl::Refresh); }

void UI_Hallow_Shop_Ctrl::Refresh() {
    constexpr int shopOfWings = 5, maxPerPage = 6;
    std::vector<const ANormalGoodsData*> shopDatas = ANormalShopDataLoader::Instance().GetCostTypeDatas(shopOfWings);
    std::erase_if(shopDatas, [](const ANormalGoodsData* goods) {
        return !FindItem(goods->itemContentID) || !goods->IsFor(Me().GetContentID());
    });
    FillList("shop", Find<UI_Pager>("Arrow")->PageOf(shopDatas, maxPerPage),
             [this](const Cell& cell, const ANormalGoodsData* goods) { ShowGoods(cell, *goods); });
}

void UI_Hallow_Shop_Ctrl::ShowGoods(const Cell& cell, const ANormalGoodsData& goods) {
    const AContentBase& item = *FindItem(goods.itemContentID);
    const Price price{goods.costType, goods.costPrice};
    const bool isExchange = FindItem(goods.costType);
    ShowItem(Cell(*cell.Find("Icon")), item, {.level = LevelOf(item)});
    cell.SetText("Label_goodsName", item.m_sName);
    ShowPrice(cell, "Label_cost", price);
    if (isExchange) {
        cell.SetText("Label_cost",
                     fmt::format("{}/{}", price.amount, TemplateLocalText::Format("hasWingPiece", price.Owned())));
    }
    cell.Find("Btn_goumai")->GetBelow<UILabel>(true)->text = GetText(isExchange ? "exchangeBtnLabel" : "buyBtnLabel");
    OnClick(cell, "Btn_goumai", &UI_Hallow_Shop_Ctrl::OnBtnBuy, goods.goodsID);
}

void UI_Hallow_Shop_Ctrl::OnBtnBuy(int goodsID) {
    const ANormalGoodsData* const goods = ANormalShopDataLoader::Instance().OnGetData(goodsID);
    if (goods && EMoneyType(goods->costType) == EMoneyType::Diamond) {
        UI_BatchBuy::Open(*goods);
    } else if (goods) {
        const Price price{goods->costType, goods->costPrice};
        UI_SystemTip::CreateTip(PurchaseQuestion(goods->itemContentID, goods->goodsName, goods->sellNum, price),
                                {*this, &UI_Hallow_Shop_Ctrl::OnBuyConfirm, goodsID});
    }
}

void UI_Hallow_Shop_Ctrl::OnBuyConfirm(int goodsID) { AClientApis::NormalShopBuyRequest(goodsID, 1); }
