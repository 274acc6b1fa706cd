// Gives each scene, by its name, what controls it.
#pragma once

#include "engine/Component.h"

struct LevelMapStruct;

class LevelController : public engine::Behaviour {
public:
    void FirstFrame() override;
};

/// Any of the map's pieces, again and again; silence without a map.
void PlayMusicOf(const LevelMapStruct* map);
