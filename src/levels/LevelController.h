// Gives each scene, by its name, what controls it.
#pragma once

#include "engine/Component.h"

class LevelController : public engine::Behaviour {
public:
    void FirstFrame() override;
};
