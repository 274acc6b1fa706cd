#include "actors/Hits.h"

#include "actors/Ani_Base.h"
#include "engine/Navigation.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float slideSeconds = 0.36f, caughtSeconds = 3;

/// Nothing shows on it: it neither turns nor reels.
bool IsFirm(const engine::Node& body) { return body.Get<Tag_Buff_bati>() || body.Get<Tag_Buff_xuanyun>(); }

}  // namespace

Vector3 StaticFuns::HitDistance(const engine::Node& monster, float distance) {
    const Vector3 place = monster.Position();
    const Ref<engine::NavigationAgent> agent = monster.Get<engine::NavigationAgent>();
    if (!agent) return place;
    agent->Stop();
    const std::vector<Vector3> way = engine::FindPath(place, place - monster.Forward() * distance);
    return way.empty() ? place : way.back();
}

void Hit_Base::ShowBeating(bool beginsAnew) {
    if (IsFirm(node)) return;
    const Ref<Data_Body> data = node.Get<Data_Body>();
    if (data->IsPlayBeatingAction && data->IsAttackBack) {
        // A fade to a clip that already plays shows nothing, and the second of two quick blows wouldn't be seen.
        const Ref<Ani_Base> animation = node.Get<Ani_Base>();
        const Ref<engine::ClipPlayer> clips = animation->AnimationPlay();
        if (beginsAnew || !clips->IsPlaying("beating")) {
            clips->Play("beating");
            clips->CrossFadeQueued(animation->IdleAniName);
        }
    }
    node.Send("ShowHit");
}

void Hit_Normal::FirstFrame() {
    const Ref<Data_Body> data = node.Get<Data_Body>();
    if (!IsFirm(node) && data->IsPlayBeatingAction && data->IsAttackBack) {
        StaticFuns::TurnTo(node, node.Get<Data_Hit>()->AttackPoint);
        node.Get<Body_Base>()->GoHit(node.Get<Ani_Base>()->AnimationPlay()->Length("beating") + 0.2f);
    }
    ShowBeating(true);
}

void Hit_Normal::PerFrame() {
    if (!node.Get<Data_Body>()->IsBeatingBack || Since() >= slideSeconds) {
        return engine::Destroy(Ref<Component>(*this));
    }
    const float distance = engine::Time().delta * node.Get<Data_Hit>()->DistanceBack / slideSeconds;
    node.SetPosition(StaticFuns::HitDistance(node, distance));
}

void Hit_Pull::FirstFrame() { node.Get<Body_Base>()->GoHit(caughtSeconds); }

void Hit_Pull::SetAttacker(const Ref<engine::Node>& attacker) {
    player = attacker;
    StaticFuns::TurnTo(node, player->Position());
}

void Hit_Pull::AttackPoint() { ShowBeating(false); }

void Hit_Pull::PerFrame() {
    constexpr float speed = 0.6f * 60;  // units a second
    if (Since() >= caughtSeconds) return engine::Destroy(Ref<Component>(*this));
    const Ref<Data_Body> data = node.Get<Data_Body>();
    if (!player || Since() < PullStartTime || Since() >= PullEndTime || !data->IsBeatingBack || !data->IsAttackBack) {
        return;
    }
    const float left = Distance(player->Position(), node.Position()) - data->Volume - 1.5f;
    if (left <= 0) return;
    StaticFuns::TurnTo(node, player->Position());
    node.SetPosition(node.Position() + node.Forward() * std::min(speed * engine::Time().delta, left));
}

void Hit_Swirl::FirstFrame() { node.Get<Body_Base>()->GoHit(caughtSeconds); }

void Hit_Swirl::StartSwirl() {
    const Ref<engine::NavigationAgent> agent = node.Get<engine::NavigationAgent>();
    swirling = bool(agent);  // players stay on their feet
    if (agent) agent->Stop();
}

void Hit_Swirl::EndSwirl() {
    RemoveTags<Tag_Hit>(node);
    engine::Destroy(Ref<Component>(*this));
}

void Hit_Swirl::PerFrame() {
    constexpr float speed = 5;
    const Ref<Data_Body> data = node.Get<Data_Body>();
    const Vector3 way = SwirlLocation - node.Position();
    if (!swirling || !data->IsBeatingBack || way.Length() <= data->Volume) return;
    node.SetPosition(node.Position() + way.Normalized() * speed * engine::Time().delta);
}
