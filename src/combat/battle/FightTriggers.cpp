/*
 * Turns contacts and taps into steps of a level: a fight trigger reports to
 * SBattleControl::OnTriggerCube, a gate loads the scene of the current map, and a tap enters a
 * level or a scene. A lone player sets off a trigger by entering it, while a team is compared with
 * the contacts gathered since the last check.
 */
#include "combat/battle/FightTriggers.h"

#include "combat/battle/SBattleControl.h"
#include "core/Level_Change.h"
#include "engine/Declaration.h"
#include "engine/World.h"
#include "net/AClientApis.h"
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
    // all_of is true for an empty list, hence the first test.
    const bool areAllHere = !friends.empty() && std::ranges::all_of(friends, isHere);
    // Emptied at each check, so whoever has left counts no more; TriggerStay has to fill it anew.
    inside.clear();
    if (!areAllHere) return;
    Begin(node);
    engine::Destroy(Ref<Component>(*this));
}

int BattleLevelManager::EnterLevel(int levelID) {
    storedLevelID = levelID;
    AClientApis::EnterLevelRequest(storedLevelID, false);
    return 0;
}

void GotoBattle::Declare(engine::Declaration& declare) { declare.Field("scene", &GotoBattle::scene); }
void GotoBattle::OnClick() {
    constexpr int training = 10002;
    if (scene.empty()) {
        BattleLevelManager::EnterLevel(training);
    } else {
        Level_Change::LevelGo(scene);
    }
}

void NextPoint::TriggerEnter(engine::Collider& other) {
    if (other.node.tag == "Player") SBattleControl::GetInstance().EneterMap();
}
