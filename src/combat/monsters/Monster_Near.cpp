/*
 * Lets monsters use skills, lose life, reel and die, and adapts this for the one that stands for a
 * player. One call works out the damage and takes it from the life, another picks the reel; both
 * look at the same death flag, which also keeps dying from running twice. Death first detaches the
 * monster from its party, effects, life bar and collider. Then it either vanishes in an effect or
 * falls, slides and fades, and both ways end with the node switched off and handed back to the
 * scene.
 */
#include "combat/monsters/Monster_Near.h"

#include "actors/Action_Base.h"
#include "actors/HitVisuals.h"
#include "actors/Hits.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/Impact.h"
#include "combat/battle/SBattleControl.h"
#include "combat/effects/EffectPlay.h"
#include "combat/effects/Factory_EffectPool.h"
#include "combat/effects/Factory_Num.h"
#include "combat/monsters/MonsterSkill.h"
#include "combat/monsters/MonsterTags.h"
#include "core/ApiRandom.h"
#include "core/FightView.h"
#include "core/SoundPlayer.h"
#include "data/Maps.h"
#include "data/Monsters.h"
#include "engine/Collider.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/levels.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

namespace {

// Only for monsters whose Id has a row in the table, as callers get a reference and can't test for
// a missing one.
const AMonsterDataClient& RowOf(const Data_Monster& data) {
    return *TemplateMonster::Instance().GetMonsterByID(data.Id);
}

}  // namespace

void StaticFuns::PlayMonsterSound(const std::vector<int>& sounds) {
    const MusicStruct* const sound = TemplateMusic::Instance().GetMusicByID(ApiRandom::AnyOf(sounds));
    // A number without a row in the table stays silent.
    if (sound) SoundPlayer::PlayAudio(sound->MusicFileName, false, SndTag::EFX);
}

void Monster_Near::GoAttack() {
    // The tag lasts through the rest after a skill too, so this also keeps the pause between two
    // attacks.
    if (node.Get<Tag_Skill>()) return;
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    ++data->DoAttackCount;
    // Has to come before NextSkillID is set back below: a special skill chosen for this attack is
    // used once, and the next attack falls back to SkillB with its normal range.
    node.GetOrAdd<MonsterSkill>()->Use(data->NextSkillID);
    const MonsterSkillStruct* const usual = TemplateMonsterSkill::Instance().GetMonsterSkillByID(data->SkillB);
    data->NextSkillID = data->SkillB;
    data->AttackRange = data->AttackRangeNormal;
    data->NextSkillPriority = usual ? usual->iPriority : 0;
}

// ---- hits

bool Monster_Near::HitBloodReduce(int skillID, int skillPara, Node& sender, ACreatureBase& attacker, NetHurtType,
                                  const std::vector<int>&) {
    if (isDead || node.Get<Tag_Buff_wudi>()) return false;
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    bool isCritical = false;
    // Held at 0 or more, or a negative result would add life and lower the hitter's total.
    const int damage = std::max(attacker.HitTarget(data->creatureInstance.get(), isCritical, skillID, {skillPara}), 0);
    if (const Ref<Data_Body> hitter = sender.Get<Data_Body>()) hitter->AttackBloodTotal += float(damage);
    const bool isCounted = data->MonsterType != TYPE_MONSTER::WorldBoss;  // that one's life is kept by the server
    if (isCounted) data->SetHP(data->HP() - float(damage));
    if (damage != 0) Factory_Num::CreateNum(node, std::to_string(damage), isCritical);
    // Compares addresses: only blows by the player's own avatar count on the fight view, not those
    // of others.
    if (&attacker == &AGameClient::myAvatar()) StaticFuns::GetFightUIView().Hits();
    // Before the death check, because dying destroys the life bar.
    ShowLife();
    if (data->HP() <= 0) GoDead();
    StaticFuns::PlayMonsterSound(RowOf(*data).liSufferAttackMusic);
    return true;
}

void Monster_Near::ShowLife() {
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    if (data->MonsterType == TYPE_MONSTER::Boss) StaticFuns::GetFightUIView().SetBossBlood(data->HP(), data->HPMax());
    // The floor of 1 keeps a maximum of 0 from dividing by zero.
    BloodUpdate(data->HP() / std::max(data->HPMax(), 1.f));
}

void Monster_Near::GoHitCallBack(int type, int para) {
    if (!node.IsActive()) return;  // the blow has burst it
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    // A negative para marks a blow that doesn't push back; the skill's effects then go on.
    data->IsAttackBack = para >= 0;
    const Ref<EffectPlay_Monster_Skill> effects = node.Get<EffectPlay_Monster_Skill>();
    if (effects && data->IsPlayBeatingAction && data->IsAttackBack) effects->StopAllSkillEffect();
    if (!isDead) {
        // Other types start no reel, but the flash below still comes, even on a dead monster.
        switch (type) {
            case 0: BeginHit<Hit_Normal>(node); break;
            case 1: BeginHit<Hit_Pull>(node); break;
            case 3: BeginHit<Hit_Swirl>(node); break;
            default: break;
        }
    }
    if (const Ref<Ack_Material> flash = node.Get<Ack_Material>()) flash->GoHitCallBack();
}

engine::Routine Monster_Near::SlideBack() {
    constexpr float whole = 0.3f;
    // Spreads the distance evenly over the time: 0.6 units in 0.3 s make 2 a second, or 0.04 in a
    // frame of 0.02 s.
    const float speed = node.Get<Data_Monster>()->SufferHitDis / whole;
    for (float passed = 0; passed < whole; passed += engine::Time().delta) {
        node.SetPosition(StaticFuns::HitDistance(node, speed * engine::Time().delta));
        co_await engine::NextFrame{};
    }
}

// ---- death

void Monster_Near::GoDead() {
    // Several blows can find the life at 0; only the first call goes on, so the server and the
    // battle hear of one death.
    if (std::exchange(isDead, true)) return;
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    const engine::Vector3 place = node.Position();
    RemoveTags<Hit_Base>(node);
    // Taking this tag off also gives the agent its radius back.
    RemoveTags<Tag_Skill>(node);
    engine::Destroy(Ref<Component>(node.Get<EffectPlay_Monster_Skill>()));
    node.Send("ShowHit");
    if (AClientApis::curLevelID != 0) AClientApis::MonsterDeathRequest(data->Id, place.x, place.y, place.z);
    engine::Destroy(SliderBloodObj);
    engine::Destroy(Ref<Component>(node.Get<engine::BoxCollider>()));
    Data_SceneObjs::Instance()->DestroyParty(node, data->Party, true);
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->MonsterDead(data->Id);
    StaticFuns::PlayMonsterSound(RowOf(*data).liDeathMusic);
    // Boxes always fall. For the rest a draw of 5 or more decides; a lower one tries the effect,
    // and if none can be had the monster falls after all.
    const bool falls = data->MonsterType == TYPE_MONSTER::Box || ApiRandom::Instance().Next(10) >= 5;
    if (!falls && Factory_EffectPool::CreateMonsterDeadEffect(place)) return DelayDestroy();
    node.Get<Ani_Base>()->DeadAnimaPlay();
    StartRoutine(&Monster_Near::GoDeadMovePro);
}

/// Most slide back ever slower and lie there before they fade.
engine::Routine Monster_Near::GoDeadMovePro() {
    constexpr float speed = 3;  // at first
    if (const auto agent = node.Get<engine::NavigationAgent>()) agent->Stop();
    const bool slides = node.Get<Data_Monster>()->IsDeathBack;
    // A length of 0 skips the loop, so those that don't slide begin to fade at once.
    const float whole = slides ? node.Get<Ani_Base>()->AnimationPlay()->Length("death") : 0;
    for (float passed = 0; passed < whole; passed += engine::Time().delta) {
        // Drops evenly from 1 to 0. With a clip of 2 s the speed is 3 at first and 1.5 after one
        // second, which makes about 3 units in all.
        const float part = (whole - passed) / whole;
        node.SetPosition(StaticFuns::HitDistance(node, part * speed * engine::Time().delta));
        co_await engine::NextFrame{};
    }
    const Ref<Ack_Up> fade = node.Add<Ack_Up>();
    fade->ColorReverse = true;
    fade->ChangeSpeed = 1;
    // Leaves the fade its time before the node is switched off.
    co_await engine::Seconds{1};
    DelayDestroy();
}

/// For another one of its kind.
void Monster_Near::DelayDestroy() {
    StaticFuns::DisableScripts(node);
    node.SetActive(false);
    Data_SceneObjs::Instance()->DestroyMonster(node, true);
    engine::Destroy(Ref<Component>(node.Get<engine::NavigationAgent>()));
}

// ---- in the place of a player

void Monster_PvP::FirstFrame() { Every(0, 0.5f, &Monster_PvP::ListenBlood); }

// Asked every half second, so life lost without a blow through this class still leads to death.
void Monster_PvP::ListenBlood() {
    if (node.Get<Data_Monster>()->HP() <= 0) GoDead();
}

void Monster_PvP::GoHitCallBack(int type, int para) {
    const double now = engine::Time().time;
    // After a blow at 10.0 one at 10.4 is dropped whole, life bar included; one at 11.0 counts
    // again.
    if (isDead || now < safeUntil) return;
    safeUntil = now + 1;
    StaticFuns::SetDataHit(node, HitTpye::InterruptAllWihtProtect, "beating2", 2, node.Position());
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->StopMove();
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    BloodUpdate(data->HP() / std::max(data->HPMax(), 1.f));
    Monster_Near::GoHitCallBack(type, para);
}

/// Lies there; the server knows without being told.
void Monster_PvP::GoDead() {
    // Shares the flag with the base class, so the repeated check of its life can call this again
    // without effect.
    if (std::exchange(isDead, true)) return;
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    scene->DestroyParty(node, node.Get<Data_Monster>()->Party, true);
    scene->DestroyMonster(node, true);
    RemoveTags<Hit_Base>(node);
    for (const Ref<Skill_Base>& skill : node.GetAll<Skill_Base>()) skill->DestroyThis();
    node.Get<Ani_Base>()->DeadAnimaPlay();
    BloodUpdate(0);
    StaticFuns::DisableScripts(node);
}
