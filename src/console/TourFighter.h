// Fights in a tour, with the keys that a person would press.
#pragma once

#include "engine/Node.h"
#include "scene/Data_Body.h"

class TourFighter {
public:
    bool HasFallen() const;
    /// Holds the keys that lead the player's character there, unless he has fallen. True when he has arrived.
    bool SteerTo(engine::Vector3 place, float nearEnough = 1);

    /// Takes on whom he finds there.
    void Choose(engine::Vector3 place);
    /// Comes near enough, and strikes. True when the opponent has fallen, or there is none.
    bool Strike();
    /// Strikes whoever is nearest, with all skills, and goes on to where the next ones are. True when it is another
    /// one's turn.
    bool FightOn();
    void Rest();

    double bossSeconds = 0;  // for how long bosses have stood against him, in all fights

private:
    void UseSkills();
    void Tap(const char* key, bool isWanted);

    engine::Ref<Data_Body> opponent;
};
