// A fight of two camps, each with towers that must fall one after the other. The server counts all lives, decides whom
// the towers strike, and calls the dead back.
#pragma once

#include "levels/Level_PvPRealTime.h"
#include "protocol/towers.h"

class Level_PvPTower : public Level_PvPRealTime {
public:
    void Created() override;
    void Removed() override;

protected:
    void BeginTime() override {}

private:
    void CreateMonster(const GCMultiPkMonster& tower);
    void TowerAttack(const CGCombatWithMonsterRequest& blow);
    void TakeShot(engine::Node& player, const CGCombatWithMonsterRequest& shot);

    void OnMyScore();
    void OnTimeOver(int seconds);
    void PlayerAlive(const GCPvpTowerAvatarRevive& revival);

    void monsterDropCb(const GCDropResultInform& drop);
    void dropPickCb(const GCAvatarPickDropInform& pick);

    void TowerEnd(const GCPvpTowerResultInform& result);
    void TimeUpSlowCamera();
    void DelayEnd();

    std::map<std::int64_t, engine::Ref<engine::Node>> towers;
    GCPvpTowerResultInform result;
    float timeScaleTemp = 0;  // before the end slowed the game
};
