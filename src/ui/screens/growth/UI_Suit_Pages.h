// Three neighbours of a ring, side by side, with the middle one in front. The layout places them as children of the
// node: left, middle, right.
#pragma once

#include <array>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Node.h"
#include "toolkit/UIEvents.h"

class UIPageManager : public engine::Behaviour {
public:
    ClickBinding onEnter;  // this page comes back from the other side, and has to show somebody else

    /// From the left.
    const std::array<engine::Ref<engine::Node>, 3>& Pages() const { return pages; }
    bool IsTurning() const { return way != 0; }
    /// Everything moves one place to the left, or with -1 to the right. Not while it does either.
    void Turn(int by);

    void Created() override;
    void PerFrame() override;

private:
    struct Spot {
        engine::Vector3 position, scale;
    };
    static void Move(engine::Node& page, const Spot& from, const Spot& to, float part);

    std::array<engine::Ref<engine::Node>, 3> pages;
    std::array<Spot, 3> spots;
    std::array<Spot, 3> edges;  // beyond the outer ones, where a page comes and goes
    int way = 0;
    float turned = 0;  // 1: done
};
