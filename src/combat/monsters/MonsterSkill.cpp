/*
 * Carries out one skill of a monster from start to end. Begin starts the clip and its effects and
 * tags the monster as busy; the clip then calls SkillAttackPro at each blow by way of
 * Ani_CallBack, and depending on the skill's type that strikes, shoots, calls helpers or leaps.
 * The field blow counts these calls and picks each blow's entry from the skill's lists, so Begin
 * must set it back to 0. Between blows PerFrame may push the monster ahead, stage by stage. The
 * functions near the end only draw marks for trying out reaches.
 */
#include "combat/monsters/MonsterSkill.h"

#include <limits>
#include <set>

#include "actors/Ani_Base.h"
#include "actors/Hits.h"
#include "combat/FightPool.h"
#include "combat/Impact.h"
#include "combat/battle/SBattleControl.h"
#include "combat/effects/Bullets.h"
#include "combat/effects/EffectPlay.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/MonsterTags.h"
#include "combat/monsters/Monster_Near.h"
#include "core/ApiRandom.h"
#include "core/typeParser.h"
#include "engine/Renderer.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

/// An entry that a list lacks is like its last one.
template <class Value>
Value At(const std::vector<Value>& list, int index) {
    // From {0.3, 0.5}, index 4 gives 0.5. An empty list gives a zero or empty value, and has to be
    // caught before 1 is taken from its size.
    return list.empty() ? Value() : list[std::min(std::size_t(index), list.size() - 1)];
}

// The keys of skills that do more than others: one leaps at somebody, the other shoots from two muzzles.
constexpr char jump[] = "Monster_SkillJump", twins[] = "Monster_Skill040";

/// How far it can lunge before it stands before somebody.
float RoomAhead(const Node& monster) {
    constexpr float beside = 60;  // degrees
    // With nobody ahead it stays infinite, so that it sets no limit to the step in Lunge.
    float room = std::numeric_limits<float>::infinity();
    for (const Ref<Node>& other : StaticFuns::Opponents(monster)) {
        const Vector3 way = other->Position() - monster.Position();
        if (Angle(monster.Forward(), way) < beside)
            room = std::min(room, std::max(way.Length() - Monster_Base::apart, 0.f));
    }
    return room;
}

/// Ends with the scene, as the marks do.
class MarkedClips : public engine::Behaviour {
public:
    // Names of model and clip joined together, kept on the pool's node so that all monsters share
    // them.
    std::set<std::string> all;
};

/// Marks on the ground what a blow has reached.
void CreateSector(const Node& monster, const Reach& reach) {
    constexpr float seconds = 10, sight = 0.35f;
    static int made = 0;
    // Goes round through six heights from 0.05 to 0.20.
    const float above = 0.05f + 0.03f * float(made++ % 6);  // two at the same height would flicker
    constexpr engine::Color red{1, 0, 0, sight}, green{0, 1, 0, sight}, yellow{1, 0.92f, 0.016f, sight},
        black{0, 0, 0, sight}, cyan{0, 1, 1, sight}, white{1, 1, 1, sight};
    const std::vector<engine::Color> colors{red, green, yellow, black, cyan, white, red, yellow, cyan, white};
    const engine::Color color = ApiRandom::AnyOf(colors);
    const Ref<Node> sector = engine::CreateNode("Sector");
    sector->SetPosition(monster.ToWorld({reach.right, above, reach.forward}));
    sector->SetRotation(monster.Rotation());
    // Of slices as wide as the shape "slice", side by side.
    constexpr float slice = 15;
    const float half = std::min(reach.angle, 180.f);
    // A half angle of 60 gives 120 / 15 = 8 slices; 50 gives 6.67, so 7 that overlap a little. An
    // angle of 0 still gives one.
    const int count = std::max(int(std::ceil(half * 2 / slice)), 1);
    for (int i = 0; i < count; ++i) {
        const Ref<Node> part = engine::CreateNode("slice", sector);
        // Each slice is turned to the middle of its part. With a half angle of 60 and 8 slices,
        // the first is at 7.5 - 60 = -52.5 degrees and the last at 52.5.
        part->SetEulerAngles(monster.EulerAngles() + Vector3{0, (float(i) + 0.5f) * half * 2 / float(count) - half, 0});
        const Ref<engine::Renderer> area = part->Add<engine::Renderer>();
        area->shape = "slice";
        area->size = {reach.distance * 2, 1, reach.distance * 2};
        area->color = color;
    }
    engine::Destroy(sector, seconds);
}

}  // namespace

void MonsterSkill::Use(int skillID) {
    // Kept, because the clip's later calls bring no number and have to find the row again.
    id = skillID;
    if (const MonsterSkillStruct* const skill = Row()) Begin(*skill);
}

void MonsterSkill::Begin(const MonsterSkillStruct& skill) {
    constexpr float quick = 0.1f;
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    const Ref<Ani_Base> figure = node.Get<Ani_Base>();
    const Ref<engine::ClipPlayer> clips = figure->AnimationPlay();
    // Clips are shared by all monsters of a model, so their blows are marked once a scene.
    if (FightPool::Instance().node.GetOrAdd<MarkedClips>()->all.insert(data->ModelNameOri + skill.iActionName).second) {
        for (int i = 0; i < skill.iAttackCount; ++i) {
            // One event for each blow, at its time in the clip. Marking a clip a second time would
            // make every blow count twice.
            clips->AddEvent(skill.iActionName, At(skill.fAttackDealy, i), "SkillAttackPro");
        }
    }
    // The events arrive at the node that plays the clip, so the receiver must sit there and not
    // beside this script.
    clips->node.GetOrAdd<Ani_CallBack>();

    const float length = clips->Length(skill.iActionName);
    // The random factor keeps a crowd from striking in step: an AttackSpeed of 2 gives a rest
    // between 1.6 and 2.4 seconds.
    const float rest =
        node.Get<Tag_Buff_kuangbao>() ? quick : data->AttackSpeed * ApiRandom::Instance().Range(0.8f, 1.2f);
    // While this tag is there, AI_Base begins no other attack. With a clip of 1.5 seconds and a
    // rest of 2, DesTime is 3.5.
    const Ref<Tag_Skill> tag = node.Add<Tag_Skill>();
    tag->DesTime = length + rest;
    tag->AniTime = length;
    tag->alwaysFaces = skill.iSkillType == SkillType::BULLET;
    RemoveTags<Tag_Patrol>(node);
    RemoveTags<Tag_AttackPatrol>(node);

    clips->Stop();
    clips->CrossFade(skill.iActionName);
    clips->CrossFadeQueued("idle");
    const Ref<EffectPlay_Monster_Skill> effects = node.GetOrAdd<EffectPlay_Monster_Skill>();
    for (const int effect : typeParser::StringToArray(skill.iSkillEffectID, '|')) effects->PlayEffect(effect, true);
    StaticFuns::PlayMonsterSound(skill.liSkillMusic);
    blow = 0;
    lungeTime = 0;
    // For a NORMAL skill iBulletID names a way to lunge, not something to shoot. A step of -1
    // means that there is no lunge.
    lungeStep = skill.iSkillType == SkillType::NORMAL && skill.iBulletID >= 1 ? 0 : -1;
}

void MonsterSkill::PerFrame() {
    const MonsterSkillStruct* const skill = lungeStep >= 0 ? Row() : nullptr;
    // When something else ends the clip, the lunge halts with it.
    if (skill && node.Get<Ani_Base>()->AnimationPlay()->IsPlaying(skill->iActionName)) Lunge(*skill);
}

/// Step by step ahead while it strikes.
void MonsterSkill::Lunge(const MonsterSkillStruct& skill) {
    const BulletNormalStruct* const way = TemplateBulletNormal::Instance().GetBulletNormalStructByID(skill.iBulletID);
    if (!way || lungeStep >= std::ssize(way->lfDuration)) return void(lungeStep = -1);
    const float seconds = way->lfDuration[std::size_t(lungeStep)];
    lungeTime += engine::Time().delta;
    // A stage of 0 seconds is passed over here too, so the division below never meets a zero. The
    // frame in which a stage ends makes no move.
    if (lungeTime >= seconds) {
        lungeTime = 0;
        ++lungeStep;
        return;
    }
    // A distance of 3 in 0.5 seconds at a scale of 1 is a speed of 6, which is 0.12 in a frame of
    // 0.02 seconds.
    const float speed = At(way->lfDistance, lungeStep) / seconds * way->fSpeedScale;
    const float step = std::min(speed * engine::Time().delta, RoomAhead(node));
    // A positive distance steps back, as in Leap, so the minus sign leads ahead.
    node.SetPosition(StaticFuns::HitDistance(node, -step));
}

// ---- blows

void MonsterSkill::SkillAttackPro() {
    const MonsterSkillStruct* const skill = Row();
    const bool onlyMoves = skill && skill->iType != 0;
    // The clip plays on after death, and its events must not hurt anybody then.
    if (!skill || onlyMoves || !StaticFuns::IsAlive(Ref<Node>(node))) return;
    if (skill->sParameter == jump) {
        // Only the first event counts. The second blow comes from the timer that Leap sets, not
        // from the clip.
        if (blow++ == 0) Leap(*skill);
        return;
    }
    switch (skill->iSkillType) {
        case SkillType::NORMAL: Strike(*skill); break;
        case SkillType::CALL:
            // Helpers come once, however many blows the clip has.
            if (blow == 0) Call(*skill);
            break;
        default:
            if (skill->sParameter == twins) {
                Shoot(*skill, "monster_bullet_BornPoint1");
                Shoot(*skill, "monster_bullet_BornPoint2");
            } else {
                Shoot(*skill, "monster_bullet_BornPoint");
            }
    }
    ++blow;
}

/// At anybody, and right before him. Nothing can aim at it until it lands, which it does at the time of its second
/// blow, also when a hit has ended the clip.
void MonsterSkill::Leap(const MonsterSkillStruct& skill) {
    // Takes it out of its party's list; Land puts it back.
    Data_SceneObjs::Instance()->DestroyParty(node, node.Get<Data_Body>()->Party, true);
    if (const Ref<Node> bar = node.Get<Body_Base>()->SliderBloodObj) bar->SetActive(false);
    if (const Ref<Node> victim = ApiRandom::AnyOf(StaticFuns::Opponents(node, false))) {
        // The turn must come first: once it stands on the victim's place there is no direction
        // left, and the step back by "apart" goes by the way it faces.
        StaticFuns::TurnTo(node, victim->Position());
        node.SetPosition(victim->Position());
        node.SetPosition(StaticFuns::HitDistance(node, Monster_Base::apart));
    }
    const Ref<EffectPlay_Monster_Skill> effects = node.Get<EffectPlay_Monster_Skill>();
    for (const int id : typeParser::StringToArray(skill.iSkillEffectID, '|')) {
        // Begin started these effects at the old place, so they have to be brought along.
        if (const Ref<Node> effect = effects->GetEffectObj(id)) effect->SetPosition(node.Position());
    }
    // Times of 0.4 and 1.1 give 0.7 seconds. With a single time in the list both are the same, and
    // the wait is 0.
    After(At(skill.fAttackDealy, 1) - At(skill.fAttackDealy, 0), &MonsterSkill::Land);
}

void MonsterSkill::Land() {
    if (!StaticFuns::IsAlive(Ref<Node>(node))) return;
    if (const Ref<Node> bar = node.Get<Body_Base>()->SliderBloodObj) bar->SetActive(true);
    Data_SceneObjs::Instance()->SaveParty(node, node.Get<Data_Body>()->Party, true);
    // Makes Strike take the second entry of each list, whatever the clip's events have counted
    // meanwhile.
    blow = 1;
    if (const MonsterSkillStruct* const skill = Row()) Strike(*skill);
}

void MonsterSkill::Strike(const MonsterSkillStruct& skill) {
    const Reach reach{At(skill.lfAttackLength, blow), At(skill.lfAttackAngle, blow),
                      At(skill.lfAttackOffsetForward, blow), At(skill.lfAttackOffsetLeft, blow)};
    if (skill.iIsWarn > 0) CreateSector(node, reach);
    // The same reach is used for the mark and for the hit, so the mark shows what is really
    // tested.
    const Nodes met = StaticFuns::GetPlayersInMonsterAttackRange(reach, StaticFuns::HitShape(At(skill.iShape, blow)),
                                                                 StaticFuns::Opponents(node), node);
    const Impact hit{{node, skill.iSkillID},
                     HitTpye(At(skill.liPlayerBackType, blow)),
                     At(skill.lsPlayerBackAction, blow),
                     At(skill.lfPlayerBackDis, blow),
                     node.ToWorld({reach.right, 0, reach.forward})};
    StaticFuns::HitEach(met, [&](Node& victim) {
        // Whoever has Tag_Protect is met but takes no hit.
        if (!victim.Get<Tag_Protect>()) StaticFuns::TakeHit(victim, hit);
    });
}

void MonsterSkill::Shoot(const MonsterSkillStruct& skill, const char* muzzleName) {
    // The id is looked up with a different factory for each type, so the same number can mean
    // different things. When nothing comes back, the blow passes without a shot.
    const Ref<Bullet> bullet = skill.iSkillType == SkillType::BULLET ? Factory_Bullet::CreateBullet(skill.iBulletID)
                               : skill.iSkillType == SkillType::FACE
                                   ? Factory_BulletFace::CreateBulletFace(skill.iBulletID)
                                   : Factory_BulletFall::CreateBullet(skill.iBulletID);
    if (!bullet) return;
    Vector3 place = node.Position();
    if (skill.iSkillType == SkillType::BULLET) {
        const Ref<Node> muzzle = node.Find(muzzleName);
        // A model without this muzzle shoots from 1 up and 1 ahead.
        place = muzzle ? muzzle->Position() : node.ToWorld({0, 1, 1});
        bullet->Aim = node.Get<AI_Base>()->TargetPlayer;
    } else if (const Ref<Node> player = bullet->BornType == 0 ? StaticFuns::GetSelfObject() : nullptr) {
        place = player->Position();
    }
    bullet->Fire(node, skill.iSkillID, place);
}

void MonsterSkill::Call(const MonsterSkillStruct& skill) {
    const BulletCallStruct* const call = TemplateBulletCall::Instance().GetBulletCallStructByID(skill.iBulletID);
    if (!call) return;
    // Stops at the shorter list, so an id without a count is left out. Ids {7, 8} with counts {2,
    // 1} bring two of 7 and one of 8, all at the caller's place.
    for (std::size_t kind = 0; kind < std::min(call->liMonsterID.size(), call->liMonsterCount.size()); ++kind) {
        for (int i = 0; i < call->liMonsterCount[kind]; ++i) {
            SBattleControl::GetInstance().CreateMonster(call->liMonsterID[kind], node.Position());
        }
    }
}

// ---- trials

void StaticFuns::PointTest(Vector3 place) {
    if (const Ref<Node> mark = engine::Attach("Prefabs/Others/Point", {})) mark->SetPosition(place);
}

void StaticFuns::PointTest1(Vector3 place) {
    if (const Ref<Node> mark = engine::Attach("Prefabs/Others/PointBall", {})) mark->SetPosition(place);
}

void StaticFuns::LengthAngelTest(float length, float angle, float forward, float left, const Node& monster) {
    constexpr float narrow = 30, apart = 5, above = 0.05f;
    const Vector3 center = monster.ToWorld({left, 0, forward});
    PointTest(center);
    // An angle of 60 gives 12 rays to each side, the last exactly at 60. Narrow angles get 10, so
    // there are never fewer than 6 and the division by rays - 1 holds.
    const int rays = angle < narrow ? 10 : int(angle / apart);
    for (int i = 0; i < rays; ++i) {
        const float turn = angle * float(i) / float(rays - 1);
        for (const float side : {-turn, turn}) {
            const engine::Quaternion way = monster.Rotation() * engine::Quaternion::Euler({0, side, 0});
            const Vector3 edge = center + way * Vector3{0, 0, length};
            PointTest1({edge.x, monster.Position().y + above, edge.z});
        }
    }
}

void Ani_CallBack::Declare(engine::Declaration& declare) {
    // Must be the same word that Begin writes into the clip's events, or no blow arrives.
    declare.Answer("SkillAttackPro", &Ani_CallBack::SkillAttackPro);
}

void Ani_CallBack::SkillAttackPro() {
    // The clip plays on the model, while the skill may sit on a node above it.
    if (const Ref<MonsterSkill> skill = node.GetAbove<MonsterSkill>()) skill->SkillAttackPro();
}
