// What a monster is, as its model may tell it: the columns of the monsters' table as fields. Nothing goes by them.
#pragma once

#include <string>

#include "engine/World.h"

class MonsterControl : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    int MonsterID = 0, MonsterType = 0, MonsterLevel = 0, MonsterMoveSpeed = 0, IfAttack = 0, IfTurnRound = 0,
        MonsterAttackDelay = 0, HurtDuartion = 0, AttackSpeed = 0, TraceType = 0, ViewRange = 0, AttackRange = 0,
        HurtType = 0, BulletType = 0, PhysicalAttack = 0, PhysicalDefine = 0, SkillAttack = 0, SkillDefine = 0, HP = 0,
        PenetrateDefineAttack = 0, CriticalStrike = 0;
    std::string MonsterName, MonsterShowName, MonsterModel, BulletModel, AttackMusic, DeathMusic, IdleMusic,
        SufferAttackMusic, SkillA, SkillB, SkillC, SkillD, SkillE;
};
