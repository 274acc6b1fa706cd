// How a click on a node reaches those who want it.
#pragma once

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"

/// Gets the node that was clicked; the function may also take nothing.
using ClickBinding = engine::Binding<engine::Node&>;

/// A component that is clicked itself.
class IClickable {
public:
    virtual ~IClickable() = default;
    virtual void OnClick() = 0;
};

/// One bound handler of a node. Every binding adds one more, and all of them run, in order.
class UIButtonMessage : public engine::Component {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("message", &UIButtonMessage::message); }

    ClickBinding message;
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
