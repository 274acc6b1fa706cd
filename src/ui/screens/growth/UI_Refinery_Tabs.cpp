#include "ui/screens/growth/UI_Refinery_Tabs.h"

#include "core/InitValueDefs.h"
#include "data/Growth.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "results/Tips.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/screens/growth/UI_EmbedStorelist.h"

using namespace ParamNameDefs;

namespace {

std::string Colored(std::int64_t amount, bool isEnough) {
    return fmt::format("[{}]{}[-]", isEnough ? "00ff00" : "ff0000", amount);
}

/// A tap tells of the piece as it is.
void ShowPiece(const Cell& cell, const AEquip& piece, EPropQuality quality) {
    const AEquipContent& item = *piece.equipContent();
    ShowItem(cell, item, {.frame = StaticFuns::GetDetailedQuality(quality)});
    StaticFuns::AddTooltip(cell.Root(), item.m_iContentID)->Piece = piece.m_iItemID();
}

/// How far the sculptures of a piece have come.
struct Sculpture {
    explicit Sculpture(const AEquip& equip)
        : quality(equip.GetIntParamValue(SculptureCurrentQuality)),
          level(equip.GetIntParamValue(SculptureCurrentLevel)),
          exp(equip.GetIntParamValue(SculptureCurrentExp)),
          rune(ASculptureDataLoader::FindRuneByEquipType(equip.equipContent()->m_eEquipType)),
          held(Me().inventoryComponentClient.GetItemCountsByItemID(rune)),
          next(ASculptureDataLoader::Instance().GetData(quality, level)) {}

    int RunesForNow() const {
        return ASculptureDataLoader::Instance().RunesFor(quality, level, exp, held, Me().GetGold());
    }

    int quality, level, exp;
    int rune, held;
    const ASculptureData* next;  // nothing at the top
};

}  // namespace

// ---- strengthening

bool UI_Refinery_Stren_Ctr::CanGrow(const AEquip& equip) const {
    return equip.GetCost() <= Me().GetGold() && equip.GetStrengthenLevel() < Me().GetLevel();
}

void UI_Refinery_Stren_Ctr::SetEquip(const std::shared_ptr<AEquip>& equip) {
    for (const char* const label : {"Eq_qianghua01", "Eq_qianghua02", "Eq_qianghua02_1", "Eq_qianghua02_2", "Eq_need",
                                    "Eq_need2", "Eq_help", "Eq_level01", "Eq_level02"}) {
        SetText(label, "");
    }
    for (const char* const cell : {"Eq_Selected01", "Eq_Selected02"}) ShowNoItem(Cell(*Find(cell)));
    EPropQuality quality{};
    int level = 0;
    bool hasStats = false;
    if (equip) {
        const auto& growth = AStrengthenDataLoader::Instance();
        growth.OnEquipQualityChange(equip->GetQuality(), equip->GetStrengthenLevel(), quality, level);
        hasStats = !growth.GetValidParams(equip->equipContent()->m_eEquipType, quality).empty();
    }
    for (const char* const button : {"But_qianghua", "But_qianghua10"}) {
        StaticFuns::EnableObject(Find(button), hasStats && CanGrow(*equip));
    }
    ShowVipMark(*this, "VipLevel", EVipWelfare::canStrength10);
    if (!hasStats) return;

    ShowStats(*equip, quality, level);
    int utmostLv = 0;
    const std::int64_t price = equip->GetCost(), utmostPrice = equip->GetCostUtmost(Me().GetLevel(), utmostLv);
    SetText("Eq_need", Colored(price, price <= Me().GetGold()));
    SetText("Eq_need2", Colored(utmostPrice, utmostPrice <= Me().GetGold()));
    if (utmostPrice > Me().GetGold()) StaticFuns::EnableObject(Find("But_qianghua10"), false);
    OnClick("But_qianghua", &UI_Refinery_Stren_Ctr::StrengthClick, equip->m_iItemID());
    OnClick("But_qianghua10", &UI_Refinery_Stren_Ctr::Strength10Click, equip->m_iItemID(), utmostLv);
}

void UI_Refinery_Stren_Ctr::ShowStats(const AEquip& equip, EPropQuality quality, int level) {
    const AEquipContent& item = *equip.equipContent();
    const struct {
        const char *cell, *label;
        EPropQuality quality;
        int level;
    } sides[] = {{"Eq_Selected01", "Eq_level01", equip.GetQuality(), equip.GetStrengthenLevel()},
                 {"Eq_Selected02", "Eq_level02", quality, level}};
    for (const auto& side : sides) {
        ShowPiece(*Find(side.cell), equip, side.quality);
        SetText(side.label, fmt::format("{} {}", GetText("qianghua"), side.level));
        Find<UILabel>(side.label)->color = StaticFuns::GetQualityColor(side.quality, true);
    }
    SetText("Eq_help", item.m_sName);
    Find<UILabel>("Eq_help")->color = StaticFuns::GetQualityColor(equip.GetQuality(), true);

    const auto& growth = AStrengthenDataLoader::Instance();
    std::string now, then;
    int line = 0;
    for (const std::string& stat : growth.GetValidParams(item.m_eEquipType, quality)) {
        const int before = equip.GetIntParamValue(stat), after = growth.GetStat(item, quality, level, stat);
        now += fmt::format("{} {}\n", GetText(stat), before);
        then += fmt::format("{} {}\n", GetText(stat), after);
        SetText(fmt::format("Eq_qianghua02_{}", ++line), fmt::format("+{}", after - before));
    }
    SetText("Eq_qianghua01", now);
    SetText("Eq_qianghua02", then);
}

void UI_Refinery_Stren_Ctr::StrengthClick(std::int64_t itemID) { AClientApis::StrenghthenRequest(itemID, 1); }

/// All steps at once are for VIPs.
void UI_Refinery_Stren_Ctr::Strength10Click(std::int64_t itemID, int count) {
    if (AVipDataLoader::Instance().GetVipValue(Me().GetVipLevel(), EVipWelfare::canStrength10) != 1) {
        return OnlineSubsystem::vipNotEnough(EVipWelfare::canStrength10);
    }
    AClientApis::StrenghthenRequest(itemID, count);
}

// ---- gems

void UI_Refinery_Embed_Ctr::SetEquip(const std::shared_ptr<AEquip>& equip) {
    const Cell cell(*Find("Eq_Selected"));
    if (equip) {
        ShowPiece(cell, *equip, equip->GetQuality());
    } else {
        ShowNoItem(cell);
    }
    Find<UI_EmbedStorelist>("Storelists")->SetEquip(equip);
    const bool isForGems = !equip || !equip->GemSlots().empty();
    SetText("Hint", GetText(isForGems ? "refinery_gems_hint" : "refinery_no_gems"));
}

bool UI_Refinery_Embed_Ctr::CanGrow(const AEquip& equip) const {
    return std::ranges::any_of(equip.GemSlots(), [](const GemSlot& slot) {
        if (!slot.next || !Me().inventoryComponentClient.CheckIfHaveItem(slot.next->m_iContentID, 1)) return false;
        const int price = slot.next->m_iCostPrice;
        if (price < 1) return true;
        switch (slot.next->m_iCostType) {
            case 1: return Me().GetGold() >= price;
            case 2: return Me().GetMoney() >= price;
            default: return false;
        }
    });
}

// ---- sculpture

bool UI_Refinery_Sculpture_Ctr::CanGrow(const AEquip& equip) const { return Sculpture(equip).RunesForNow() > 0; }

void UI_Refinery_Sculpture_Ctr::SetEquip(const std::shared_ptr<AEquip>& equip) {
    const AContentBase* const rune = equip ? FindItem(Sculpture(*equip).rune) : nullptr;
    Show("Grid_zhuangbei", rune);
    const bool canGrow = rune && Sculpture(*equip).next;
    for (const char* const button : {"But_diaoke", "But_diaoke_diamond"}) {
        StaticFuns::EnableObject(Find(button), canGrow);
    }
    if (!rune) return;

    const Sculpture state(*equip);
    const std::string color = GetText(fmt::format("qualityC{}", state.quality));
    const int percent = equip->GetIntParamValue(SculptureAddPercent);
    const Cell piece(*Find("Eq_Selected"));
    piece.SetSprite("Icon03", equip->equipContent()->m_sIconName);
    piece.SetText("Eq_name", color + equip->equipContent()->m_sName);
    piece.SetText("Eq_level", color + GetText("curSculpture") + GetText(fmt::format("qualityeq{}", state.quality)) +
                                  std::to_string(state.level));
    std::string percents = fmt::format("{}{}{}%[-]", color, GetText("curLevelPlus"), percent);
    if (state.next) percents += fmt::format("\n{}{}{}%[-]", color, GetText("nextLevelPlus"), percent + 1);
    SetText("Eq_diaoke01", percents);
    const int needed = state.next ? state.next->m_iNeedExp : 0;
    Find<UISlider>("Progress Bar_qh")->SetValue(needed > 0 ? float(state.exp) / float(needed) : 0);
    SetText("Eq_qianghua01", needed > 0 ? fmt::format("{}{}/{}", GetText("sculptureProcess"), state.exp, needed) : "");

    const Cell runes(*Find("Animation_Item"));
    runes.SetSprite("Icon03", rune->m_sIconName);
    runes.SetText("Eq_juanzhou", rune->m_sName);
    StaticFuns::AddTooltip(runes.Root(), state.rune);
    ShowCosts(*equip);
}

void UI_Refinery_Sculpture_Ctr::ShowCosts(const AEquip& equip) {
    constexpr int usual = 10;
    const Sculpture state(equip);
    const int count = state.RunesForNow();
    Show("Animation_Money", state.next);
    if (!state.next) return SetText("Eq_xiaohao", std::to_string(state.held));
    // While he can pay for none, he sees what some would take; red is what he lacks.
    const int runes = count > 0 ? count : state.held > 0 ? std::min(usual, state.held) : usual;
    const char* const color = state.held > 0 ? "" : "[ff0000]";
    SetText("Eq_xiaohao", fmt::format("{}{}{}/{}", color, runes, *color ? "[-]" : "", state.held));
    const std::int64_t gold =
        ASculptureDataLoader::Instance().CheckUpgradeStatus(state.quality, state.level, state.exp, runes).m_iSpendGold;
    const int diamonds =
        ASculptureDataLoader::GetSculptureMoneyByTimes(equip.GetIntParamValue(SculptureMoneyTimesToday));
    const Cell price(*Find("Animation_Money"));
    price.SetSprite("Icon03", GetText(state.held > 0 ? "iconTypeRec2" : "iconTypeRec1"));
    price.SetText("Eq_xiaohao_gold", Colored(gold, gold <= Me().GetGold()));
    price.SetText("Eq_xiaohao_diamond", Colored(diamonds, diamonds <= Me().GetMoney()));
    StaticFuns::AddTooltip(price.Root(), state.held > 0 ? InitValueDefs::id_gold : InitValueDefs::id_money);
    using enum CGSculptureRequest::ESculptureType;
    if (count == 0 && state.held > 0) {
        OnClick("But_diaoke", &UI_Refinery_Sculpture_Ctr::TellGold);
    } else {
        OnClick("But_diaoke", &UI_Refinery_Sculpture_Ctr::OnSculpture, Rune, equip.m_iItemID(), count);
    }
    OnClick("But_diaoke_diamond", &UI_Refinery_Sculpture_Ctr::OnSculpture, Money, equip.m_iItemID(), 1);
}

void UI_Refinery_Sculpture_Ctr::OnSculpture(CGSculptureRequest::ESculptureType type, std::int64_t itemID, int count) {
    AClientApis::SculptureRequest(type, itemID, count);
}
void UI_Refinery_Sculpture_Ctr::TellGold() { OnlineSubsystem::goldNotEnough(); }
