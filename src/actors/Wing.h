// Wings that spread and fold. Who hovers on one has a State_Fly (actors/States.h).
#pragma once

#include "engine/ClipPlayer.h"
#include "engine/Node.h"

inline constexpr float wingSpreads = 0.8f, wingFolds = 1.133f;  // seconds

/// On a character: its wing.
class Data_Wing : public engine::Behaviour {
public:
    int Id = 0;
    int Level = 1;  // 2: a high one, with clips of its own
    engine::Ref<engine::ClipPlayer> WingAnim;
};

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
