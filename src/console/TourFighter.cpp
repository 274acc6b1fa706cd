#include "console/TourFighter.h"

#include <algorithm>
#include <cmath>

#include "combat/Queries.h"
#include "data/Monsters.h"
#include "engine/Input.h"
#include "engine/World.h"
#include "scene/Data_Monster.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float reach = 3.5f;  // of a blow
constexpr const char* skills[] = {"1", "2", "3", "4"};

Ref<Node> Player() { return StaticFuns::GetSelfObject(); }

bool IsBoss(const Ref<Node>& other) {
    const Ref<Data_Monster> data = other->Get<Data_Monster>();
    return data && data->MonsterType == TYPE_MONSTER::Boss;
}

}  // namespace

bool TourFighter::HasFallen() const {
    const Ref<Node> player = Player();
    const Ref<Data_Body> body = player ? player->Get<Data_Body>() : nullptr;
    return body && body->HPMax() > 0 && body->HP() <= 0;
}

bool TourFighter::SteerTo(Vector3 place, float nearEnough) {
    const Ref<Node> player = Player();
    if (!player || !player->Get<Data_Body>()) return false;
    const Vector3 way = HasFallen() ? Vector3{} : place - player->Position();
    bool isThere = true;
    for (const auto& [key, left] : {std::pair("D", way.x), {"A", -way.x}, {"W", way.z}, {"S", -way.z}}) {
        if (left > nearEnough) {
            engine::TheInput().PressKey(key);
            isThere = false;
        } else {
            engine::TheInput().ReleaseKey(key);
        }
    }
    return isThere;
}

void TourFighter::Choose(Vector3 place) {
    opponent = nullptr;
    const Ref<Node> player = Player();
    float nearest = reach;
    for (const Ref<Node>& other : player ? StaticFuns::Opponents(*player) : Nodes{}) {
        const float distance = Distance(other->Position(), place);
        if (distance >= nearest) continue;
        nearest = distance;
        opponent = other->Get<Data_Body>();
    }
}

bool TourFighter::Strike() {
    const Ref<Node> player = Player();
    const bool isOver = !player || !opponent || !opponent->node.IsActive() || opponent->HP() <= 0;
    const Vector3 way = isOver ? Vector3{} : opponent->node.Position() - player->Position();
    const bool isInReach = !isOver && way.Length() < reach;
    const bool isAhead = isInReach && Dot(player->Forward(), way.Normalized()) > 0.5f;
    // In reach, a step towards him is for turning.
    if (player) SteerTo(player->Position() + (isAhead ? Vector3{} : way), isInReach ? 0.1f : 1);
    Tap("Space", isInReach);
    return isOver;
}

bool TourFighter::FightOn() {
    const Ref<Node> player = Player();
    const Nodes others = player ? StaticFuns::Opponents(*player, false) : Nodes{};
    const auto nearest = std::ranges::min_element(
        others, {}, [&](const Ref<Node>& other) { return Distance(player->Position(), other->Position()); });
    const Ref<Data_Body> next = nearest == others.end() ? nullptr : (*nearest)->Get<Data_Body>();
    if (std::ranges::any_of(others, IsBoss)) bossSeconds += engine::Time().delta;
    const bool isAnother = std::exchange(opponent, next) != next;
    Strike();
    UseSkills();
    Tap("G", !opponent);
    return isAnother;
}

/// One after the other; and a potion in need.
void TourFighter::UseSkills() {
    constexpr double pause = 1.2;
    constexpr float need = 0.2f;
    const Ref<Node> player = Player();
    const Ref<Data_Body> body = player ? player->Get<Data_Body>() : nullptr;
    const bool isInReach = body && opponent && Distance(player->Position(), opponent->node.Position()) < reach;
    const auto turn = std::size_t(engine::Time().realTime / pause) % std::size(skills);
    for (std::size_t i = 0; i < std::size(skills); ++i) Tap(skills[i], isInReach && i == turn);
    Tap("5", body && float(body->HP()) < need * float(body->HPMax()));
}

void TourFighter::Rest() {
    for (const char* key : {"W", "A", "S", "D", "G", "Space", "5"}) engine::TheInput().ReleaseKey(key);
    for (const char* key : skills) engine::TheInput().ReleaseKey(key);
}

/// Again and again, as long as it is wanted.
void TourFighter::Tap(const char* key, bool isWanted) {
    constexpr double held = 0.3, pause = 0.05;
    if (isWanted && std::fmod(engine::Time().realTime, held + pause) < held) {
        engine::TheInput().PressKey(key);
    } else {
        engine::TheInput().ReleaseKey(key);
    }
}
