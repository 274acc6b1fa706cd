/*
 * Lays out what has fallen and asks the server for it when the player comes for it. A MonsterDrop
 * waits on the ground, and when the player is near it is replaced by an orb that takes over its
 * drop number; the orb flies to his chest and sends the request on arrival. A DropLevel3V3 has no
 * flight: it sends the request when he walks over it. Markers and orbs are handed back to
 * FightPool when they are done.
 */
#include "combat/monsters/Drops.h"

#include "combat/FightPool.h"
#include "combat/Queries.h"
#include "combat/effects/EffectPlay.h"
#include "combat/effects/Factory_EffectPool.h"
#include "core/ApiRandom.h"
#include "engine/World.h"
#include "protocol/levels.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr char bag[] = "Prefabs/Drops/Bag";  // of what has no model of its own
constexpr char orb[] = "Prefabs/Effect/monter_jineng/Z_xihun1", flash[] = "Prefabs/Effect/monter_jineng/Z_xihun2";

Ref<Node> Flash(Vector3 place) {
    const Ref<Node> burst = Factory_EffectPool::CreateDrop(flash, place);
    if (burst) burst->Add<EffectPlay_Split>()->seconds = 3;
    return burst;
}

Ref<Node> Lay(const AContentBase& item, Vector3 place, std::int64_t dropID) {
    const std::string& model = item.m_sDropModelName;
    return Factory_EffectPool::CreateDrop(model.empty() ? bag : model, place, dropID);
}

/// Where things fly to: his chest.
Vector3 Heart(const Node& player) {
    // Without such a node in the model, a point 1 above his position has to do.
    const Ref<Node> chest = player.Find("bati");
    return chest ? chest->Position() : player.Position() + Vector3{0, 1, 0};
}

}  // namespace

void MonsterDrop::Drop(const AContentBase& item, Vector3 place, std::int64_t dropID) {
    if (const Ref<Node> marker = Lay(item, place, dropID)) marker->Add<MonsterDrop>()->dropID = dropID;
}

void MonsterDrop::PerFrame() {
    constexpr float rest = 0.5f, whole = 60, near = 5;
    moveTime += engine::Time().delta;
    // Nothing can be picked up in the first half second, so that one sees it lie.
    if (moveTime < rest) return;
    const Ref<Node> player = StaticFuns::GetSelfObject();
    const bool isNear = player && Distance(player->Position(), node.Position()) < near;
    if (moveTime < whole && !isNear) return;
    // After a minute it goes without orb or request, even if the player is near at that moment.
    if (moveTime < whole) {
        Flash(node.Position());
        const Ref<Node> soul = Factory_EffectPool::CreateDrop(orb, node.Position());
        if (soul) soul->Add<Monster_DropTrace>()->DropID = dropID;
    }
    FightPool::Instance().ReceiveObj(node);
}

void Monster_DropTrace::FirstFrame() {
    // The way is kept apart from the bobbing. Were it read back from the node, each frame's swing
    // would be added to the next.
    place = node.Position();
    // A random start keeps orbs that set out together from bobbing in step.
    phase = ApiRandom::Instance().Range(0, 1);
}

/// The nearer it is, the larger is its share of the way that is left.
void Monster_DropTrace::PerFrame() {
    constexpr float pull = 3 * 2.6f, height = 0.1f, beats = 5, near = 0.8f;
    const Ref<Node> player = StaticFuns::GetSelfObject();
    // Without a player the orb stays where it is and goes on when there is one.
    if (!player) return;
    const Vector3 aim = Heart(*player);
    const float distance = std::max(Distance(place, aim), 0.1f);
    if (distance < near) {
        AClientApis::PickPropRequest(DropID, false);
        if (const Ref<Node> burst = Flash(aim)) burst->Add<Monster_DropPalyerFlash>();
        return FightPool::Instance().ReceiveObj(node);
    }
    // The share grows just as the distance shrinks, so the speed stays at 7.8 a second. In a frame
    // of 0.02 s, 3.9 away gives a share of 0.04 and 1.95 away gives 0.08: both are 0.156.
    place = Lerp(place, aim, pull / distance * engine::Time().delta);
    node.SetPosition(place + Vector3{0, std::sin((float(engine::Time().time) + phase) * beats) * height, 0});
}

void Monster_DropPalyerFlash::PerFrame() {
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) node.SetPosition(Heart(*player));
}

void DropLevel3V3::Drop(const AContentBase& item, Vector3 place, std::int64_t dropID) {
    if (const Ref<Node> marker = Lay(item, place, dropID)) marker->Add<DropLevel3V3>()->DropID = dropID;
}

void DropLevel3V3::Remove(std::int64_t dropID) {
    for (const Ref<DropLevel3V3>& drop : engine::TheWorld().Scene().GetAllBelow<DropLevel3V3>()) {
        // No stop at the first match: several markers may bear the same number.
        if (drop->DropID == dropID) FightPool::Instance().ReceiveObj(drop->node);
    }
}

void DropLevel3V3::PerFrame() {
    constexpr float near = 0.9f;  // squared
    const Ref<Node> player = StaticFuns::GetSelfObject();
    if (!StaticFuns::IsAlive(player)) return;
    const Vector3 way = player->Position() - node.Position();
    // Height is left out, and 0.9 squared means about 0.95 on the ground.
    if (way.x * way.x + way.z * way.z >= near) return;
    AClientApis::PickPropRequest(DropID, false);
    FightPool::Instance().ReceiveObj(node);
}
