// A monster's body, a tower, or something that breaks: its life, and what its mind goes by.
#pragma once

#include "scene/Data_Body.h"

class Data_Monster : public Data_Body {
public:
    float HP() const override { return mHP; }
    /// Also counts the hits and what they took.
    void SetHP(float value) override;
    float HPMax() const override { return mHPMax; }
    void SetHPMax(float value) override { mHPMax = value; }

    std::shared_ptr<AMonster> monsterInstance() const { return std::dynamic_pointer_cast<AMonster>(creatureInstance); }

    /// Whom it follows; without anybody else, the player.
    engine::Ref<engine::Node> Owner();
    void SetOwner(const engine::Ref<engine::Node>& owner) { mOwner = owner; }

    int SufferAttackCount = 0, DoAttackCount = 0;
    float BloodReduceAmount = 0;
    float SufferHitDis = 0;  // how far a hit throws it

    int PhysicalAttack = 0, SkillAttack = 0;
    TYPE_MONSTER MonsterType{};
    std::string ModelName;
    std::string ModelNameOri;  // begins the names of its clips' events
    float AttackRange = 0, TraceRange = 0, ViewRange = 0, PatrolRange = 0;
    float MonsterMoveSpeed = 0, AttackSpeed = 0, WalkActionSpeed = 0;
    int SkillB = 0;  // the basic skill, and how far it reaches
    float AttackRangeNormal = 0;
    engine::Vector3 BornPosition;
    int NextSkillID = 0, NextSkillPriority = 0;
    engine::Vector3 HeadEffectOffset, HeadBloodOffset;
    bool IfAttack = false;
    bool IsDeathBack = true;
    int Priority = 0;  // of towers: the lowest one of a side falls first

private:
    float mHP = 0, mHPMax = 0;
    engine::Ref<engine::Node> mOwner;
};
