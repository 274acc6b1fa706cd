#include "ui/screens/skills/UI_Skill.h"

#include <algorithm>

#include "core/SoundPlayer.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"
#include "model/SkillGrowth.h"
#include "results/GrowthEvents.h"
#include "results/Tips.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"

namespace {

std::string Colored(const std::string& text, EPropQuality quality) {
    return GetText("qualitySkillC" + std::to_string(int(quality))) + text + "[-]";
}

/// One that the player has yet to learn has no level.
ASkill SkillOf(int skillID) {
    const ASkill* const learned = Me().skillComponentClient.LookSkillByID(skillID);
    return learned ? *learned : ASkill(skillID);
}
bool IsLearned(const ASkill& skill) { return skill.level > 0; }

std::string LevelText(const ASkill& skill) {
    if (!IsLearned(skill)) return GetText("unvalidated");
    return TemplateLocalText::Format("jibie", StaticFuns::FormatSkillLevel(int(skill.quality), skill.level));
}

void ShowPicture(const Cell& cell, const char* border, EPropQuality quality, const char* icon, const ASkill* skill) {
    cell.SetSprite(border, GetText("qualityBorder" + std::to_string(int(quality))));
    cell.SetSprite(icon, skill ? skill->data->sSkillIcon : "");
    for (const char* const name : {border, icon}) {
        cell.Find<UISprite>(name)->color =
            !skill || IsLearned(*skill) ? engine::Color{} : StaticFuns::GetDisableColor();
    }
}

bool IsAffordable(const SkillSteps& steps) {
    return steps.gold <= Me().GetGold() && steps.skillPoints <= Me().GetSkillPoint();
}
bool CanGrow(const ASkill& skill) {
    const SkillSteps next = StaticFuns::NextStep(skill);
    return next.count > 0 && IsAffordable(next) && StaticFuns::AllowsStep(skill, Me().GetLevel());
}

/// Names in braces stand for the damage, with what the next step adds under that name.
std::string CalDetails(const std::string& text, float hurt, const ASkillStrengthenData* next = nullptr) {
    std::string result;
    std::size_t from = 0;
    for (std::size_t open; (open = text.find('{', from)) != text.npos;) {
        const std::size_t close = text.find('}', open);
        if (close == text.npos) break;
        const float gain = next ? ValueIn(next->m_vAddtion, text.substr(open + 1, close - open - 1)) : 0;
        // Sums of fractions are a little off: six digits hide it.
        result += text.substr(from, open - from) + fmt::format("{:.6g}%", (hurt + gain) * 100);
        from = close + 1;
    }
    return result + text.substr(from);
}

void ShowCost(const Cell& panel, const char* label, std::int64_t cost, std::int64_t owned) {
    panel.SetText(label, fmt::format("{}{}", owned < cost ? "[ff0033]" : "", cost));
}

}  // namespace

void UI_Skill::FirstFrame() {
    OnClick("But_qianghua_btn", &UI_Skill::OnButton_Update);
    OnClick("But_qianghua10_btn", &UI_Skill::OnButton_Update10);
    SetText("LabelUpmost", GetText("OneKey"));
    Listen(EventDefs::SkillUpdate, &UI_Skill::OnSkillUpdateEvent);
    Listen(EventDefs::ParamUpdateEvent, &UI_Skill::Refresh);
    FindSkills();
    Refresh();
}

void UI_Skill::FindSkills() {
    constexpr int highestLearnLevel = 199;  // beyond, they aren't to be had
    for (const ASkill& skill : Me().skillComponentClient.AllSkills()) {
        if (!StaticFuns::UseForGuideTemp(skill.contentID)) skillList.push_back(skill.contentID);
    }
    for (const auto& [skillID, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        if (skill->iOccupation != Me().ContentID() || skill->iLearnLevel > highestLearnLevel) continue;
        if (!Me().skillComponentClient.LookSkillByID(skillID)) skillList.push_back(skillID);
    }
    if (!skillList.empty()) sID = skillList.front();
}

void UI_Skill::OnSkillListButton(int skillID) {
    sID = skillID;
    Refresh();
}

void UI_Skill::Refresh() {
    SetText("Label_jinbi", Utils_MoneyFormate::GetFormatedGold());
    SetText("Label_diamond", Utils_MoneyFormate::GetFormatedIntValue(Me().GetSkillPoint()));
    FillList("Tabs_eqlist", skillList, [this](const Cell& row, int skillID) { ShowRow(row, SkillOf(skillID)); });
    const ASkill skill = SkillOf(sID);
    Show("Tab02_miaoshu", bool(skill.data));
    Show("Tab01_xiulian", IsLearned(skill));
    if (skill.data) ShowDetails(*Find("Tab02_miaoshu"), skill);
    if (IsLearned(skill)) ShowNextStep(*Find("Tab01_xiulian"), skill);
}

void UI_Skill::ShowRow(const Cell& row, const ASkill& skill) {
    ShowPicture(row, "Icon01", skill.quality, "Icon03", &skill);
    row.SetText("Eq_name", Colored(skill.data->sSkillName, skill.quality));
    row.SetText("Eq_level", Colored(LevelText(skill), skill.quality));
    row.Show("lock", !IsLearned(skill));
    row.Show("Sprite_keshengji", IsLearned(skill) && CanGrow(skill) && skill.contentID != refusedID);
    row.Root().name = fmt::format("Skill{}", skill.contentID);
    row.SetChosen(skill.contentID == sID);
    OnClick(row, &UI_Skill::OnSkillListButton, skill.contentID);
}

void UI_Skill::ShowDetails(const Cell& panel, const ASkill& skill) {
    const ASkillData& data = *skill.data;
    ShowPicture(panel, "Icon01", skill.quality, "Icon03", &skill);
    panel.SetText("SK_name", Colored(data.sSkillName, skill.quality));
    panel.SetText("SK_level", Colored(LevelText(skill), skill.quality));
    const std::string ready = TemplateLocalText::Format("lengqueshijian", fmt::format("{:.7g}", data.fCD));
    const std::string needed = "[ff0000]" + TemplateLocalText::NeedsLevel(data.iLearnLevel) + "[-]";
    panel.SetText("SK_CD", IsLearned(skill) ? ready : needed);
    panel.SetText("SK_MP", TemplateLocalText::Format("xiaohaoMP", data.iConsume));
    panel.SetText("Label_details1", CalDetails(data.sDescription1, skill.GetHurtPercentage()));
    panel.SetText("Label_details2", GetText(data.sDescription2));
}

void UI_Skill::ShowNextStep(const Cell& panel, const ASkill& skill) {
    const SkillSteps next = StaticFuns::NextStep(skill);
    const SkillSteps utmost = StaticFuns::CalUtmostCost(skill, Me().GetLevel());
    const bool hasNext = next.count > 0;
    const EPropQuality quality = hasNext ? next.skill.quality : EPropQuality::Num;
    const std::string& text = skill.data->sDescription1;
    utmostLv = utmost.count;

    ShowPicture(panel, "Icon01_now", skill.quality, "Icon03_now", &skill);
    ShowPicture(panel, "Icon01_next", quality, "Icon03_next", hasNext ? &skill : nullptr);
    panel.SetText("SK_name", Colored(skill.data->sSkillName, skill.quality));
    panel.SetText("SK_Nowlevel", Colored(LevelText(skill), skill.quality));
    panel.SetText("SK_Nextlevel", hasNext ? Colored(LevelText(next.skill), quality) : "");
    panel.SetText("SK_NowDetails", CalDetails(text, skill.GetHurtPercentage()));
    const auto* const gains = ASkillDataLoader::Instance().LookupSkillStrengthenByQuality(skill.contentID, quality);
    panel.SetText("SK_NextDetails", hasNext ? CalDetails(text, skill.GetHurtPercentage(), gains) : "");

    ShowVipMark(panel, "VipLevel", EVipWelfare::canSkillStrenth10);
    for (const char* const cost : {"Cost", "Cost2"}) panel.Show(cost, hasNext);
    ShowCost(panel, "SK_needGold", next.gold, Me().GetGold());
    ShowCost(panel, "SK_needSkillPoint", next.skillPoints, Me().GetSkillPoint());
    ShowCost(panel, "SK_needGold2", utmost.gold, Me().GetGold());
    ShowCost(panel, "SK_needSkillPoint2", utmost.skillPoints, Me().GetSkillPoint());
    const bool isAllowed = StaticFuns::AllowsStep(skill, Me().GetLevel());
    panel.SetText("Limit", !hasNext    ? GetText("SkillStMaxLevel")
                           : isAllowed ? ""
                                       : TemplateLocalText::Format("skill_limit", skill.strenSuccessTimes + 2));
    for (const char* const button : {"But_qianghua_btn", "But_qianghua10_btn"}) {
        StaticFuns::EnableObject(panel.Find(button), CanGrow(skill));
    }
}

void UI_Skill::OnButton_Update() {
    if (sID > 0) AClientApis::SkillStrengthen(sID, 1);
}

/// All steps at once are for VIPs.
void UI_Skill::OnButton_Update10() {
    if (sID <= 0) return;
    if (AVipDataLoader::Instance().GetVipValue(Me().GetVipLevel(), EVipWelfare::canSkillStrenth10) != 1) {
        return OnlineSubsystem::vipNotEnough(EVipWelfare::canSkillStrenth10);
    }
    AClientApis::SkillStrengthen(sID, utmostLv);
}

void UI_Skill::OnSkillUpdateEvent(GCSkillStrengthenResult::EResult result) {
    using enum GCSkillStrengthenResult::EResult;
    refusedID = result == MustLessThanAvatarLevel ? sID : 0;
    if (result == Success) {
        const Cell effect = *Find("But_qianghua_sucess");
        effect.Root().Get<TweenAlpha>()->Replay();
        effect.Root().Get<SoundPlayer>()->PlaySound();
    }
    Refresh();
}
