#include "actors/Input_Ctr.h"

#include "actors/Npc.h"
#include "actors/People.h"
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "actors/Tags.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "scene/Data_SceneObjs.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float farthest = 999;         // where nobody can be
constexpr double shortestPeriod = 0.3;  // between two reports of a fight

}  // namespace

void Input_Ctr::Declare(engine::Declaration& declare) {
    declare.Answer("ClickFloor", &Input_Ctr::ClickFloor);
    declare.Answer("DoubleClickFloor", &Input_Ctr::DoubleClickFloor);
    declare.Answer("MovingCallBack", &Input_Ctr::MovingCallBack);
}

Ref<Input_Ctr> Input_Ctr::OfPlayer() {
    const Ref<engine::Node> player = StaticFuns::GetSelfObject();
    return player ? player->Get<Input_Ctr>() : nullptr;
}

void Input_Ctr::Report(Vector3 place, Vector3 angles, bool isMoving) {
    AClientApis::MoveRequest(AGameClient::myAvatar().mapData.mapID, place.x, place.y, place.z, isMoving, angles.x,
                             angles.y, angles.z);
}

bool Input_Ctr::IsPlace(Vector3 place) {
    const auto isNear = [](float value) { return std::abs(value) <= farthest; };  // nor is it no number
    return isNear(place.x) && isNear(place.y) && isNear(place.z);
}

void Input_Ctr::StartMsgThread() {
    if (!IsPending(&Input_Ctr::PosSend)) Every(1, 5, &Input_Ctr::PosSend);
}

void Input_Ctr::MouseEffectPlay(Vector3 point) {
    if (!MouseT) {
        const Ref<engine::Node> original = engine::LoadTemplate("Prefabs/MousePoint/MousePoint");
        if (!original) return;
        MouseT = Instantiate(original);
    }
    MouseT->SetPosition(point);
    for (const Ref<engine::ParticleSystem>& mark : MouseT->GetAllBelow<engine::ParticleSystem>()) mark->Play();
}

void Input_Ctr_City::PosSend() {
    if (AClientApis::curLevelID != 0) return;  // he is as good as gone
    const Vector3 place = node.Position();
    if (std::max({place.x, place.y, place.z}) > farthest) engine::log::Error("too large position");
    Report(place, {});
}

void Input_Ctr_City::ClickFloor(Vector3 point) {
    townsman = nullptr;
    if (node.Get<Data_People>()->IsTouchJoystick) return;
    MouseEffectPlay(point);
    node.Get<People_Base>()->PeopleMoveTo(point);
}

void Input_Ctr_City::GoTo(Npc_Task& npc) {
    ClickFloor(npc.node.Position());
    townsman = npc;
}

void Input_Ctr_City::MovingCallBack() {
    if (node.Get<Data_People>()->IsTouchJoystick) townsman = nullptr;
    if (townsman && townsman->IsNear(node)) std::exchange(townsman, nullptr)->OnClick();
}

/// False when the player steers with the stick, lets the game fight for him, or can't do anything now.
bool Input_Ctr_Dup::IsTapped(Vector3 point) {
    const Ref<Data_People> data = node.Get<Data_People>();
    const Ref<State_Auto> helper = node.Get<State_Auto>();
    if (data->Joystick || (helper && helper->IsFighting())) return false;
    MouseEffectPlay(point);
    if (node.Get<Tag_Hit>() || data->HP() < 1) return false;
    State_Auto::BreakAutoGo(node);
    return true;
}

void Input_Ctr_Dup::ClickFloor(Vector3 point) {
    if (!IsTapped(point) || node.Get<State_DoubleClickFloor>()) return;
    node.GetOrAdd<State_ClickFloor>()->TarPos = point;
    const Ref<Skill_Base> skill = node.Get<Skill_Base>();
    const bool canMove = !skill || skill->CanMove(), canRotate = skill && skill->CanRotate();
    if (canMove || canRotate) engine::Destroy(Ref<Component>(node.Get<State_Base>()));
    if (canMove) node.Get<People_Base>()->PeopleMoveTo(point);
    if (canRotate) StaticFuns::TurnTo(node, point);
}

void Input_Ctr_Dup::DoubleClickFloor(Vector3 point) {
    if (!IsTapped(point) || !StaticFuns::EndNormalAttack(node)) return;
    if (!State_Fly::IsFlying(node)) node.GetOrAdd<State_DoubleClickFloor>()->TarPos = point;
}

void Input_Ctr_Net::MovingCallBack() {
    const double now = engine::Time().realTime;
    if (now - curTime <= shortestPeriod) return;
    if (Moving) {
        Report(node.Position(), node.EulerAngles());
    } else if (node.Get<Skill_Base>() || node.Get<State_DoubleClickFloor>()) {
        Report(node.Position(), noRotation);
    } else {
        return;
    }
    curTime = now;
}
