#include "combat/Impact.h"

void Shot::Hurt(engine::Node& target) const {
    const engine::Ref<Data_Body> data = sender ? sender->Get<Data_Body>() : nullptr;
    if (!data) return;
    target.Get<Body_Base>()->HitBloodReduce(skillID, strike, *sender, *data->creatureInstance, NetHurtType::NORMAL,
                                            attackPara);
}

void StaticFuns::TakeHit(engine::Node& target, const Impact& hit) {
    SetDataHit(target, hit.type, hit.beating, hit.distanceBack, hit.from);
    hit.shot.Hurt(target);
    constexpr int endsAttacks = 100;
    if (hit.reaction != Reaction::None) target.Get<Body_Base>()->GoHitCallBack(int(hit.reaction), endsAttacks);
}

void StaticFuns::SetDataHit(engine::Node& target, HitTpye type, const std::string& beatingName, float disBack,
                            engine::Vector3 attackPoint) {
    const engine::Ref<Data_Hit> hit = target.GetOrAdd<Data_Hit>();
    hit->HitType = type;
    hit->BeatingActionName = beatingName;
    hit->DistanceBack = disBack;
    hit->AttackPoint = attackPoint;
}
