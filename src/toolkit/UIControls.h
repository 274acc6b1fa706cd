// What the player presses, switches and pushes: buttons, toggles, sliders. Layouts say what they do to other nodes:
//
//     <toggle name="01Table_qianghua" group="1" on="true" shows="PanelStrengthen" hides="Hint"/>
//     <button name="Buttons_More" shows="MorePanel" plays="Drawer"/>
#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UITweener.h"

class UISprite;
class UIWidget;
namespace engine {
class Collider;
}

/// Shows what a click would do: lighter under the mouse, darker while it is pressed, pale while nothing can be done.
class UIButton : public engine::Component, public IPressable, public IHoverable {
public:
    /// What its sprite shows while it is left alone.
    void SetNormalSprite(const std::string& name);

    /// Until what its last tap began is over. A tap does nothing meanwhile.
    bool IsResting() const { return isBusy && isBusy(); }
    bool (*isBusy)() = nullptr;
    bool IsPressed() const { return isPressed; }

    void OnPress(bool isDown) override;
    void OnHover(bool isOver) override;
    void PerFrame() override;
    void Disabled() override;

private:
    bool isPressed = false, isHovered = false;
    engine::Ref<UIWidget> widget;  // beside it, as is the collider
    engine::Ref<engine::Collider> collider;
};

/// Done at a click, without any code.
class UIReaction : public engine::Component, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Ref<engine::Node>> shows, hides;
    std::vector<engine::Ref<engine::Node>> plays;  // the tweens from there down

    void OnClick() override;
    /// The toggle beside it also says when it is over.
    void Do(bool isOn) const;
};

/// On or off. Of a group, one is on at a time in its screen. It tells its state once in its first frame and then every
/// change, also one made by code.
class UIToggle : public engine::Component, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    int group = 0;  // 0: none
    std::vector<engine::Binding<>> onChange;

    bool Value() const { return isOn; }
    void SetValue(bool on);

    void OnClick() override;
    void Created() override;
    void FirstFrame() override;

private:
    std::vector<engine::Ref<UIToggle>> OthersThatAreOn() const;  // of its group
    void ShowMark() const;
    void Tell();

    bool isOn = false;
    engine::Ref<engine::Node> mark;  // shown while it is on; the first child named "Mark"
};

/// A part of a whole, 0 to 1. As `slider` the player pushes it, as `progress` only the game.
class UISlider : public engine::Component, public IPressable, public IDraggable {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Binding<>> onChange;

    float Value() const { return value; }
    /// Held within 0 and 1.
    void SetValue(float part);

    void OnPress(bool isDown) override;
    void OnDrag(engine::Vector2) override { FollowFinger(); }
    void Created() override { Show(); }

private:
    void FollowFinger();
    void Show() const;

    float value = 1;
    bool isFixed = false;
    engine::Ref<UISprite> foreground;  // grows with the value; the first one of that name
    engine::Ref<engine::Node> thumb;   // goes along
};

/// Turns a model about its upright axis.
class UISpinWithMouse : public engine::Component, public IDraggable {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<engine::Node> target;  // nothing: its own node
    float speed = 10;

    void OnDrag(engine::Vector2 delta) override;
};

/// Base of what the player drags onto something else. It goes back to its place when it is let go; what it was dropped
/// on is its owner's business.
class UIDragDropItem : public engine::Behaviour, public IPressable, public IDraggable {
public:
    void OnPress(bool isDown) override;
    void OnDrag(engine::Vector2 delta) override;

protected:
    /// Its collider is off from now on, so that what lies below can be found.
    virtual void OnDragStart() {}
    virtual void OnDragRelease(const engine::Ref<engine::Node>& surface) = 0;

private:
    bool isDragged = false;
    engine::Vector3 place;
};
