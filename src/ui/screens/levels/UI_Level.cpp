#include "ui/screens/levels/UI_Level.h"

#include "core/Factory_UI.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "toolkit/UIControls.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIScrollView.h"

namespace {

LvSubType StyleOf(const LevelAStruct& level) { return LvSubType(level.levelABattleStyle); }

}  // namespace

void UI_Level::FirstFrame() {
    BindChoice();
    SetText("Label_FP", GetText("currentfp") + std::to_string(Me().GetFightPower()));
    ShowFirst();
}

void UI_Level::ShowFirst() {
    std::vector<Levels> pages;
    if (Style() == LvSubType::TEST) {
        SetText("Headline", GetText("level_test"));
        pages.push_back(AllOwn());
    }
    for (const auto& [chapter, levels] : TemplateLevelA::Instance().GetChapterDic()) {
        std::ranges::copy_if(levels, std::back_inserter(pages.emplace_back()),
                             [this](const LevelAStruct* level) { return IsOwn(*level); });
    }
    while (pages.size() > 1 && pages.back().empty()) pages.pop_back();
    BindPages(pages);
}

LvSubType UI_Level::Style() const {
    return UITage == E_UILEVEL_ELITE  ? LvSubType::ELITE
           : UITage == E_UILEVEL_TEST ? LvSubType::TEST
           : UITage == E_UILEVEL_VIP  ? LvSubType::DEVIL
                                      : LvSubType::NORMAL;
}

bool UI_Level::IsOwn(const LevelAStruct& level) const { return StyleOf(level) == Style(); }

UI_Level::Levels UI_Level::AllOwn() const {
    Levels own;
    for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) {
        if (IsOwn(level) && IsShown(level)) own.push_back(&level);
    }
    return own;
}

void UI_Level::ShowPage(int page) {
    if (Style() == LvSubType::TEST) return ShowLevels(AllOwn());  // no chapter has them
    const auto& chapters = TemplateLevelA::Instance().GetChapterDic();
    if (page >= std::ssize(chapters)) return ShowLevels({});
    const auto& [chapter, levels] = *std::next(chapters.begin(), page);
    const MainLevel* const name = TemplateMainLevel::Instance().GetMainLevelData(chapter);
    SetText("Label_Mainlevelname", name ? name->name : "");
    Levels fitting;
    std::ranges::copy_if(levels, std::back_inserter(fitting), [this](const LevelAStruct* level) {
        const bool fits = Style() <= LvSubType::DEVIL ? StyleOf(*level) <= Style() : IsOwn(*level);
        return fits && IsShown(*level);
    });
    std::ranges::stable_partition(fitting, [this](const LevelAStruct* level) { return IsOwn(*level); });
    ShowLevels(fitting);
}

void UI_Level::ShowLevels(const Levels& levels, int otherwise) {
    shown = levels;
    auto wanted = std::ranges::find(levels, TargetLvId, &LevelAStruct::levelAID);
    const bool isLed = wanted != levels.end();
    const auto isWanted = [this](const LevelAStruct* level) { return IsOwn(*level) && IsWanted(*level); };
    if (wanted == levels.end()) wanted = std::ranges::find_if(levels, isWanted);
    if (wanted == levels.end()) wanted = std::ranges::find(levels, otherwise, &LevelAStruct::levelAID);
    goal = levels.empty()           ? GetText("level_none")
           : wanted == levels.end() ? ""
                                    : GetText("renwuguanka") + (*wanted)->levelASubLevelName;
    const auto again = std::ranges::find(levels, LastChosen(), &LevelAStruct::levelAID);
    if (!isLed && again != levels.end()) wanted = again;
    for (const char* const name : {"AwardList", "Facts", "Buttons03", "Buttons04", "Buttons05"}) {
        Show(name, !levels.empty());
    }
    if (wanted == levels.end()) {  // then the newest that he is old enough for
        const auto isFit = [](const LevelAStruct* level) { return level->avatarLevel <= Me().GetLevel(); };
        auto end = std::ranges::find_if_not(levels, [this](const LevelAStruct* level) { return IsOwn(*level); });
        if (end == levels.begin()) end = levels.end();
        const auto newest = std::find_if(std::make_reverse_iterator(end), levels.rend(), isFit);
        wanted = newest == levels.rend() ? levels.begin() : std::prev(newest.base());
    }
    Choose(levels.empty() ? 0 : (*wanted)->levelAID);
    Find("LevelList01")->Get<UIArrangement>()->Reposition();
    const std::ptrdiff_t last = std::ssize(levels) - 1;
    if (last > 0) Find<UIScrollView>("LevelSelect")->SetValue(float(wanted - levels.begin()) / float(last));
}

void UI_Level::Choose(int levelID) {
    UI_LevelChoice::Choose(levelID);
    const std::string missing = StaticFuns::WhatOpensLevel(levelID);
    SetText("TargetLevelName", missing.empty() ? goal : fmt::format("[ff7b7b]{}[-]", missing));
    FillList("LevelList01", shown, [this](const Cell& cell, const LevelAStruct* level) {
        const ALevelInfo* const record = Me().levelComponentClient.FindLevelInfo(level->levelAID);
        cell.Root().name = fmt::format("Level{}", level->levelAID);
        cell.SetText("Level_Name", level->levelASubLevelName);
        cell.SetSprite("Sprite", level->levelAPictureShow);
        for (int star = 1; star <= 3; ++star) {
            cell.Find(fmt::format("Star0{}", star))->At("Checkmark")->SetActive(record && record->curStarNum >= star);
        }
        cell.SetChosen(Chosen() == level);
        OnClick(cell, &UI_Level::ChooseToStay, level->levelAID);
    });
}

void UI_Level_VIP::ShowFirst() {
    Listen(EventDefs::TaskAcceptEvent, &UI_Level_VIP::InitLevels);
    InitLevels();
}

void UI_Level_VIP::InitLevels() {
    Levels levels = AllOwn();
    std::ranges::stable_sort(levels, {}, &LevelAStruct::avatarLevel);
    // A mission may lead here while he follows another one.
    int missionLevel = 0;
    for (const auto& mission : Me().missionComponentClient.GetAcceptedMissions()) {
        const int id = mission->data() ? mission->data()->levelID : 0;
        const bool isHere = std::ranges::find(levels, id, &LevelAStruct::levelAID) != levels.end();
        if (missionLevel == 0 && isHere) missionLevel = id;
    }
    ShowLevels(levels, missionLevel);
}
