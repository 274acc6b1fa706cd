#include "actors/Joystick.h"

#include "actors/PvPReal.h"
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "actors/Tags.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIInput.h"

using engine::Node;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float radius = 80;

struct Key {
    std::string_view letter, arrow;
    Vector2 way;
};
constexpr Key keys[] = {{"W", "Up", {0, 1}}, {"S", "Down", {0, -1}}, {"A", "Left", {-1, 0}}, {"D", "Right", {1, 0}}};

}  // namespace

void TouchJoystickCity::Created() {
    centerButton = node.Find("Sprite");
    center = centerButton->localPosition;
}

void TouchJoystickCity::OnPress(bool isDown) {
    if (isDown) return;
    centerButton->localPosition = center;
    position = {};
}

void TouchJoystickCity::OnDrag(Vector2 delta) {
    CurrentTouch().isDrag = true;
    Vector3 place = centerButton->localPosition + Vector3{delta.x, delta.y, 0};
    if (place.Length() > radius) place = place.Normalized() * radius;
    centerButton->localPosition = place;
    position = Vector2{place.x - center.x, place.y - center.y} / radius;
}

Vector2 TouchJoystickCity::Stick() const {
    Vector2 way;
    for (const Key& key : keys) {
        if (engine::TheInput().IsHeld(key.letter) || engine::TheInput().IsHeld(key.arrow)) way = way + key.way;
    }
    const bool isForScreen = way != Vector2() && (UIInput::Selected() || UICamera::IsSceneCovered());
    const Vector2 stick = isForScreen ? position : position + way;
    return stick.Length() > 1 ? stick / stick.Length() : stick;
}

void TouchJoystickCity::PerFrame() {
    const Ref<Node> player = StaticFuns::GetSelfObject();
    const Ref<Data_People> data = player ? player->Get<Data_People>() : nullptr;
    if (data) UpdateAvatar(*player, *data);
}

void TouchJoystickCity::UpdateAvatar(Node& player, Data_People& data) {
    const Vector2 stick = Stick();
    const Ref<Action_Base> action = player.Get<Action_Base>();
    const bool wasHeld = std::exchange(data.IsTouchJoystick, stick != Vector2());
    if (data.IsTouchJoystick) {
        data.JoyStickPos = player.Position() + Vector3{stick.x, 0, stick.y};
        action->ToMove(data.JoyStickPos);
    } else if (wasHeld) {
        action->StopMove();
    }
}

bool StaticFuns::Steer(Node& character, Vector3 to) {
    const Ref<Skill_Base> skill = character.Get<Skill_Base>();
    const bool isFree = !skill || skill->CanMove();
    if (!skill) engine::Destroy(Ref<engine::Component>(character.Get<State_Base>()));
    if (isFree || skill->CanRotate()) TurnTo(character, to);
    return isFree;
}

void TouchJoystick::Created() {
    TouchJoystickCity::Created();
    joySub = node.Find("TouchJoystickSub");
    restingPlace = joySub->localPosition;
}

void TouchJoystick::OnPress(bool isDown) {
    TouchJoystickCity::OnPress(isDown);
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) State_Auto::BreakAutoGo(*player);
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!camera) return;
    const Vector2 finger = CurrentTouch().position;
    joySub->localPosition = isDown ? node.ToLocal(camera->ScreenToWorld({finger.x, finger.y, 0})) : restingPlace;
}

void TouchJoystick::UpdateAvatar(Node& player, Data_People& data) {
    const Vector2 stick = Stick();
    data.JoyStickPos = player.Position() + Vector3{stick.x, 0, stick.y};
    if (data.HP() < 1) preJoyStickState = false;
    if (data.HP() < 1 || player.Get<Tag_Hit>() || player.Get<Tag_Dodge>()) return;
    const Ref<Action_Base> action = player.Get<Action_Base>();
    const Ref<Skill_Base> skill = player.Get<Skill_Base>();
    data.IsTouchJoystick = stick != Vector2();
    if (!data.IsTouchJoystick) {
        if (skill) return;  // the character stops when it is through
        if (!std::exchange(preJoyStickState, false)) return;
        StaticFuns::PvPSync(player, false);
        if (State_Fly::IsFlying(player)) {
            action->StopMove();
        } else if (!player.Get<State_Base>()) {  // a strike has a way back of its own
            player.Add<State_RunToIdle>();
        }
        return;
    }
    preJoyStickState = true;
    State_Auto::BreakAutoGo(player);  // keys move the stick without a press
    const bool isFree = StaticFuns::Steer(player, data.JoyStickPos);
    if (skill && skill->CanRotate()) StaticFuns::PvPSyncOnlyRot(player);
    if (!isFree) return;
    action->ToMove(data.JoyStickPos);
    StaticFuns::PvPSync(player, true);
}
