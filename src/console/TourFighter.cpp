#include "console/TourFighter.h"

#include <cmath>

#include "combat/Queries.h"
#include "engine/Input.h"
#include "engine/World.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float reach = 3.5f;  // of a blow

Ref<Node> Player() { return engine::FirstTagged("Player"); }

}  // namespace

bool TourFighter::SteerTo(Vector3 place) {
    constexpr float nearEnough = 1;
    const Ref<Node> player = Player();
    const Ref<Data_Body> body = player ? player->Get<Data_Body>() : nullptr;
    if (!body) return false;
    const bool hasFallen = body->HPMax() > 0 && body->HP() <= 0;
    const Vector3 way = hasFallen ? Vector3{} : place - player->Position();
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
    const bool isInReach = !isOver && Distance(player->Position(), opponent->node.Position()) < reach;
    if (player) SteerTo(isOver || isInReach ? player->Position() : opponent->node.Position());
    Tap("Space", isInReach);
    return isOver;
}

bool TourFighter::FightOn() {
    const Ref<Node> player = Player();
    const Nodes others = player ? StaticFuns::Opponents(*player, false) : Nodes{};
    const Ref<Data_Body> next = others.empty() ? nullptr : others.front()->Get<Data_Body>();
    const bool isAnother = std::exchange(opponent, next) != next;
    Strike();
    Tap("G", !opponent);
    return isAnother;
}

void TourFighter::Rest() {
    for (const char* key : {"W", "A", "S", "D", "G", "Space"}) engine::TheInput().ReleaseKey(key);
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
