/*
 * Drives the tags a monster carries while it patrols, has just appeared or is busy with a skill.
 * The skill tag takes over the navigation agent at its first frame: it keeps the radius, shrinks
 * it and stops walking and turning, then gives radius and turning back when removed. Between the
 * two it waits out the clip, and after that either turns the monster to its target or steers it
 * round him.
 */
#include "combat/monsters/MonsterTags.h"

#include "actors/Ani_Base.h"
#include "combat/Queries.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/Monster_Base.h"
#include "core/ApiRandom.h"
#include "scene/Floor.h"

using engine::NavigationAgent;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float turning = 400;  // degrees a second, of monsters

}  // namespace

void Tag_Patrol::PerFrame() {
    constexpr float near = 0.3f;
    const Ref<NavigationAgent> agent = node.Get<NavigationAgent>();
    // The flag lets the idle clip start once; without it each later frame of the tag would ask for
    // it again.
    if (hasArrived || !agent || agent->RemainingDistance() > near) return;
    hasArrived = true;
    node.Get<Monster_Base>()->GoIdle();
}

void Tag_Birthday::FirstFrame() {
    DesTime = ApiRandom::Instance().Range(1, 2);
    Tag_Base::FirstFrame();
    const Vector3 place = node.Position();
    if (const auto floor = StaticFuns::GetFloorPoint(place)) node.SetPosition({place.x, floor->y, place.z});
}

void Tag_Skill::FirstFrame() {
    constexpr float small = 0.1f;
    Tag_Base::FirstFrame();
    startedAt = engine::Time().realTime;
    // 1 plus a draw of 0, 1 or 2 makes Left, Right or Front; otherwise the way stays Face.
    if (!alwaysFaces && ApiRandom::Instance().Next(2) == 1) way = Way(1 + ApiRandom::Instance().Next(3));
    const Ref<NavigationAgent> agent = node.Get<NavigationAgent>();
    if (!agent) return;
    radius = std::exchange(agent->radius, small);
    agent->angularSpeed = 0;
    agent->Stop();
}

void Tag_Skill::Removed() {
    const Ref<NavigationAgent> agent = node.Get<NavigationAgent>();
    // A radius of 0 means that the first frame found no agent and stored nothing, so there is
    // nothing to give back.
    if (!agent || radius == 0) return;
    agent->radius = radius;
    agent->angularSpeed = turning;
}

void Tag_Skill::PerFrame() {
    const Ref<AI_Base> mind = node.Get<AI_Base>();
    const bool isAble =
        StaticFuns::IsAlive(Ref<engine::Node>(node)) && !node.Get<Tag_Buff_xuanyun>() && !node.Get<Tag_Hit>();
    if (!isAble || !mind || !mind->TargetPlayer || engine::Time().realTime - startedAt <= AniTime) return;
    const engine::Node& target = *mind->TargetPlayer;
    if (way != Way::Face) return GoAround(target);
    const Vector3 ahead = target.Position() - node.Position();
    const Quaternion goal = Quaternion::Look({ahead.x, 0, ahead.z});
    // The share of the turn is capped at 1: a frame of 0.01 s turns half the way, one of 0.02 s or
    // longer all of it.
    node.SetRotation(Slerp(node.Rotation(), goal, std::min(engine::Time().delta * 50, 1.f)));
}

/// From beside the target to behind it, three units away.
void Tag_Skill::GoAround(const engine::Node& target) {
    constexpr float distance = 3, sweepsASecond = 0.2f, step = 60;  // that in degrees
    // Reaches 1 after five seconds, as 1 / 0.2 = 5.
    swept = std::min(swept + engine::Time().delta * sweepsASecond, 1.f);
    const Vector3 axis = way == Way::Left ? Vector3{-1, 0, 0} : way == Way::Right ? Vector3{1, 0, 0} : Vector3{0, 0, 1};
    const Vector3 side = way == Way::Left    ? target.Right() * -1
                         : way == Way::Right ? target.Right()
                                             : target.Forward() * -1;
    // For Left, with the target at the origin facing +z, the point begins at (-3, 0, 0) and ends
    // at (0, 0, -3), behind him.
    const Quaternion turned = Slerp(target.Rotation(), Quaternion::Look(side), swept);
    const Vector3 here = node.Position() - target.Position();
    Vector3 there = turned * axis * distance;
    // A goal 180 degrees round the target is cut to one 60 degrees from here, on the side that the
    // sign of the cross product gives.
    if (Angle(here, there) > step) {  // not right through him
        there = Quaternion::Euler({0, Cross(here, there).y < 0 ? -step : step, 0}) * here.Normalized() * distance;
    }
    const Vector3 goal = target.Position() + there;
    // Measured before the turn below, so it goes by the old facing; with the goal behind it, the
    // monster only turns this frame.
    const bool isAhead = Dot(node.Forward(), goal - node.Position()) > 0;
    StaticFuns::TurnTo(node, target.Position());
    const Ref<NavigationAgent> agent = node.Get<NavigationAgent>();
    if (!isAhead || !agent) return;
    agent->Resume();
    agent->SetDestination(goal);
    node.Get<Ani_Base>()->RunAnimaPlay();
}
