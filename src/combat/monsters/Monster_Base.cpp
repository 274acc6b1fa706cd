/*
 * Turns the decisions of a monster's mind into destinations, clips and timed tags. Chasing,
 * patrolling and sidestepping share one helper that sends the agent off, and each then starts the
 * clip that fits. A hit halts the agent and clears both patrol tags before it puts on its own. The
 * breakable obstacle at the end does none of this: its hit callback plays the death and takes it
 * out of the scene.
 */
#include "combat/monsters/Monster_Base.h"

#include "actors/Ani_Base.h"
#include "actors/HitVisuals.h"
#include "actors/NamePlate.h"
#include "combat/monsters/MonsterTags.h"
#include "core/ApiRandom.h"
#include "core/SoundPlayer.h"
#include "data/Monsters.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"

using engine::NavigationAgent;
using engine::Node;
using engine::Ref;
using engine::Vector3;

void Monster_Base::FirstFrame() {
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    // Zero or less leaves the walk clip at the speed it has.
    if (data->WalkActionSpeed > 0) node.Get<Ani_Base>()->AnimationPlay()->SetSpeed("walk", data->WalkActionSpeed);
    node.Add<Ack_Up>();
    node.Add<Tag_Birthday>();
}

void Monster_Base::WalkTo(Vector3 point) {
    const Ref<NavigationAgent> agent = node.Get<NavigationAgent>();
    // Chasing, hits and skills stop the agent, so it has to be released before a new destination
    // can move it.
    agent->Resume();
    agent->SetDestination(point);
}

void Monster_Base::GoIdle() { node.Get<Ani_Base>()->IdleAnimaPlay(); }

void Monster_Base::GoChase(const Node& target) {
    if (node.Get<Tag_Skill>()) return;
    const Vector3 way = target.Position() - node.Position();
    // A range of 3 gives 1.5 and a range of 1 gives 1. From 5 units away with 1.5, it heads for a
    // point 3.5 units on, short of the target.
    const float near = std::min(apart, node.Get<Data_Monster>()->AttackRange);
    if (way.Length() <= near) return node.Get<NavigationAgent>()->Stop();
    WalkTo(target.Position() - way.Normalized() * near);
    node.Get<Ani_Base>()->RunAnimaPlay();
}

void Monster_Base::GoPatrol() {
    constexpr float seconds = 2;
    AddTag<Tag_Patrol>(node, seconds);
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    // A pet without an owner falls back to its birthplace, like other monsters.
    const Ref<Node> owner = data->MonsterType == TYPE_MONSTER::Pet ? data->Owner() : nullptr;
    const Vector3 home = owner ? owner->Position() : data->BornPosition;
    const auto aside = [&] { return ApiRandom::Instance().Range(-1, 1) * data->PatrolRange; };
    // Two separate draws make a square, not a circle: with a PatrolRange of 4 a corner lies about
    // 5.7 from home.
    const float x = aside(), z = aside();
    WalkTo(home + Vector3{x, 0, z});
    node.Get<Ani_Base>()->WalkAnimaPlay();
}

void Monster_Base::GoAttackPatrol() {
    constexpr float seconds = 4;
    AddTag<Tag_AttackPatrol>(node, seconds);
    // Draws up to 0 give -1, from 1 upwards 1. With -1 and a distance of 7 the goal is (-7, 0, 0)
    // in the monster's own space, so it depends on its facing.
    const float side = ApiRandom::Instance().Next(-20, 20) < 1 ? -1 : 1;
    WalkTo(node.ToWorld({side * ApiRandom::Instance().Range(6, 8), 0, 0}));
    node.Get<Ani_Base>()->WalkAnimaPlay();
}

void Monster_Base::GoHit(float seconds) {
    if (const Ref<NavigationAgent> agent = node.Get<NavigationAgent>()) agent->Stop();
    // A patrol tag left on would start the idle clip in the middle of the reel, once it finds the
    // agent near its goal.
    RemoveTags<Tag_Patrol>(node);
    RemoveTags<Tag_AttackPatrol>(node);
    AddTag<Tag_Hit>(node, seconds);
}

void Monster_Base::Talk(int talkID) {
    const MonsterTalkStruct* const row = TemplateMonsterTalk::Instance().GetMonsterTalkStructByID(talkID);
    const Ref<Node> bubble = row ? NamePlate::CreateNameObj(node, "MonsterTalk", 1) : nullptr;
    if (!bubble) return;
    bubble->GetBelow<UILabel>()->text = row->iContent;
    engine::Destroy(bubble, 2);
}

void Monster_Base::DoProtect(float seconds) {
    AddTag<Tag_Protect>(node, seconds);
    const Ref<Node> chest = node.Find("bati");
    // Without that bone the aura hangs on the monster itself; it goes after the same seconds as
    // the tag.
    const Ref<Node> aura = engine::Attach("Prefabs/Effect/monter_jineng/bati", chest ? chest : Ref<Node>(node));
    engine::Destroy(aura, seconds);
}

void Monster_Crush::GoHitCallBack(int, int) {
    node.Get<Ani_Base>()->DeadAnimaPlay();
    if (const auto sound = node.Get<engine::AudioSource>()) SoundPlayer::PlaySound(sound->clip);
    StaticFuns::DisableScripts(node);
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    scene->DestroyParty(node, PARTY::Party3, false);
    scene->DestroyMonster(node, false);
    engine::Destroy(Ref<Component>(node.Get<engine::BoxCollider>()));
}
