#include "ui/screens/pvp/UI_PVPTower.h"

#include "actors/Input_Ctr.h"
#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/towers.h"
#include "results/Tips.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"

namespace {

constexpr std::size_t campSize = 3;

}  // namespace

bool UI_PVPTower::Open() {
    const auto activity = Me().activityManager.GetActivityByType(EActivity::MultiPvp);
    const bool isOpen = activity && activity->eSection == EActivitySection::Running;
    if (!isOpen) OnlineSubsystem::activityNotOpen(EActivity::MultiPvp, "PVPDoubleNotOpen");
    return isOpen && Factory_UI::CreateUI(E_UIPVPTower);
}

/// While he waits here, the server hears nothing of his steps.
void UI_PVPTower::FirstFrame() {
    OnClick("Button_Close", &UI_PVPTower::CloseTowerUI);
    OnClick("ButtonsPipei", &UI_PVPTower::OnMatch);
    Listen(EventDefs::ParamUpdateEvent, &UI_PVPTower::ShowMe);
    Listen(EventDefs::PvPTower, &UI_PVPTower::OnMatchResult);
    Listen(EventDefs::PvPTowerStart, &UI_PVPTower::OnPvPTowerStart);
    Listen(EventDefs::PVPStopMatch, &UI_PVPTower::OnRefused);
    ShowMe();
    ShowCamps({}, {});
    if (const engine::Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->ExitMsgThread();
}

void UI_PVPTower::ShowMe() {
    constexpr int mostADay = 3;
    const int battles = Me().GetPvpTowerBattleCount(), won = Me().GetPvpTowerWinCount();
    SetText("LabelSelfName", Me().AvatarName());
    SetText("Label_Winrate", fmt::format("{}%", battles == 0 ? 0 : int(float(won) / float(battles) * 100)));
    const std::pair<const char*, int> figures[] = {{"Label_SelfLevel", Me().GetLevel()},
                                                   {"Label_c", std::max(mostADay - Me().GetTowerPvpDailyCount(), 0)},
                                                   {"Label_WinAttach", Me().GetPvpTowerContinuesWinCount()},
                                                   {"Label_Taopao", Me().GetPvpTowerEscapeCount()},
                                                   {"Label_CurSW", Me().GetPrestige()},
                                                   {"Label_CurRY", Me().PVPComponentClient.GetHonorValue()}};
    for (const auto& [label, figure] : figures) SetText(label, std::to_string(figure));
}

// ---- the two camps

void UI_PVPTower::OnMatchResult() {
    const auto professions = [](const std::vector<GCCheckAvatarParamNotify>& camp) {
        std::vector<int> all;
        for (const auto& fighter : camp) {
            if (fighter.avatarID != Me().AvatarID) all.push_back(fighter.avatarContentID);
        }
        return all;
    };
    ShowCamps(professions(Me().activityManager.campMates), professions(Me().activityManager.campOthers));
}

/// The player stands first. Of all others only the head is told.
void UI_PVPTower::ShowCamps(const std::vector<int>& mates, const std::vector<int>& enemies) {
    unknown.clear();
    std::vector<int> mine{Me().GetContentID()};
    mine.insert(mine.end(), mates.begin(), mates.end());
    ShowCamp("Child_Friend", mine);
    ShowCamp("Child_Enery", enemies);
    Rows("Child_Friend", campSize).front().SetText("Label_name", Me().AvatarName());
}

void UI_PVPTower::ShowCamp(const char* panel, const std::vector<int>& professions) {
    auto next = professions.begin();
    for (const Cell& cell : Rows(panel, campSize)) {
        const bool isKnown = next != professions.end();
        cell.SetSprite("Sprite_name", isKnown ? fmt::format("Head0{}", *next++) : "TX0");
        if (isKnown) {
            cell.SetText("Label_State", "");
        } else {
            unknown.push_back(cell);
        }
    }
}

// ---- the way into the fight

void UI_PVPTower::OnMatch() {
    Ask();
    StaticFuns::EnableObject(Find("ButtonsPipei"), false);
    StaticFuns::GrayImage(*Find<UILabel>("ButtonsPipei"), true);  // it tells what goes on
    SetText("ButtonsPipei", GetText("pipeizhong"));
    Every(0, 0.3f, &UI_PVPTower::ToRandom);
}

void UI_PVPTower::Ask() { AskAgainUnless(AClientApis::PvpTowerRequest(), &UI_PVPTower::Ask); }

void UI_PVPTower::ToRandom() {
    dots = dots % 3 + 1;
    for (const Cell& cell : unknown) cell.SetText("Label_State", GetText("pipeizhong") + std::string(dots, '.'));
}

void UI_PVPTower::OnRefused() {
    Cancel(&UI_PVPTower::ToRandom);
    for (const Cell& cell : unknown) cell.SetText("Label_State", "");
    SetText("ButtonsPipei", GetText("tower_match"));
    StaticFuns::EnableObject(Find("ButtonsPipei"), true);
}

void UI_PVPTower::OnPvPTowerStart() { Level_Change::LevelGo(LevelCtrl::pvp_tower); }

void UI_PVPTower::CloseTowerUI() {
    OnCloseUI();
    AClientApis::QuitPvpTowerRequest();
    if (const engine::Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->StartMsgThread();
}
