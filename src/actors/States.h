// What a character does between skills: it walks to a tapped point, rolls, or comes back to standing. Each sits on the
// body as long as it lasts, and to remove it is to end it.
#pragma once

#include "engine/Node.h"
#include "engine/World.h"

/// What a profession does by timed steps.
enum class Motion { AttackToIdle, RunToIdle, DodgeToIdle, Dodge };

/// The way back to standing.
class State_Base : public engine::Behaviour {
public:
    void FirstFrame() override;

protected:
    explicit State_Base(Motion motion) : motion(motion) {}

private:
    Motion motion;
};

class State_AckToIdle : public State_Base {
public:
    State_AckToIdle() : State_Base(Motion::AttackToIdle) {}
    void Removed() override;
};
class State_RunToIdle : public State_Base {
public:
    State_RunToIdle() : State_Base(Motion::RunToIdle) {}
};
class State_DodgeToIdle : public State_Base {
public:
    State_DodgeToIdle() : State_Base(Motion::DodgeToIdle) {}
};

/// On the way to a point that was tapped in a fight, once no skill holds him back.
class State_ClickFloor : public engine::Behaviour {
public:
    engine::Vector3 TarPos;
    void PerFrame() override;

private:
    bool usesSkill = false;
    engine::Vector3 place;                 // he came this far,
    double gotOnAt = engine::Time().time;  // and at that time
};

/// Rolls towards a point.
class State_DoubleClickFloor : public engine::Behaviour {
public:
    engine::Vector3 TarPos;
    void Dodge();
    void FirstFrame() override;
};

/// Steers the player's character instead of him: through the fights, or only to the next one.
class State_Auto : public engine::Behaviour {
public:
    virtual bool IsFighting() const = 0;
    /// He does something himself, and nobody needs to show him the way.
    static void BreakAutoGo(const engine::Node& player);
};

/// On a character that can take off: when it puts a wing on, until it takes it off.
class State_Fly : public engine::Behaviour {
public:
    void StartFly();
    /// Lands, and takes the wing away.
    void StopFly();

    /// Who stands on the ground may have a State_Fly, too.
    static bool IsFlying(const engine::Node& character);
    bool IsFlying() const { return flying; }
    bool IsDowning() const { return downing; }

private:
    engine::Routine FlyUp();
    engine::Routine FlyDown();

    bool flying = false, downing = false;
};
