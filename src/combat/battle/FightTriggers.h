// Places in a level that wait for the player.
#pragma once

#include <set>

#include "engine/Collider.h"
#include "engine/Node.h"
#include "toolkit/UIEvents.h"

/// Begins the fight of its area when the player comes in.
class FightTrigger : public engine::Behaviour {
public:
    void TriggerEnter(engine::Collider& other) override;
};

/// The same for a team: when all who live stand in it together.
class FightTriggerGroup : public engine::Behaviour {
public:
    void FirstFrame() override;
    void TriggerStay(engine::Collider& other) override;

private:
    void Check();

    std::set<const engine::Node*> inside;  // since the last check
};

/// The way into a level for what stands in a scene.
namespace BattleLevelManager {

inline int storedLevelID = 0;  // of the last one

/// Asks the server to let the player in. Always 0: its answer comes later.
int EnterLevel(int levelID);

}  // namespace BattleLevelManager

/// Something to tap in a scene for trials: it begins the training level, or leads to a scene.
class GotoBattle : public engine::Behaviour, public IClickable {
public:
    static void Declare(engine::Declaration& declare);
    std::string scene;

    void OnClick() override;
};

/// The gate to the next map: the player decides when he has seen enough of this one.
class NextPoint : public engine::Behaviour {
public:
    void TriggerEnter(engine::Collider& other) override;
};
