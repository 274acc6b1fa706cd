// The camera that shows the screens and hands touches to them.
#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Input.h"

class UIWidget;

class UICamera : public engine::Component {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("height", &UICamera::height); }

    /// What the window is high, in units of the screens; the width follows.
    float height = 720;

    void Draw(engine::Canvas& canvas) const;
    void HandleTouches(const engine::Input& input);

    // Places are pixels from the left bottom of the window.

    /// The topmost node with an active collider there.
    engine::Ref<engine::Node> Hit(engine::Vector2 place) const;
    engine::Vector2 PlaceOf(const engine::Node& node) const;

private:
    engine::Rect PlaceOf(const UIWidget& widget) const;

    struct Pressed {
        int touch;
        engine::Ref<engine::Node> node;
    };
    std::vector<Pressed> pressed;
};
