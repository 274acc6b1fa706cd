/*
 * Shows what happens to a tower while its life follows numbers handed in from outside. An ordinary
 * hit works out damage only for display and for the hitter's total; the direct call is the one
 * that sets the life and, at 0, brings the tower down. Before any damage is worked out, a hit is
 * checked against the other towers of the party, since one with a lower Priority number shields
 * this one. Shots go the other way: the bullet carries the loss and the remaining life of whoever
 * it is aimed at.
 */
#include "combat/monsters/Monster_Tower.h"

#include "actors/HitVisuals.h"
#include "actors/Tags.h"
#include "combat/FightPool.h"
#include "combat/effects/Bullets.h"
#include "combat/effects/EffectPlay.h"
#include "combat/effects/Factory_Num.h"
#include "combat/monsters/Monster_Near.h"
#include "core/FightView.h"
#include "data/Monsters.h"
#include "data/Skills.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

bool Monster_Tower::IsHighPriorityTowerAlive() const {
    const Ref<Data_Monster> own = node.Get<Data_Monster>();
    return std::ranges::any_of(Data_SceneObjs::Instance()->GetParty(own->Party), [&](const Ref<Node>& other) {
        const Ref<Data_Monster> data = other->Get<Data_Monster>();
        // Strictly lower, so a tower never shields itself and equals don't shield each other. With
        // priorities 1 and 2, the second stays closed until the first has no life left.
        return data && other->Get<Monster_Tower>() && data->HP() > 0 && data->Priority < own->Priority;
    });
}

/// Not again while it still stands on the screen: one skill can hit a dozen times.
void Monster_Tower::TellOrder() {
    constexpr double shown = 5;
    const double now = engine::Time().realTime;
    // Told at 10 s, it keeps quiet until 15 s, however many hits come between.
    if (now < toldUntil) return;
    toldUntil = now + shown;
    CommonTip("canNotDestroy");
}

bool Monster_Tower::HitBloodReduce(int skillID, int skillPara, Node& sender, ACreatureBase& attacker,
                                   NetHurtType hurtType, const std::vector<int>& attackPara) {
    if (node.Get<Tag_Buff_wudi>()) return false;
    const Ref<EffectPlay_Tower> effects = node.GetOrAdd<EffectPlay_Tower>();
    const bool isSafe = IsHighPriorityTowerAlive();
    effects->EffectPlay(sender.Position(), !isSafe);
    // A shielded tower still answers true, unlike one under the buff above: the effect has been
    // played, but there is no number, flash or sound.
    if (isSafe) {
        if (&attacker == &AGameClient::myAvatar()) TellOrder();
        return true;
    }
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    constexpr int byFire = 5;
    std::vector<int> how{skillPara};
    // Fire replaces the skill's own parameter by two values, the second being the first of
    // attackPara: {30, 7} gives {5, 30}, an empty list {5, 0}.
    if (hurtType == NetHurtType::FIRE) how = {byFire, attackPara.empty() ? 0 : attackPara.front()};
    bool isCritical = false;
    // Not taken from the tower's life, which only HitBloodReduceDirect changes.
    const int damage = std::max(attacker.HitTarget(data->creatureInstance.get(), isCritical, skillID, how), 0);
    if (const Ref<Data_Body> hitter = sender.Get<Data_Body>()) hitter->AttackBloodTotal += float(damage);
    if (damage != 0) Factory_Num::CreateNum(node, std::to_string(damage), isCritical);
    if (const Ref<Ack_Material> flash = node.Get<Ack_Material>()) flash->GoHitCallBack();
    if (const auto* const row = TemplateMonster::Instance().GetMonsterByID(data->Id)) {
        StaticFuns::PlayMonsterSound(row->liSufferAttackMusic);
    }
    return true;
}

void Monster_Tower::HitBloodReduceDirect(float, ACreatureBase& attacker, int curHpOther) {
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    // Replaces the life instead of subtracting, so the loss passed along isn't needed. A value of
    // -20 is stored as 0 and leads to death below.
    data->SetHP(float(std::max(curHpOther, 0)));
    if (&attacker == &AGameClient::myAvatar()) StaticFuns::GetFightUIView().Hits();
    BloodUpdate(data->HP() / std::max(data->HPMax(), 1.f));
    if (data->HP() <= 0) GoDead();
}

void Monster_Tower::UseSkill(int skillID, const Ref<Node>& aim, float bloodReduce, int curHpOther) {
    const MonsterSkillStruct* const skill = TemplateMonsterSkill::Instance().GetMonsterSkillByID(skillID);
    const Ref<Bullet> bullet = skill ? Factory_Bullet::CreateBullet(skill->iBulletID) : nullptr;
    // An unknown skill, or one that yields no bullet, ends here without a sound.
    if (!bullet) return;
    StaticFuns::PlayMonsterSound(skill->liSkillMusic);
    // The bullet gets its aim and both numbers before it is fired, so that they are there from the
    // start of its flight.
    bullet->Aim = aim;
    bullet->BloodReduce = bloodReduce;
    bullet->CurHP = curHpOther;
    const Ref<Node> top = node.Find("AttackPoint");
    bullet->Fire(node, skillID, top ? top->Position() : node.Position());
}

/// Leaves a ruin for three seconds.
void Monster_Tower::GoDead() {
    // Being active serves as the sign of life: the last line switches the node off, and a second
    // call stops here.
    if (!node.IsActive()) return;
    Data_SceneObjs::Instance()->DestroyParty(node, node.Get<Data_Monster>()->Party, false);
    if (const Ref<Node> ruin = Factory_TowerDead.Create()) {
        ruin->SetPosition(node.Position());
        // Set while the ruin is still to be activated, so that it wakes with its time in place. If
        // the pool gives none, the tower just disappears.
        ruin->Add<EffectPlay_Split>()->seconds = 3;
        ruin->SetActive(true);
    }
    engine::Destroy(SliderBloodObj);
    node.SetActive(false);
}
