// The scene in which the player signs in. Meanwhile the tables of the game are brought up to date.
#pragma once

#include "engine/Component.h"

class LevelLogin : public engine::Behaviour {
public:
    /// The tables are there. They stay, also when newer ones can't be had.
    static inline bool GameInited = false;

    void FirstFrame() override;

private:
    void PlayBGMusic();
    engine::Routine CoLoadTable();
    /// Throws when they can't be had.
    engine::Routine LoadTableAB();
    void OnRetry();
};
