// How a level ends: won, lost, left, or begun anew.
#include "actors/Input_Ctr.h"
#include "actors/Tags.h"
#include "combat/battle/FightTriggers.h"
#include "combat/battle/SBattleControl.h"
#include "core/Factory_UI.h"
#include "core/FightView.h"
#include "core/Level_Change.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/endlesstower.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

namespace {

// The index is the stars minus one: of a full 1000, two stars bring 950.
constexpr float parts[] = {0.9f, 0.95f, 1};  // of the rewards, by stars

// Real time, so the slow motion at the end doesn't change the result; fractions are cut off.
int Seconds(double since) { return int(engine::Time().realTime - since); }

/// Not when the server has ended it, and perhaps hasn't let him in again.
bool IsRunning() { return AGameClient::myAvatar().eCombatType != ECombatType::None; }

/// He stands still for the server while the results are shown.
void StopMoveSend() {
    if (const Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->ExitMsgThread();
}

}  // namespace

int StarsFor(const LevelAStruct& level, int life, int seconds) {
    const float more = float(life) - level.levelAExpectedBloodReduce;
    const int late = seconds - level.levelAExpectedTimeToAccess;
    const int forLife = more >= -0.05f ? 25 : more >= -0.1f ? 5 : 1;
    // With 120 seconds expected, 119 give 25 points, 120 to 159 give 5, and from 160 on there is
    // 1.
    const int forTime = late >= 40 ? 1 : late >= 0 ? 5 : 25;
    const int points = forLife + forTime;
    // Three stars need the best mark in both, 25 + 25 = 50. One best mark gives at least 26 and so
    // two stars; without any the sum is 10 at most, which is one star.
    return points > 49 ? 3 : points < 15 ? 1 : 2;
}

void SBattleControl::CheckStepMap() {
    constexpr float safeSeconds = 10, slow = 0.3f;
    // From here on MonsterDead ignores further deaths, and CountdownFail returns at once.
    isMapEnd = true;
    const LevelBStruct& maps = *LevelB();
    const bool isLast = stepMap + 1 >= maps.levelBMapTotal;
    const Ref<Node> original = engine::LoadTemplate(isLast ? "Prefabs/Battle/EndPoint" : "Prefabs/Battle/NextPoint");
    const Ref<Node> end = original ? Instantiate(original) : nullptr;
    // Uses the step of the map just cleared, so it must come before stepMap is raised.
    if (end) end->SetPosition(maps.levelBNextPoint.at(std::size_t(stepMap)));
    if (!isLast) {
        // Raised before the player can reach the gate, because EneterMap and SceneLoaded both go
        // by the new step.
        ++stepMap;
        if (!end) return;
        end->Add<NextPoint>();
        gate = end;
        return ShowGo();
    }
    isLastOver = true;
    // Who has fallen gets nothing yet. As isLastOver is set already, PlayerRevive schedules the
    // reward later.
    if (AGameClient::myAvatar().CurHp() < 1) return;
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) AddTag<Tag_Protect>(*player, safeSeconds);
    engine::Time().timeScale = slow;
    // Due before CalReward, so time runs normally again when the results appear.
    After(1, &SBattleControl::CameraRecover);
    After(2, &SBattleControl::CalReward);
}

void SBattleControl::CameraRecover() { engine::Time().timeScale = timeScale; }

/// The first tells what happened. When its answer can't be read, it can be told again.
void SBattleControl::EndLevel(int withStars, Request why) {
    StopMoveSend();
    if (AClientApis::LevelEndRequest(levelID, withStars)) request = why;
}

Ref<Data_LevelPoints> SBattleControl::ShowResult(int withStars, bool failed) {
    // Set before the screen is tried, since PlayerDead and ExitLevel go by it even when none can
    // be made.
    isFailed = failed;
    const Ref<Node> screen = Factory_UI::CreateUI(E_UILEVELPOINTS);
    if (!screen) return {};
    const Ref<Data_LevelPoints> result = screen->Add<Data_LevelPoints>();
    result->IsFailed = failed;
    result->Stars = withStars;
    result->AckNum = bestCombo;
    result->UseTime = float(Seconds(levelBeginTime));
    return result;
}

void SBattleControl::ShowSuccess(int money) {
    if (!LevelA()) return;
    const LevelAStruct& level = *LevelA();
    const AAvatarClient& me = AGameClient::myAvatar();
    // Stars above 0 also mark the victory: a DoFail that is still waiting then does nothing.
    stars = StarsFor(level, me.CurHp(), Seconds(levelBeginTime));
    const Ref<Data_LevelPoints> result = ShowResult(stars, false);
    if (!result) return;
    // In per cent: 50 of 200 gives 25. A maximum of 0 would divide by zero.
    result->KillNum = me.GetHp() > 0 ? float(me.CurHp()) / float(me.GetHp()) * 100 : 0;
    if (LvType() == LvSubType::EvilTREASURE) {
        result->Money = money;
        return;
    }
    // StarsFor gives 1 to 3, so the index stays within the list.
    const float part = parts[stars - 1];
    result->Exp = int(float(level.levelAFullExperience) * part);
    result->Money = int(float(level.levelAFullMoney) * part);
    result->SkillPoints = int(float(level.levelAX) * part);
}

void SBattleControl::CalReward() {
    switch (LvType()) {
        case LvSubType::NORMAL:
        case LvSubType::ELITE:
        case LvSubType::DEVIL:
        case LvSubType::TEST:
        // ShowSuccess must run first, because it sets the stars that EndLevel reports.
        case LvSubType::ENDLESSTOWER: ShowSuccess(0); return EndLevel(stars, Request::SucessExit);
        // No results yet: EvilTreasureEnd shows them once the money is known.
        case LvSubType::EvilTREASURE: return EndLevel(2, Request::SuccessExitEvilTreasure);
        default: return;
    }
}

/// The server has told what the treasure was worth.
void SBattleControl::EvilTreasureEnd(int money) {
    if (LvType() == LvSubType::EvilTREASURE) ShowSuccess(money);
}

// ---- defeat and revival

/// Who falls beside his results has won or lost already.
void SBattleControl::PlayerDead() {
    if (AClientApis::curLevelID != 0 && !isFailed) After(4, &SBattleControl::DoFail);
}

void SBattleControl::CountdownFail() {
    // A map that is already won, or whose time has already run out, can't be lost here again.
    if (std::exchange(isMapEnd, true)) return;
    isLastOver = true;
    const Ref<Node> boss = Factory_UI::GetUI(E_UIWORLDBOSS);
    // Who still lives beside the boss is only told that the time is up. All others go on to
    // DoFail.
    if (boss && AGameClient::myAvatar().CurHp() > 0) return boss->Send("ShowTimeUp");
    DoFail();
}

void SBattleControl::DoFail() {
    // CountdownFail comes here directly, while a delayed call from PlayerDead may still be
    // waiting; that one must not follow.
    Cancel(&SBattleControl::DoFail);
    if (isFailed || stars > 0) return;  // he has been told, or has won since he fell
    // The fight against the world boss has a screen of its own for it.
    if (const Ref<Node> boss = Factory_UI::GetUI(E_UIWORLDBOSS)) return boss->Send("ShowFailUI");
    if (LvType() == LvSubType::EvilTREASURE) return EndLevel(2, Request::SuccessExitEvilTreasure);
    if (LvType() != LvSubType::INVALID && LvType() != LvSubType::WORLDBOSS) ShowResult(0, true);
}

void SBattleControl::PlayerRevive() {
    // If it stayed set, PlayerDead would pass over his next fall, and ExitLevel would report a
    // defeat.
    isFailed = false;
    AAvatarClient& me = AGameClient::myAvatar();
    me.SetParamValue(ParamNameDefs::CurHp, me.GetHp());
    me.SetParamValue(ParamNameDefs::CurMp, me.GetMp());
    StaticFuns::GetFightUIView().SetPlayerBlood(1);
    StaticFuns::GetFightUIView().SetMP();
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) player->Send("Revive");
    if (isLastOver) After(3, &SBattleControl::CalReward);
}

// ---- the ways out

void SBattleControl::ExitLevel() { IsRunning() && isFailed ? ExitLevelFail() : DoExitLevel(); }
void SBattleControl::ExitLevelFail() { EndLevel(0, Request::FailExit); }

void SBattleControl::ExitLevelInterrupt() {
    // While the reward is waiting, a report with 0 stars would get ahead of the victory.
    if (!IsPending(&SBattleControl::CalReward)) EndLevel(0, Request::InterruptExit);
}

void SBattleControl::OnceMore() {
    // A waiting DoFail or CalReward belongs to the old run and must not reach into the new one.
    CancelAll();
    waves->Clear();
    // A fight still open has to be ended with the server first; otherwise the new one is asked for
    // at once.
    if (IsRunning()) {
        EndLevel(0, Request::OnceMoreExit);
    } else {
        DoOnceMore();
    }
}

void SBattleControl::DoOnceMore() {
    // OnceMore may have cancelled the waiting CameraRecover, and time would stay slow.
    CameraRecover();
    if (LvType() == LvSubType::ENDLESSTOWER) {
        AClientApis::EnterTowerRequest();
    } else {
        AClientApis::EnterLevelRequest(levelID, false);
    }
}

void SBattleControl::DoExitLevel() {
    // With 0 here, PlayerDead ignores a fall on the way out.
    AClientApis::curLevelID = 0;
    engine::Destroy(Ref<Node>(node));
    Level_Change::LevelGo(LevelCtrl::main_city);
}
