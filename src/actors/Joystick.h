// The stick on the screen that moves the player's character. Up is away from the camera, whatever way the character
// looks. The keys W, A, S, D and the arrows do the same.
#pragma once

#include "actors/Action_Base.h"
#include "engine/Node.h"
#include "toolkit/UIEvents.h"

class TouchJoystickCity : public engine::Behaviour, public IPressable, public IDraggable {
public:
    void Created() override;
    void OnPress(bool isDown) override;
    void OnDrag(engine::Vector2 delta) override;
    void PerFrame() override;

protected:
    /// Each axis from -1 to 1.
    engine::Vector2 Stick() const;
    virtual void UpdateAvatar(engine::Node& player, Data_People& data);

private:
    engine::Ref<engine::Node> centerButton;
    engine::Vector3 center;    // where the knob rests
    engine::Vector2 position;  // how far it was pushed
};

namespace StaticFuns {

/// Turns to the point, as far as the skill in use allows; false when it doesn't allow to walk there.
bool Steer(engine::Node& character, engine::Vector3 to);

}  // namespace StaticFuns

/// In a fight the character also can be reeling, dodging or using a skill.
class TouchJoystick : public TouchJoystickCity {
public:
    void Created() override;
    void OnPress(bool isDown) override;

private:
    void UpdateAvatar(engine::Node& player, Data_People& data) override;

    engine::Ref<engine::Node> joySub;  // comes to where the finger is put down
    engine::Vector3 restingPlace;
    bool preJoyStickState = false;  // the last frame moved the character
};
