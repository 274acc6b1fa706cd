// A window onto something larger: a panel with a size, whose content the player drags, or turns the wheel over.
#pragma once

#include <optional>

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

/// Where a scroll view stands: 0 at the top, or at the left, 1 at the other end.
class UIScrollBar : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    float Value() const;
    void SetValue(float value);

    void LateFrame() override;

private:
    engine::Ref<engine::Node> view;
    engine::Ref<engine::Node> thumb;  // the first child named "Thumb"
};

class UIScrollView : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    std::string direction = "vertical";         // or horizontal, or both
    std::vector<engine::Binding<>> onFinished;  // when it has moved to where SpringTo sent it

    /// Shows the beginning.
    void ResetPosition();
    void MoveRelative(engine::Vector3 delta);
    /// Glides until the panel stands at that local place.
    void SpringTo(engine::Vector3 place, float strength = 8);

    static constexpr float unitsPerStep = 60;  // of the wheel
    /// As the player does.
    void Drag(engine::Vector2 delta);
    void Scroll(float steps);
    /// The one that a finger or the wheel moves at that place of the window, also between the things in it. `hit` is
    /// what lies topmost there.
    static engine::Ref<UIScrollView> At(engine::Vector2 place, const engine::Ref<engine::Node>& hit);

    float Value() const;  // of the scroll bar
    void SetValue(float value);

    void Enabled() override;
    void Disabled() override;
    void PerFrame() override;

private:
    /// How far the content reaches beyond the window at its beginning and at its end, along x and y.
    struct Beyond {
        engine::Vector2 start, end;
    };
    std::optional<Beyond> Reach() const;
    void Move(engine::Vector2 delta);
    /// The part of the way that it can go.
    engine::Vector2 Along(engine::Vector2 way) const;
    bool IsVertical() const { return direction != "horizontal"; }
    bool Covers(engine::Vector2 place) const;

    engine::Vector2 dragged;  // in this frame
    engine::Vector2 speed;    // units a second
    std::optional<engine::Vector3> aim;
    float springStrength = 8;
    bool isHeld = false;
};
