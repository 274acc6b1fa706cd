// How touches reach the nodes of screens and of the world. The topmost collider under a finger gets the press, and its
// release too, wherever the finger is lifted. A click is a release over the pressed node, unless somebody took the
// touch for a drag.
#pragma once

#include <string>
#include <vector>

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Input.h"
#include "engine/Math.h"

/// Gets the node that was touched; the function may also take nothing.
using ClickBinding = engine::Binding<engine::Node&>;

// What a component may want to hear of its own node.

struct IClickable {
    virtual ~IClickable() = default;
    virtual void OnClick() = 0;
};
struct IDoubleClickable {
    virtual ~IDoubleClickable() = default;
    virtual void OnDoubleClick() = 0;
};
struct IPressable {
    virtual ~IPressable() = default;
    virtual void OnPress(bool isDown) = 0;
};
/// The mouse comes and goes.
struct IHoverable {
    virtual ~IHoverable() = default;
    virtual void OnHover(bool isOver) = 0;
};
/// The finger moves while it is down, by so many units of the screens.
struct IDraggable {
    virtual ~IDraggable() = default;
    virtual void OnDrag(engine::Vector2 delta) = 0;
};

/// One bound handler of a node. Every binding adds one more, and all of them run, in order.
class UIButtonMessage : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    ClickBinding message;
    std::string trigger = "click";  // or press
};

/// The one handler of a node that the next replaces.
class UIEventListener : public engine::Component {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("onClick", &UIEventListener::onClick); }

    ClickBinding onClick;
};

/// Does all that a tap on the node does: its components first, then the bound handlers, then the replaceable one. All
/// that are there when it begins are reached, also when one of them closes the screen.
void SendClick(engine::Node& node);
/// For a key that stands for a button: taps it, as far as a finger could. False when it can't be met, or something lies
/// over it.
bool TapUnlessCovered(engine::Node& button);

/// The node whose tap is being handed out. Code that asks the player first names the button that was tapped for it once
/// more when it acts on his answer: const TappedFor asker(button);
class TappedFor {
public:
    explicit TappedFor(engine::Ref<engine::Node> node);
    ~TappedFor();
    static const engine::Ref<engine::Node>& Node();
    /// What the tap wants can't be done yet: a question that it answers stays open for another one.
    static bool IsRefused();

private:
    engine::Ref<engine::Node> before;
    bool wasRefused;
};
/// Said by whoever can't do it.
void RefuseTap();
/// The tapped button takes no further tap while that is true.
void RestTapped(bool (*isBusy)());

class UIScrollView;

/// A finger on the screen, or the mouse.
struct UITouch {
    int id = 0;
    engine::Vector2 position, start;  // in pixels of the window
    int startFrame = 0;
    engine::Ref<engine::Node> pressed;
    engine::Ref<UIScrollView> view;  // what it moves, unless the pressed thing wants to be dragged
    engine::Vector3 worldPoint;      // where it met the pressed thing of the world
    bool isDrag = false;             // then its end is no click

    /// It has left the place where it began.
    bool HasMoved() const;
};
/// The one that is being handed out.
UITouch& CurrentTouch();
/// All that are down.
const std::vector<UITouch>& Touches();

/// Whether a finger was put down in this frame, and neither on the node nor on anything below it.
bool IsLeft(const engine::Node& node);
bool IsWithin(const engine::Ref<engine::Node>& node, const engine::Node& above);

/// Once a frame: hands the touches, and the wheel, to what lies under them.
void HandleTouches(engine::Input& input);
/// What lies under that place: of the screens first, then of the world.
engine::Ref<engine::Node> HitNode(engine::Vector2 place);
/// The same for a finger that is put down now. The second half of a double click isn't for what the first has opened.
engine::Ref<engine::Node> PressedAt(engine::Vector2 place, engine::Vector3& worldPoint);
