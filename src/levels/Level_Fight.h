// What all fights begin with: the player's character, the camera above it, and the battle's screen.
#pragma once

#include <string>

#include "engine/Node.h"

class Level_Fight : public engine::Behaviour {
protected:
    engine::Ref<engine::Node> CreatePlayer(engine::Vector3 place);
    /// From now on his mana comes back, too.
    void ShowFight();

private:
    void MPRise();
    /// What he has found is told over his head.
    void pickedItemCb(const std::string& text);
};
