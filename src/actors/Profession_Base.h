// How a player's character shows its weapons, and the arrow that points to where it should go.
#pragma once

#include "actors/Ani_Base.h"
#include "engine/Component.h"
#include "engine/Math.h"

class Profession_Base : public engine::Behaviour {
public:
    Occupation occupation = Occupation::Soldier;

    // A wizard's staff never leaves his hand.

    void CityWeaponShow() { ShowWeapons(On::Back); }
    void DuplicateShow() { ShowWeapons(On::Hands); }
    /// Some of a gunner's skills need the second pair.
    void ShowGunInHandOnly() { ShowWeapons(On::HandsSub); }

    void ShowDirection(engine::Vector3 to);
    void HideDirection();

private:
    enum class On { Back, Hands, HandsSub };
    void ShowWeapons(On where);

    engine::Ref<engine::Node> Arrows;
};

/// The arrow: it turns to a point at the player's height.
class ShowDirection : public engine::Behaviour {
public:
    engine::Vector3 aim;
    void PerFrame() override;
};
