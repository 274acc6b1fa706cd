// What a dead monster leaves: it waits for the player, then flies to him, and the server gives it to him.
#pragma once

#include "data/Items.h"
#include "engine/Node.h"

/// Lies about for a minute. Whoever comes near gets it.
class MonsterDrop : public engine::Behaviour {
public:
    static void Drop(const AContentBase& item, engine::Vector3 place, std::int64_t dropID);

    std::int64_t dropID = 0;  // of all that fell together

    void PerFrame() override;

private:
    float moveTime = 0;  // seconds
};

/// On its way to the player.
class Monster_DropTrace : public engine::Behaviour {
public:
    std::int64_t DropID = 0;

    void FirstFrame() override;
    void PerFrame() override;

private:
    engine::Vector3 place;
    float phase = 0;
};

/// The flash of what he has got goes along with him.
class Monster_DropPalyerFlash : public engine::Behaviour {
public:
    void PerFrame() override;
};

/// Where players fight over towers one has to walk over it, and gets all that fell together.
class DropLevel3V3 : public engine::Behaviour {
public:
    static void Drop(const AContentBase& item, engine::Vector3 place, std::int64_t dropID);
    /// Somebody has got them.
    static void Remove(std::int64_t dropID);

    std::int64_t DropID = 0;
    void PerFrame() override;
};
