#include "ui/screens/pvp/UI_Activity.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/quiz.h"
#include "protocol/worldboss.h"
#include "toolkit/UIControls.h"
#include "ui/screens/pvp/UI_PVPTower.h"

void UI_Activity::FirstFrame() {
    OnClick("ButtonsJoin", &UI_Activity::OnActivitySelect);
    Listen(EventDefs::WorldBossResult, &UI_Activity::WorldBossCallBack);
    const auto& activities = AActivityDataLoader::Instance().AllData();
    if (chosen == EActivity::Num && activities.begin() != activities.end()) chosen = activities.begin()->m_eType;
    Choose(chosen);
    FillList("GridHuodong", activities, [this](const Cell& row, const AActivityData& activity) {
        row.Root().name = activity.m_sIcon;
        row.SetText("LabelTitle", activity.m_sName);
        row.SetSprite("Texture1", activity.m_sIcon);
        row.SetChosen(activity.m_eType == chosen);
        OnClick(row, &UI_Activity::Choose, activity.m_eType);
    });
}

void UI_Activity::Choose(EActivity type) {
    chosen = type;
    const AActivityData* const activity = AActivityDataLoader::Instance().Find(type);
    SetText("LabelDes", activity ? GetText(activity->m_sDes) : "");
}

void UI_Activity::OnActivitySelect() {
    constexpr int robbers = 4;
    switch (chosen) {
        case EActivity::GuessWhat: AClientApis::ActivityGuessWhatStatus(); break;
        case EActivity::WorldBoss: AClientApis::StartWorldBossRequest(); break;
        case EActivity::MultiPvp: UI_PVPTower::Open(); break;
        case EActivity::RobPvp: AClientApis::MultiPKRequest(robbers); break;
        case EActivity::KingGame: Factory_UI::CreateUI(E_UIKING); break;
        case EActivity::PVP1V1: Factory_UI::CreateUI(E_UIPVPRealMatch); break;
        case EActivity::Start:
        case EActivity::Num: break;  // no activities
    }
}

void UI_Activity::WorldBossCallBack(const GCStartWorldBossResult& boss) {
    AClientApis::EnterLevelRequest(boss.levelID, false);
}
