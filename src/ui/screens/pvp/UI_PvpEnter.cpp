#include "ui/screens/pvp/UI_PvpEnter.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "model/AArenaManagerClient.h"
#include "model/AAvatarClient.h"
#include "protocol/arena.h"
#include "ui/screens/pvp/UI_PVPTower.h"

void UI_PvpEnter::FirstFrame() {
    OnClick("btnArena", &UI_PvpEnter::OnArena);
    OnClick("btnPvpMatch", &UI_PvpEnter::GoTo, int(E_UIPVPRealMatch));
    OnClick("Button_Enter03", &UI_PvpEnter::OnTower);
    Listen(EventDefs::ArenResult, &UI_PvpEnter::OnArenresult);
    Listen(EventDefs::ParamUpdateEvent, &UI_PvpEnter::ShowMe);
    ShowMe();
}

void UI_PvpEnter::ShowMe() {
    SetText("labelAvatarName", Me().AvatarName());
    SetText("labelLevel", std::to_string(Me().GetLevel()));
    SetText("labelFightPower", std::to_string(Me().GetFightPower()));

    const int towerFights = InitValueDefs::cPvpTowerDailyCount - Me().GetTowerPvpDailyCount();
    const std::tuple<const char*, const char*, int> left[] = {
        {"labelLastCount0", "arenaLastTime", AArenaManagerClient::Instance().GetValidChallengeNum()},
        {"labelLastCount1", "pvpMatchLastTime", Me().PVPComponentClient.GetHonorFightTimes()},
        {"labelLastCount2", "PVPTowerLastTime", std::max(towerFights, 0)}};
    for (const auto& [label, key, count] : left) SetText(label, TemplateLocalText::Format(key, count));
}

/// The arena opens with its opponents.
void UI_PvpEnter::OnArena() { AClientApis::SelectArena(4); }
void UI_PvpEnter::OnArenresult() { GoTo(E_UIDARENA); }

void UI_PvpEnter::OnTower() {
    if (UI_PVPTower::Open()) OnCloseUI();
}

void UI_PvpEnter::GoTo(int screen) {
    OnCloseUI();
    if (!Factory_UI::GetUI(ENUM_UI(screen))) Factory_UI::CreateUI(ENUM_UI(screen));
}
