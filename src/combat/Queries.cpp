#include "combat/Queries.h"

#include "scene/Data_SceneObjs.h"
#include "scene/Floor.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

Vector3 PointOf(const Reach& reach, const Node& attacker) { return attacker.ToWorld({reach.right, 0, reach.forward}); }

enum class Place { Outside, Ahead, Near };

Place PlaceIn(const Reach& reach, const Node& attacker, const Node& other) {
    const Vector3 way = other.Position() - PointOf(reach, attacker);
    if (way.Length() < reach.absAttackDis) return Place::Near;
    // All around includes who stands exactly behind the point, as one does whom a gunner aims at.
    const bool isAhead = reach.angle >= 180 || Angle(way, attacker.Forward()) < reach.angle;
    return isAhead && way.Length() < reach.distance + 1 ? Place::Ahead : Place::Outside;
}

}  // namespace

bool StaticFuns::IsAlive(const Ref<Node>& body) {
    const Ref<Data_Body> data = body ? body->Get<Data_Body>() : nullptr;
    return data && data->HP() > 0;
}

Nodes StaticFuns::Opponents(const Node& body, bool isWithProps) {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    const PARTY own = body.Get<Data_Body>()->Party;
    Nodes others = scene ? scene->GetPartyOtherAll({own, isWithProps ? own : PARTY::Party3}) : Nodes();
    std::erase_if(others, [](const Ref<Node>& other) { return !IsAlive(other) || !other->Get<Body_Base>(); });
    return others;
}

Nodes StaticFuns::GetMonstersInRangeSkill(const Reach& reach, const Nodes& monsters, const Node& player) {
    Nodes met = monsters;
    std::erase_if(
        met, [&](const Ref<Node>& one) { return !IsAlive(one) || PlaceIn(reach, player, *one) == Place::Outside; });
    return met;
}

Nodes StaticFuns::GetMonstersInRangeBeforeAttack(Ref<Node>& aimMonster, const Reach& reach, const Nodes& monsters,
                                                 const Node& player, std::int64_t monsterID) {
    const auto isMeant = [&](const Ref<Node>& one) {
        return monsterID != -1 && IsAlive(one) && one->Get<Data_Body>()->instanceId == monsterID;
    };
    const Nodes met = GetMonstersInRangeSkill(reach, monsters, player);
    if (std::ranges::any_of(monsters, isMeant)) {
        const auto found = std::ranges::find_if(met, isMeant);
        if (found != met.end()) aimMonster = *found;
        return met;
    }
    for (const Ref<Node>& one : met) {
        // What only breaks is no aim while somebody better may come.
        const bool isProp = one->Get<Data_Body>()->Party == PARTY::Party3;
        if (isProp && one != monsters.back()) continue;
        aimMonster = one;
        if (PlaceIn(reach, player, *one) == Place::Near) break;
    }
    return met;
}

Nodes StaticFuns::GetPlayersInMonsterAttackRange(const Reach& reach, HitShape shape, const Nodes& others,
                                                 const Node& monster) {
    const Vector3 point = PointOf(reach, monster);
    Nodes met = others;
    std::erase_if(met, [&](const Ref<Node>& one) {
        if (!IsAlive(one) || (shape != HitShape::Sector && shape != HitShape::Box)) return true;
        const Vector3 way = one->Position() - point;
        if (shape == HitShape::Box) return std::abs(way.x) >= reach.distance / 2 || std::abs(way.z) >= reach.angle;
        return way.Length() >= reach.distance || Angle(way, monster.Forward()) > reach.angle;
    });
    return met;
}

void StaticFuns::PlayerPosFix(Node& player, Vector3 safePos) {
    const Vector3 place = player.Position();
    const auto floor = GetFloorPoint(place);
    player.SetPosition(floor ? Vector3{place.x, floor->y, place.z} : safePos);
}
