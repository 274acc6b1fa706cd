#include "ui/screens/levels/UI_Level_Normal.h"

#include <ranges>

#include "core/Testers.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

const auto& Chapters() { return TemplateLevelA::Instance().GetNormalLvDic(); }
const MainLevel* ChapterRow(int chapter) { return TemplateMainLevel::Instance().GetMainLevelData(chapter); }

}  // namespace

void UI_Level_Normal::FirstFrame() {
    BindChoice();
    OnClick("Button_Close02", &UI_Level_Normal::ClosePopup);
    ClosePopup();
    std::vector<Levels> pages;
    for (const auto& [chapter, levels] : Chapters()) {
        Levels& page = pages.emplace_back();  // empty without a name
        if (ChapterRow(chapter)) std::ranges::copy(levels | std::views::values, std::back_inserter(page));
    }
    BindPages(pages);
}

void UI_Level_Normal::ShowPage(int page) {
    int stars = 0, place = 0;
    bool hasMap = false;
    SetText("Label_Star", "0/0");
    SetText("Label_Mainlevelname", "");
    for (const auto& [chapter, levels] : Chapters()) {
        const MainLevel* const row = ChapterRow(chapter);
        const Ref<Node> map = row ? Find("LevelSelect")->At(row->template_) : nullptr;
        const bool isShown = place++ == page;
        if (map) map->SetActive(isShown);
        if (!map || !isShown) continue;
        hasMap = true;
        SetText("Label_Mainlevelname", row->name);
        bool isReached = true;  // the first one that he hasn't been through, too
        for (int point = 0; const auto& [number, level] : levels) {
            const Ref<Node> slot = map->At(fmt::format("Level{}", point++));
            if (!slot) continue;
            const bool isShown = isReached || level->levelAID == TargetLvId;
            slot->SetActive(isShown);
            const ALevelInfo* const record = Me().levelComponentClient.FindLevelInfo(level->levelAID);
            if (isShown) ShowPoint(*slot, *level);
            if (record) stars += record->curStarNum;
            isReached = Testers::bUnlockedAllLevel || (isReached && record);
        }
        SetText("Label_Star", fmt::format("{}/{}", stars, 3 * levels.size()));
    }
    if (!hasMap) engine::log::Error("maxPageIdx is {}", maxPage);
}

void UI_Level_Normal::ShowPoint(Node& slot, const LevelAStruct& level) {
    const ALevelInfo* const record = Me().levelComponentClient.FindLevelInfo(level.levelAID);
    const Cell point(*slot.At("NormalLevelItem"));
    point.SetText("Level_Name", level.levelASubLevelName);
    point.SetSprite("Sprite_Item", level.levelAPictureShow);
    const int stars = record ? std::min(record->curStarNum, 3) : 0;
    point.SetSprite("Sprite_background", stars > 0 ? fmt::format("star_{}", stars) : "");
    point.Show("Highlight", IsWanted(level) || level.levelAID == TargetLvId);
    OnClick(point, &UI_Level_Normal::Choose, level.levelAID);
    const Ref<Node> path = slot.At("path");
    if (!path) return;
    for (const Ref<UITweener>& tween : path->GetAllBelow<UITweener>(true)) tween->SetEnabled(!record);
    for (const Ref<UISprite>& dot : path->GetAllBelow<UISprite>(true)) dot->color.a = 1;
}

void UI_Level_Normal::Choose(int levelID) {
    Show("Normalevel_about");
    UI_LevelChoice::Choose(levelID);
    const LevelAStruct& level = *Chosen();
    SetText("Popup_Name", level.levelASubLevelName);
    SetText("Label_TaskDes", IsWanted(level) ? StaticFuns::GetMissionDes(DataManager::CurTask().get(), true) : "");
}
