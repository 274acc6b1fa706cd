#include "levels/Level_PvPTower.h"

#include "actors/Input_Ctr.h"
#include "actors/People.h"
#include "combat/Queries.h"
#include "combat/monsters/Drops.h"
#include "combat/monsters/Factory_Monster.h"
#include "combat/monsters/Monster_Tower.h"
#include "combat/skills/NetSkill.h"
#include "core/ApiRandom.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/levels.h"
#include "scene/Floor.h"
#include "ui/framework/Controls.h"
#include "ui/hud/UI_Fight.h"
#include "ui/screens/pvp/UI_PVPTower_End.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

void Level_PvPTower::Created() {
    Level_PvPRealTime::Created();
    for (const GCMultiPkMonster& tower : Me().activityManager.mMonsters) CreateMonster(tower);
    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::PvPTowerAttack, &Level_PvPTower::TowerAttack);
    listen(EventDefs::PvPTowerTimeOver, &Level_PvPTower::OnTimeOver);
    listen(EventDefs::PvPTowerScore, &Level_PvPTower::OnMyScore);
    listen(EventDefs::PvPTowerEnd, &Level_PvPTower::TowerEnd);
    listen(EventDefs::PvPTowerPlayerAlive, &Level_PvPTower::PlayerAlive);
    listen(EventDefs::MonsterDropEvent, &Level_PvPTower::monsterDropCb);
    listen(EventDefs::Drop3V3Event, &Level_PvPTower::dropPickCb);
    OnMyScore();
}

void Level_PvPTower::Removed() { TimeUpSlowCamera(); }

// ---- the towers

/// Its place is told as six numbers: where it stands, and how it is turned.
void Level_PvPTower::CreateMonster(const GCMultiPkMonster& tower) {
    std::vector<float> numbers;
    for (const std::string_view word : typeParser::Split(tower.pos, ',')) {
        if (const auto number = typeParser::Parse<float>(word)) numbers.push_back(*number);
    }
    if (numbers.size() != 6) return engine::log::Error("the tower {} has no place: \"{}\"", tower.monsterID, tower.pos);
    const PARTY party = tower.camp == Me().camp ? PARTY::Friend : PARTY::Enemy;
    const Ref<Node> body = Factory_Monster::CreateMonter(tower.contentID, {numbers[0], numbers[1], numbers[2]},
                                                         tower.paramUpdate, party, tower.monsterID);
    if (!body) return;
    body->SetEulerAngles({numbers[3], numbers[4], numbers[5]});
    body->Get<Data_Monster>()->Priority = tower.priority;
    towers.emplace(tower.monsterID, body);
}

/// What the server has decided about a blow on a tower, or about one of its shots.
void Level_PvPTower::TowerAttack(const CGCombatWithMonsterRequest& blow) {
    constexpr int byFire = 5;
    if (blow.intArgs.size() >= 2 && blow.intArgs[0] == byFire) {
        StaticFuns::NetPlayerDestroyBullet(blow.attackerID, blow.intArgs[1]);
    }
    const Ref<Node> target = FindPlayer(blow.targetID), attacker = FindPlayer(blow.attackerID);
    if (target) return TakeShot(*target, blow);
    const Ref<Node> tower = ValueIn(towers, blow.targetID);
    if (!tower || !attacker) return;
    tower->Get<Body_Base>()->HitBloodReduceDirect(float(blow.hurt), *attacker->Get<Data_Body>()->creatureInstance,
                                                  blow.curHp);
}

void Level_PvPTower::TakeShot(Node& player, const CGCombatWithMonsterRequest& shot) {
    const Ref<Node> tower = ValueIn(towers, shot.attackerID);
    if (!tower || player.Get<People_Base>()->IsDead()) return;
    tower->Get<Monster_Tower>()->UseSkill(tower->Get<Data_Monster>()->SkillB, player, float(shot.hurt), shot.curHp);
    player.Get<Data_People>()->SetHP(float(std::max(shot.curHp, 0)));
    player.Get<People_Base>()->RefreshBloodShow();
    if (shot.curHp < 1) player.Get<People_Base>()->GoDead();
}

// ---- the players

void Level_PvPTower::OnMyScore() {
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    if (!screen) return;
    AActivityManagerClient& fight = Me().activityManager;
    const PvpTowerData& mine = fight.OnGetMyData();
    screen->TowerScore(TemplateLocalText::Format("towerscore", mine.score, mine.loseNum, mine.killNum,
                                                 fight.GetCampScore(true), fight.GetCampScore(false)));
}

void Level_PvPTower::OnTimeOver(int seconds) {
    StaticFuns::GrayScreen(true);
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    if (screen) screen->SetCountDown(seconds, {*screen, &UI_Fight::StopCountDown});
}

void Level_PvPTower::PlayerAlive(const GCPvpTowerAvatarRevive& revival) {
    const Ref<Node> body = FindPlayer(revival.avatarID);
    const Vector3 place{revival.x, revival.y, revival.z};
    if (!body || !Input_Ctr::IsPlace(place)) return;
    body->SetPosition(StaticFuns::GetFloorPoint(place).value_or(place));
    body->Get<Data_People>()->SetHP(float(revival.curHp));
    if (const Ref<NetSkill> replay = body->Get<NetSkill>()) replay->ClearSkill();
    body->Get<People_Base>()->Revive();
    if (revival.avatarID != Me().AvatarID) return;
    StaticFuns::GrayScreen(false);
    Me().AddCurMp(Me().GetMp());
    StaticFuns::GetFightUIView().SetPlayerBlood(1);
    StaticFuns::GetFightUIView().SetMP();
}

// ---- what lies about

void Level_PvPTower::monsterDropCb(const GCDropResultInform& drop) {
    if (!Input_Ctr::IsPlace({drop.dropX, drop.dropY, drop.dropZ})) return;
    for (const GCDropResultInform::DropItem& item : drop.drops) {
        const AContentBase* const content = FindItem(item.iContentID);
        const float aside = ApiRandom::Instance().Range(-1, 1);
        if (content) DropLevel3V3::Drop(*content, {drop.dropX + aside, drop.dropY, drop.dropZ}, drop.iDropResultID);
    }
}

/// Whoever picks something up gets life for it.
void Level_PvPTower::dropPickCb(const GCAvatarPickDropInform& pick) {
    if (pick.avatarCurHp < 1) return;
    DropLevel3V3::Remove(pick.dropID);
    const Ref<Node> body = FindPlayer(pick.avatarID);
    if (!body) return;
    body->Get<Data_People>()->SetHP(float(pick.avatarCurHp));
    body->Get<People_Base>()->RefreshBloodShow();
}

// ---- the end

/// In slow motion.
void Level_PvPTower::TowerEnd(const GCPvpTowerResultInform& inform) {
    constexpr float cameraSlowScale = 0.3f, cameraRecoverTime = 2;
    result = inform;
    if (timeScaleTemp > 0) return;
    timeScaleTemp = std::exchange(engine::Time().timeScale, cameraSlowScale);
    After(cameraRecoverTime, &Level_PvPTower::DelayEnd);
}

void Level_PvPTower::TimeUpSlowCamera() {
    if (timeScaleTemp > 0) engine::Time().timeScale = std::exchange(timeScaleTemp, 0.f);
}

void Level_PvPTower::DelayEnd() {
    TimeUpSlowCamera();
    const Ref<Node> screen = OpenResult(E_UIPVPTowerEnd);
    if (screen) screen->Get<UI_PVPTower_End>()->ShowResult(result, {*this, &Level_PvPTower::ExitPVPScene});
}
