// How the professions move in fights: they roll, slide back to standing, and whoever steers by taps strikes at an enemy
// in his way.
#pragma once

#include <span>

#include "actors/Action_Base.h"

struct MoveStep {
    float seconds;
    float speed = 0;  // units a second ahead
};

/// What differs by profession.
struct FightMoves {
    int normalAttack;
    std::span<const MoveStep> steps[4];        // by Motion
    std::span<const char* const> afterAttack;  // clips of the way back to standing, by the last strike
};
extern const FightMoves soldierMoves, gunnerMoves, wizardMoves;

class Action_Fight : public Action_Base {
public:
    void Begin(Motion motion, const engine::Ref<Component>& state) override;

protected:
    explicit Action_Fight(const FightMoves& moves);

private:
    void Moving() override;
    void MovingEnd() override {}
    /// The stick does it.
    bool TurnsByItself() override { return !DP()->Joystick; }

    bool AttackNearby();
    void ShowClip(Motion motion);
    engine::Routine Go(Motion motion);

    const FightMoves& moves;
    engine::Ref<Component> current;  // the state of the last motion
};

class Action_Soldier : public Action_Fight {
public:
    Action_Soldier() : Action_Fight(soldierMoves) {}
};
class Action_Gunner : public Action_Fight {
public:
    Action_Gunner() : Action_Fight(gunnerMoves) {}
};
class Action_Wizard : public Action_Fight {
public:
    Action_Wizard() : Action_Fight(wizardMoves) {}
};
