/*
 * Takes death bursts and drops from FightPool, sets them up and activates them last. A burst
 * carries an EffectPlay_Split that returns it to the pool, while a drop gets no timer here and
 * stays until something else returns it.
 */
#include "combat/effects/Factory_EffectPool.h"

#include "actors/ScreenLevel.h"
#include "combat/FightPool.h"
#include "combat/effects/EffectPlay.h"
#include "core/GameConfig.h"
#include "engine/World.h"
#include "scene/Data_Body.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr Vector3 upright{270, 0, 0};  // these files lie on their backs

}  // namespace

Ref<Node> Factory_EffectPool::CreateMonsterDeadEffect(Vector3 place) {
    if (GameConfig::GetRemote("suishi") != "1") return {};
    const Ref<Node> burst = FightPool::Instance().Take("Prefabs/Monster/monster_204_bang");
    if (!burst) return {};
    // The parts stay on the burst in the pool, so they are attached the first time and found by
    // name later; otherwise each reuse would add another pair.
    if (!burst->At("siwangxueyie(Clone)")) {
        for (const char* const part : {"siwangxueyie", "siwangxueyie_1"}) {
            const Ref<Node> made = engine::Attach(std::string("Prefabs/Effect/jineng/") + part, burst);
            if (!made) continue;
            made->SetEulerAngles(upright);
            StaticFuns::SetParticlesMaxNum(*made);
        }
    }
    burst->SetPosition(place);
    burst->Add<EffectPlay_Split>();
    burst->SetActive(true);
    return burst;
}

Ref<Node> Factory_EffectPool::CreateDrop(const std::string& path, Vector3 place, std::int64_t instanceId) {
    const Ref<Node> drop = FightPool::Instance().Take(path);
    if (!drop) return {};
    drop->SetPosition(place);
    drop->SetEulerAngles(upright);
    StaticFuns::SetParticlesMaxNum(*drop);
    // Set before activation, so the drop is never active without its id.
    drop->Add<Data_Base>()->instanceId = instanceId;
    drop->SetActive(true);
    return drop;
}
