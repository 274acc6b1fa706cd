#include "combat/battle/FightTriggers.h"

#include "combat/battle/SBattleControl.h"
#include "core/Level_Change.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

namespace {

void Begin(const Node& trigger) {
    SBattleControl::GetInstance().OnTriggerCube();
    trigger.Parent()->SetActive(false);
}

}  // namespace

void FightTrigger::TriggerEnter(engine::Collider& other) {
    if (other.node.tag == "Player") Begin(node);
}

void FightTriggerGroup::FirstFrame() { Every(0.1f, 0.1f, &FightTriggerGroup::Check); }

void FightTriggerGroup::TriggerStay(engine::Collider& other) { inside.insert(&other.node); }

void FightTriggerGroup::Check() {
    const auto friends = Data_SceneObjs::Instance()->GetParty(PARTY::Friend);
    const auto isHere = [&](const Ref<Node>& one) { return inside.contains(one.Get()); };
    const bool areAllHere = !friends.empty() && std::ranges::all_of(friends, isHere);
    inside.clear();
    if (!areAllHere) return;
    Begin(node);
    engine::Destroy(Ref<Component>(*this));
}

void NextPoint::TriggerEnter(engine::Collider& other) {
    const LevelMapStruct* const map = other.node.tag == "Player" ? SBattleControl::GetInstance().Map() : nullptr;
    if (map) Level_Change::LevelGo(map->MapName);
}
