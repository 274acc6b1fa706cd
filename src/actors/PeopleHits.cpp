// What a hit does to a player's character: its damage, and how the body reels and slides.
#include <span>

#include "actors/HitVisuals.h"
#include "actors/Hits.h"
#include "actors/People.h"
#include "actors/PvPReal.h"
#include "actors/Skill_Base.h"
#include "core/ApiRandom.h"
#include "core/FightView.h"
#include "core/SoundPlayer.h"
#include "data/Maps.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "scene/Floor.h"

using engine::Ref;
using engine::Vector3;

namespace {

/// How a body takes each type of hit. What gives way: nothing, a run (to skills not at all), a run and the normal
/// attack, or anything.
enum class GivesWay { Nothing, Run, RunAndAttack, Everything };
struct HitRule {
    GivesWay what;
    bool isBeaten;                          // else it only may be protected
    float protectedBefore, protectedAfter;  // seconds; the first also when it doesn't give way
};
// The value of HitType picks the row, so the order here must follow that enum. The ten rows serve
// values 0 to 9, and GoBeaten ignores others. Value 3, for instance, protects for 3.5 seconds at
// once, and makes the body reel only out of a run or a normal attack.
constexpr HitRule hitRules[] = {
    {GivesWay::RunAndAttack, true, 0, 0},  // InterruptRunNormalAttackWithoutProtect
    {GivesWay::Run, true, 0, 0},           // InterruptRunWihtoutProtect
    {GivesWay::Everything, true, 0, 0},    // InterruptAllWithoutProtect
    {GivesWay::RunAndAttack, true, 3.5f, 0},
    {GivesWay::Run, true, 3.5f, 0},
    {GivesWay::Everything, true, 3.5f, 0},
    {GivesWay::Nothing, false, 0, 0},
    {GivesWay::Nothing, false, 1, 0},
    {GivesWay::RunAndAttack, true, 0, 3.5f},
    {GivesWay::Run, true, 0, 3.5f},
};

/// How fast a hit pushes the body back, up to each moment of its clip.
struct Push {
    // A speed holds from the previous row's moment up to its own, so the moments must rise within
    // a table.
    float until, speed;
};
// Played to the end with nothing in the way, this slides the body about 0.17 s * 4 + 0.23 s * 5 =
// 1.8 units; beating1 makes it about 4.
constexpr Push beating[] = {{0.059373f, 0}, {0.225031f, 4}, {0.501372f, 0}, {0.733f, 5}};
constexpr Push beating1[] = {{0.06501f, 0}, {0.140855f, 11}, {0.420398f, 9}, {0.578589f, 4}, {2.167f, 0}};

// Any other clip gives an empty span: HitProMove then stops and turns the body but doesn't push
// it.
std::span<const Push> PushOf(const std::string& clip) {
    if (clip == "beating") return beating;
    if (clip == "beating1") return beating1;
    return {};
}

bool IsMine(const Data_People& data) { return data.avatarInstance().get() == &AGameClient::myAvatar(); }

}  // namespace

void People_Base::GoHitCallBack(int va, int) {
    if (node.Get<Tag_Protect>()) return;
    switch (va) {
        case 0: return GoBeaten();
        case 1: return BeginHit<Hit_Pull>(node);
        case 3: return BeginHit<Hit_Swirl>(node);
        default: return;
    }
}

void People_Base::GoBeaten() {
    node.Send("ShowHit");
    const Ref<Data_People> data = node.Get<Data_People>();
    const Ref<Data_Hit> hit = node.Get<Data_Hit>();
    if (!data || data->HP() <= 0) return;
    if (!hit) return engine::log::Error("{} was hit without being told how", node.name);
    // The cast turns a negative value into a huge one, so this one comparison keeps out both ends.
    if (std::size_t(hit->HitType) >= std::size(hitRules)) return;
    const HitRule& rule = hitRules[std::size_t(hit->HitType)];
    if (rule.isBeaten) PlayBeatingSound(hit->BeatingActionName);
    if (rule.protectedBefore > 0) DoProtect(rule.protectedBefore);
    if (!rule.isBeaten) return;

    // One who dodges or uses a skill isn't stopped by every hit.
    const Ref<Skill_Base> skill = node.Get<Skill_Base>();
    if (rule.what != GivesWay::Everything) {
        if (node.Get<Tag_Dodge>()) return;
        // During a normal attack, RunAndAttack goes on to the reel while Run returns here; during
        // any other skill both return.
        if (skill && (rule.what == GivesWay::Run || !skill->IsNormalAttack())) return;
    }
    EndStates();
    const Ref<engine::ClipPlayer> clips = node.Get<Ani_Base>()->AnimationPlay();
    RemoveTags<Tag_Hit>(node);
    // Lasts as long as the clip. PvPReal_Move::PerFrame doesn't steer while this tag is there, so
    // the push has the body to itself.
    AddTag<Tag_Hit>(node, clips->Length(hit->BeatingActionName));
    clips->Stop();
    clips->CrossFade(hit->BeatingActionName);
    clips->CrossFadeQueued(node.Get<Ani_Base>()->IdleAniName);
    // Ends the slide of an earlier hit, or two of them would push the body at once.
    StopRoutines();
    StartRoutine(&People_Base::HitProMove);
    // Counted from the start of the reel, not its end: the routine just started plays on under the
    // protection.
    if (rule.protectedAfter > 0) DoProtect(rule.protectedAfter);
}

engine::Routine People_Base::HitProMove() {
    const Ref<Data_Hit> hit = node.Get<Data_Hit>();
    const float whole = node.Get<Ani_Base>()->AnimationPlay()->Length(hit->BeatingActionName);
    const Vector3 from = hit->AttackPoint;
    StopMove();
    StaticFuns::TurnTo(node, from);
    Vector3 away = (node.Position() - from).Normalized();
    // Keeps the push level; the height comes from the floor after each step.
    away.y = 0;
    float passed = 0;
    for (const Push& push : PushOf(hit->BeatingActionName)) {
        while (passed < push.until) {
            // The clip's length has the last word: a shorter clip cuts off what remains of the
            // table.
            if (passed >= whole) co_return;
            const float seconds = engine::Time().delta;
            passed += seconds;
            // Without floor beneath him he isn't moved, but the time still runs on, so the slide
            // ends when it would have anyway.
            if (StaticFuns::GetFloorPoint(node.Position())) {
                node.Get<engine::CharacterController>()->Dash(away * push.speed * seconds);
                if (const auto floor = StaticFuns::GetFloorPoint(node.Position())) node.SetPosition(*floor);
            }
            co_await engine::NextFrame{};
        }
    }
}

// Clips whose names don't begin with "beating" stay silent. The caller must know that there is a
// Data_People, as GoBeaten does.
void People_Base::PlayBeatingSound(const std::string& clip) const {
    const PlayerMusicStruct* const music = node.Get<Data_People>()->Music();
    if (!music || !clip.starts_with("beating")) return;
    const int picked = ApiRandom::AnyOf(clip == "beating1" ? music->BeatingDown : music->Beating);
    const MusicStruct* const sound = TemplateMusic::Instance().GetMusicByID(picked);
    if (sound) SoundPlayer::PlayAudio(sound->MusicFileName, false, SndTag::EFX);
}

// Tells whether the hit counted: a protected body, or one without an avatar, gives false and loses
// nothing. In a fight in real time the damage is reckoned and reported here, but HP is left alone,
// as the server counts the lives.
bool People_Base::HitBloodReduce(int skillID, int skillPara, engine::Node& sender, ACreatureBase& attacker,
                                 NetHurtType hurtType, const std::vector<int>& attackPara) {
    const Ref<Data_People> data = node.Get<Data_People>();
    if (node.Get<Tag_Protect>() || !data || !data->avatarInstance()) return false;
    bool bCrit = false;
    // A result below zero counts as no damage, so a hit can't add life.
    const int damage = std::max(attacker.HitTarget(data->avatarInstance().get(), bCrit, skillID, {skillPara}), 0);
    if (const Ref<Data_Body> attackerData = sender.Get<Data_Body>()) attackerData->AttackBloodTotal += float(damage);
    if (PvPReal::Instance()) {
        StaticFuns::NetSkillDamage(sender, node, hurtType, attackPara);
        // What the player himself takes is shown when the server has told it.
        if (!IsMine(*data)) node.Send("ShowDamage", Damage{damage, bCrit});
        return true;
    }
    node.Send("ShowDamage", Damage{damage, bCrit});
    // Life is lowered first, so that both the bar and the test for death see the new value.
    data->SetHP(data->HP() - float(damage));
    RefreshBloodShow();
    if (data->HP() <= 0) GoDead();
    return true;
}

void People_Base::HitBloodReduceDirect(float bloodReduce, ACreatureBase&, int) {
    node.Send("ShowDamage", Damage{int(bloodReduce), false});
}

void People_Base::RefreshBloodShow() {
    const Ref<Data_People> data = node.Get<Data_People>();
    // The divisor is at least 1, so a maximum of 0 doesn't divide by zero. 50 left of 200 gives
    // 0.25.
    const float left = data->HP() / std::max(data->HPMax(), 1.f);
    BloodUpdate(left);
    if (IsMine(*data)) StaticFuns::GetFightUIView().SetPlayerBlood(left);
}
