/*
 * Runs a pooled object through one flight: each frame it checks the end of its life, moves it and
 * lets the subclass strike when a strike is due. Strike finds its targets through InReach, which
 * tests a box around the object.
 */
#include "combat/effects/Projectile.h"

#include "combat/FightPool.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr Vector3 middle{0, 1, 0};  // of a body that stands

}  // namespace

Nodes Projectile::Others() const {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    Nodes others = scene ? scene->GetPartyOtherAll({Party, flight.sparesProps ? PARTY::Party3 : Party}) : Nodes();
    std::erase_if(others, [](const Ref<Node>& one) { return !one->Get<Body_Base>(); });
    return others;
}

Nodes Projectile::InReach() const {
    const bool isHoming = flight.way == Flight::Way::ToAim;
    // A homing flight steers one unit above its aim's position, so that unit is taken off before
    // comparing. It can meet nobody but Aim, which must be set.
    const Vector3 place = node.Position() - (isHoming ? middle : Vector3{}), reach = flight.reach;
    Nodes met = isHoming ? Nodes{Aim} : Others();
    std::erase_if(met, [&](const Ref<Node>& one) {
        const Vector3 way = one->Position() - place;
        return std::abs(way.x) > reach.x || std::abs(way.y) > reach.y || std::abs(way.z) > reach.z;
    });
    return met;
}

void Projectile::End() { FightPool::Instance().ReceiveObj(node); }

void Projectile::FirstFrame() { startedAt = engine::Time().time; }

void Projectile::PerFrame() {
    constexpr float afterTheDead = 2;
    const bool isHoming = flight.way == Flight::Way::ToAim;
    const float age = float(engine::Time().time - startedAt);
    if (age >= flight.life || (isHoming && !Aim)) return End();
    // The minimum keeps later frames from prolonging it: if the aim dies at 1 second of 8, the
    // flight ends at 3.
    if (isHoming && !StaticFuns::IsAlive(Aim)) flight.life = std::min(flight.life, age + afterTheDead);
    if (age >= flight.delay) Move();
    if (IsDue(age)) Strike(strikes++);  // one a frame, however long that is
}

bool Projectile::IsDue(float age) const {
    // A list of times replaces the regular rhythm and must be in rising order. Otherwise first 0.1
    // and every 0.5 give 0.1, 0.6, 1.1; with every at 0 it never strikes.
    if (!times.empty()) return std::size_t(strikes) < times.size() && age >= times[std::size_t(strikes)];
    return flight.every > 0 && age >= flight.first + float(strikes) * flight.every;
}

void Projectile::Move() {
    const float distance = flight.speed * engine::Time().delta;
    switch (flight.way) {
        // Turns to the aim, then falls through to fly ahead. PerFrame has already ended a flight
        // without an aim.
        case Flight::Way::ToAim: node.LookAt(Aim->Position() + middle); [[fallthrough]];
        case Flight::Way::Ahead: return node.SetPosition(node.Position() + node.Forward() * distance);
        case Flight::Way::Down: return node.SetPosition(node.Position() - node.Up() * distance);
        default: return;
    }
}
