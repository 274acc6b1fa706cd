#include "ui/screens/growth/UI_Hallow_Stren_Ctrl.h"

#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "toolkit/UIControls.h"
#include "toolkit/UITweener.h"
#include "ui/framework/Controls.h"

namespace {

constexpr const char *material = "Eq_NeedItem", *luck = "Eq_xhgailv", *safety = "Eq_xhbaoji";

}  // namespace

void UI_Hallow_Stren_Ctrl::FirstFrame() {
    OnClick("But_qianghua", &UI_Hallow_Stren_Ctrl::OnStrenClick);
    for (const char* const name : {material, luck, safety}) {
        OnClick(Cell(*Find(name)), "But_Buy", &UI_Hallow_Stren_Ctrl::OpenShopOfWings);
    }
    for (const char* const charm : {luck, safety}) OnChange<UIToggle>(charm, &UI_Hallow_Stren_Ctrl::ShowRate);
}

const AGEStrengthenData* UI_Hallow_Stren_Ctrl::NextStep() const {
    const std::shared_ptr<AEquip> piece = SelectedEquip();
    return piece ? AGodEquipDataLoader::Instance().LookupStrengthenData(
                       piece->equipContent()->m_eEquipType, piece->GetQuality(), piece->GetStrengthenLevel() + 1)
                 : nullptr;
}

void UI_Hallow_Stren_Ctrl::Refresh() {
    const AGEStrengthenData* const next = NextStep();
    ShowSelected("Eq_Selected01", next ? "" : GetText("nonextstrendata"));
    ShowGains(next);
    const AGEStrengthenData step = next ? *next : AGEStrengthenData();
    ShowNeeded(material, step.m_iPropID, step.m_iPropCount);
    ShowNeeded(safety, step.m_iProtectPropID, step.m_iProtectPropCount);
    ShowNeeded(luck, next ? InitValueDefs::GodEquipProbabilityPropID : 0, 1);
    ShowRate();
    const bool isEnough = Me().GetGold() >= step.m_iConsumeGold;
    SetText("Eq_need", next ? fmt::format("[{}]{}[-]", isEnough ? "00ff00" : "ff0000", step.m_iConsumeGold) : "");
    StaticFuns::EnableObject(Find("But_qianghua"), !isRunning && next && Held(step.m_iPropID) >= step.m_iPropCount);
}

void UI_Hallow_Stren_Ctrl::ShowGains(const AGEStrengthenData* next) {
    Show("Gains", next);
    std::string values, gains;
    for (const auto& [name, gain] : next ? next->m_vParams : std::vector<std::pair<std::string, int>>()) {
        if (gain < 1) continue;
        values += fmt::format("{}: {}\n", GetText(name), SelectedEquip()->GetIntParamValue(name) + gain);
        gains += fmt::format("+{}\n", gain);
    }
    SetText("Eq_qianghua02", values);
    SetText("Eq_qianghua02_1", gains);
}

void UI_Hallow_Stren_Ctrl::ShowNeeded(std::string_view name, int itemID, int count) {
    const AContentBase* const item = FindItem(itemID);
    Show(name, item);
    const Cell cell(*Find(name));
    const bool isHeld = item && Held(itemID) >= count;
    if (item) {
        ShowItem(Cell(*cell.Find("Item")), *item, {.count = HaveNeed(Held(itemID), count)});
        cell.SetText("Title", item->m_sName);
    }
    if (name == material) return;
    StaticFuns::EnableObject(cell.Find("Checkbox"), isHeld);
    if (!isHeld) cell.Find<UIToggle>("Checkbox")->SetValue(false);
}

void UI_Hallow_Stren_Ctrl::ShowRate() {
    const AGEStrengthenData* const next = NextStep();
    std::string rate, risk;
    if (next) {
        const int percent = int(next->m_dSuccessProbability * 100 + 1e-6);  // 0.58 is a little less than 58 hundredths
        const bool isLucky = Find<UIToggle>(luck)->Value(), isSafe = Find<UIToggle>(safety)->Value();
        const char* const more = isLucky ? " [ff0000]+20%[-]" : "";
        rate = TemplateLocalText::Format("shenqiqianghuagailv", fmt::format("{}%{}", percent, more));
        const bool canFail = percent + (isLucky ? 20 : 0) < 100;
        const bool wouldFall = !isSafe && next->m_iDegradeLevel < SelectedEquip()->GetStrengthenLevel();
        if (canFail && wouldFall) risk = TemplateLocalText::Format("holy_risk", next->m_iDegradeLevel);
    }
    SetText("Label_rate", rate);
    SetText("Label_risk", risk);
}

void UI_Hallow_Stren_Ctrl::OnStrenClick() {
    const bool isSafe = Find<UIToggle>(safety)->Value(), isLucky = Find<UIToggle>(luck)->Value();
    if (isRunning || !AClientApis::GodEquipStrengthenRequest(SelectedItemId(), isSafe, isLucky)) return;
    lastResult.reset();
    isRunning = true;
    Refresh();
    StartRoutine(&UI_Hallow_Stren_Ctrl::Run);
}

/// Two seconds of suspense, or as long as the answer takes.
engine::Routine UI_Hallow_Stren_Ctrl::Run() {
    constexpr float period = 0.05f;
    constexpr int steps = 40;
    Show("Pro");
    for (int step = 0; step < steps || net::IsOwed<CGGodEquipStrengthenRequest>(); ++step) {
        Find<UISlider>("Pro")->SetValue(float(step) / steps);
        co_await engine::Seconds{period};
    }
    Hide("Pro");
    if (lastResult) {
        const char* const picture = lastResult == EResult::Success ? "Texture_Suc" : "Texture_Fail";
        Show(picture);
        Find<TweenScale>(picture)->Replay();
        co_await engine::Seconds{1};
        Hide(picture);
    }
    isRunning = false;
    Refresh();
}
