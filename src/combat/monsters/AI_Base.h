// The mind of a monster: ten times a second it runs its rules, and then walks about, follows its target, strikes at
// whoever is in reach, or steps aside.
#pragma once

#include <string>
#include <vector>

#include "engine/Collider.h"
#include "engine/Node.h"

/// Ticks the minds of a scene.
class AI_Manager : public engine::Behaviour {
public:
    void FirstFrame() override;

private:
    void AIUpdate();
};

class AI_Base : public engine::Behaviour {
public:
    engine::Ref<engine::Node> TargetPlayer;

    /// Told whom it may strike, and how many of its kind are on its side.
    void AIUpdate(const std::vector<engine::Ref<engine::Collider>>& opponents, int alike);

    void Created() override;

private:
    bool CalActive(int alike) const;
    void GotoPatrol();
    void GotoAttackPatrol();
};

/// A rule: when something has happened to the monster, it will use another skill, say something, or get a buff.
class AI_Condition : public engine::Behaviour {
public:
    enum class When { Hp, HPDrop, Hurt, Attack };
    When when = When::Hp;
    float ConditionValue = 0;  // a part of its life, or a number of times
    std::string ToEvent;       // an EVENT_TYPE
    int EventId = 0;

    void Run();

private:
    bool IsDue();
    bool Act();

    float before = 0;  // as it was when the rule last came true
};

/// Picks a new target every ten seconds.
class AI_EnsureAim : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) { declare.Answer("GetAim", &AI_EnsureAim::GetAim); }
    void GetAim();

    void FirstFrame() override;
};

/// On a model: lets the monster come in walking. Its mind and its body wake up when it is there.
class AI_WalkStraightly : public engine::Behaviour {
public:
    void FirstFrame() override;

private:
    void SetAwake(bool isAwake);
    void SetAiTrue();
};
