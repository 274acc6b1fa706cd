// The boot object: starts the game, stays for good, and gives every scene the root of its screens.
#pragma once

#include "engine/Component.h"

class Game : public engine::Behaviour {
public:
    void FirstFrame() override;
    void SceneLoaded() override;
};
