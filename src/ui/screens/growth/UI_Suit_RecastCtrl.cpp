#include "ui/screens/growth/UI_Suit_RecastCtrl.h"

#include "core/EventDefs.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/suits.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Ref;

namespace {

constexpr int stone = 100150;
constexpr std::size_t rowCount = 8;

ASuitRandomParamCostData CostOf(std::size_t count) {
    const auto* const cost = TemplateSuitRandomParamCost::Instance().GetCostData(int(count));
    return cost ? *cost : ASuitRandomParamCostData();
}

/// One of the two sides of a row; hidden without a stat.
void ShowStat(const Cell& row, const char* side, int suitID, const ASuitComponent::Stats& stats, std::size_t place) {
    constexpr const char* colors[] = {"ffffff", "7ee070", "6fb7ff", "e58cff", "ffe066", "ffa94d", "ff7b7b"};
    row.Show(side, place < stats.size());
    if (place >= stats.size()) return;
    const auto& [name, value] = stats[place];
    const Cell cell(*row.Find(side));
    const int tier = ASuitRandomParamLoader::Instance().GetDataQuality(suitID, name, value);
    const char* const color = colors[std::min<std::size_t>(std::size_t(tier), std::size(colors) - 1)];
    cell.SetText("Label_name", fmt::format("[{}]{}[-]", color, GetText(name)));
    cell.SetText("Label_value", fmt::format("[{}]+{}[-]", color, value));
}

}  // namespace

void UI_Suit_RecastCtrl::FirstFrame() {
    OnClick("Button_left", &UI_Suit_RecastCtrl::OnRoll, false);
    OnClick("Button_right", &UI_Suit_RecastCtrl::OnRoll, true);
    OnClick("Button_ok", &UI_Suit_RecastCtrl::OnSave);
    Listen(EventDefs::RandomSuitParam, &UI_Suit_RecastCtrl::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_Suit_RecastCtrl::ShowCosts);
    Listen(EventDefs::BagUpdateEvent, &UI_Suit_RecastCtrl::ShowCosts);
    const ASuitData* const suit = Suit();
    if (!suit) return;
    SetSprite("Icon03", suit->suitIcon);
    SetText("Label_suit", suit->suitName);
    int place = 0;
    for (const Cell& row : Rows("Left", rowCount)) {
        OnClick(row, "Lock", &UI_Suit_RecastCtrl::OnUnlockClick);
        row.Find<UIToggle>("Locked")->onChange.emplace_back(*this, &UI_Suit_RecastCtrl::OnLock, place++);
    }
    Refresh();
}

UI_Suit_RecastCtrl::Stats UI_Suit_RecastCtrl::Saved() const {
    const Stats* const saved = Me().suitComponentClient.OnGetParamData(SuitId);
    return saved ? *saved : TemplateSuit::Instance().GetSuitParamList(SuitId);
}

UI_Suit_RecastCtrl::Stats UI_Suit_RecastCtrl::Drawn() const {
    const Stats* const drawn = Me().suitComponentClient.OnGetParamDataTemp(SuitId);
    return drawn ? *drawn : Stats();
}

std::vector<int> UI_Suit_RecastCtrl::LockedRows() const {
    std::vector<int> locked;
    int place = 0;
    for (const Cell& row : Rows("Left", rowCount)) {
        if (row.Find<UIToggle>("Locked")->Value()) locked.push_back(place);
        ++place;
    }
    return locked;
}

void UI_Suit_RecastCtrl::Refresh() {
    const ASuitData* const suit = Suit();
    if (!suit) return;
    const Stats saved = Saved(), drawn = Drawn();
    std::size_t place = 0;
    for (const Cell& row : Rows("Left", rowCount)) {
        ShowStat(row, "List01", SuitId, saved, place);
        ShowStat(row, "List02", SuitId, drawn, place);
        const bool isUsed = place < std::max(saved.size(), drawn.size()), isForSale = int(place) < suit->maxParamCount;
        row.Show("Lock", !isUsed && isForSale);
        row.Root().SetActive(isUsed || isForSale);
        ++place;
    }
    const std::int64_t power = StaticFuns::CalcPower(saved), change = StaticFuns::CalcPower(drawn) - power;
    SetText("Label_Power", std::to_string(power));
    SetText("Label_PowerPlus", drawn.empty() || change == 0 ? ""
                               : change > 0                 ? fmt::format("[00ff00]+{}[-]", change)
                                                            : fmt::format("[ff0000]{}[-]", change));
    ShowCosts();
}

void UI_Suit_RecastCtrl::ShowCosts() {
    const std::size_t locked = LockedRows().size(), all = std::max(Saved().size(), Drawn().size());
    const ASuitRandomParamCostData cost = CostOf(all - std::min(locked, all));
    const auto colored = [](std::int64_t held, std::int64_t price) {
        return fmt::format("[{}]{}[-]", held >= price ? "00ff00" : "ff0000", price);
    };
    SetText("Label_sw", HaveNeed(Me().GetPrestige(), cost.iPrestigeCost));
    SetText("Label_stone", HaveNeed(Me().inventoryComponentClient.GetItemCountsByItemID(stone), cost.iItemCost));
    SetText("Label_gold", colored(Me().GetGold(), cost.iGoldCost));
    SetText("Label_lock", std::to_string(CostOf(locked).iLockMoneyCost));
}

/// What was drawn without that lock has to be saved first.
void UI_Suit_RecastCtrl::OnLock(int place) {
    const Ref<UIToggle> lock = Rows("Left", rowCount)[std::size_t(place)].Find<UIToggle>("Locked");
    if (lock->Value() && !Drawn().empty()) {
        lock->SetValue(false);
        UI_SystemTip::CreateTip(GetText("baocunilian"), {});
    }
    ShowCosts();
}

void UI_Suit_RecastCtrl::OnUnlockClick() {
    const int price = CostOf(std::max(Saved().size(), Drawn().size())).iUnlockMoneyCost;
    UI_SystemTip::CreateTip(TemplateLocalText::Format("xilianjiesuohuafei", price),
                            {*this, &UI_Suit_RecastCtrl::OnConfirmUnlock});
}

void UI_Suit_RecastCtrl::OnConfirmUnlock() { AClientApis::UnlockSuitParamRequest(SuitId); }
void UI_Suit_RecastCtrl::OnRoll(bool withStones) {
    AClientApis::RandomSuitParamRequest(SuitId, withStones, LockedRows());
}
void UI_Suit_RecastCtrl::OnSave() {
    const std::int64_t loss = StaticFuns::CalcPower(Saved()) - StaticFuns::CalcPower(Drawn());
    if (Drawn().empty() || loss <= 0) return Save();
    UI_SystemTip::CreateTip(TemplateLocalText::Format("suit_save_weaker", loss), {*this, &UI_Suit_RecastCtrl::Save});
}
void UI_Suit_RecastCtrl::Save() { AClientApis::SaveSuitRandomParamRequest(SuitId); }
