// Wings that spread and fold, and characters that hover on them.
#pragma once

#include "engine/Node.h"

/// On the bone that holds the wing.
class WingCtrl : public engine::Behaviour {
public:
    /// Folds the wing when it is shown, and spreads it when it isn't. Not while it does either.
    void HideWing(const engine::Ref<engine::Node>& character);

private:
    engine::Routine SpreadWing();
    engine::Routine FoldWing();

    engine::Ref<engine::Node> player, wing;
    bool isBusy = false;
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
