// Plays a level for the player: from area to area, and through their fights. It steers by taps, so that he strikes by
// himself at whoever is in his way.
#pragma once

#include <map>
#include <optional>

#include "actors/States.h"

/// What both do while they are there: the stick rests.
class AutoWalk : public State_Auto {
public:
    /// He is steered as before.
    void LetGo();

    void FirstFrame() override;
    void Removed() override { LetGo(); }

protected:
    virtual void SetAimPos() = 0;
    /// As far as what he does allows it.
    void GoTo(engine::Vector3 point);

private:
    std::optional<bool> curControlStyle;  // how that was, while the stick rests
};

class AutoBattle : public AutoWalk {
public:
    bool IsFighting() const override { return true; }
    /// Some normal attacks become a skill. True when one has begun.
    bool UseSkill(const engine::Ref<engine::Node>& aim);

    void FirstFrame() override;

private:
    void SetAimPos() override;
    void WaitAt(engine::Vector3 place);
    void Rest();

    engine::Ref<engine::Node> aimMonster;
    std::map<int, double> coldUntil;  // by skill, in game time
};

/// Only to the next area, until its fight begins or the player does something else.
class AutoGo : public AutoWalk {
public:
    bool IsFighting() const override { return false; }
    void FirstFrame() override;

private:
    void SetAimPos() override;
};
