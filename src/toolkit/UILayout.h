// What places the active children of a node: in cells, in rows as large as they are, or at an edge of the window. They
// do so by themselves before the next picture when anything has changed that they go by, and write x and y only;
// Reposition does it at once.
//
// What has its place already is left alone: a tween, or the player's finger, may have moved it since.
#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

class UIArrangement : public engine::Component {
public:
    struct Spot {
        engine::Ref<engine::Node> child;
        engine::Vector2 place;

        bool operator==(const Spot&) const = default;
    };

    /// With everything below, so that the places are final.
    void Reposition();

    void Enabled() override;
    void Disabled() override;

protected:
    /// Where everything belongs now.
    virtual std::vector<Spot> Arrange() = 0;

private:
    friend void PlaceAll();

    /// Something that the places depend on, as it was when they were found.
    class Look {
    public:
        Look(engine::Node& node, bool isBelow);
        bool IsStillSo() const;

    private:
        engine::Ref<engine::Node> node, parent;
        engine::Ref<class UIWidget> widget;
        const bool isBelow;  // else its own place doesn't matter
        const bool isActive;
        const int childCount;
        const engine::Vector3 place, scale;
        engine::Vector2 size;
    };

    void Place();
    bool IsPlaced() const;
    void LookAround();
    void LookBelow(const engine::Node& from);

    std::vector<Spot> placed;
    std::vector<Look> looks;
    engine::Vector2 window;
};

/// Once a frame, before drawing: all that have a reason to, from the innermost outwards.
void PlaceAll();

/// Cells of one size, from left to right and downwards.
class UIGrid : public UIArrangement {
public:
    static void Declare(engine::Declaration& declare);

    int columns = 1;
    engine::Vector2 cell{200, 60};
    bool isCentered = false;  // around the node, instead of from it on

protected:
    std::vector<Spot> Arrange() override;
};

/// Children as large as what they show. One without anything to show is passed over.
class UITable : public UIArrangement {
public:
    static void Declare(engine::Declaration& declare);

    int columns = 1;  // 0: all in one row
    engine::Vector2 spacing{0, 0};
    std::string corner;  // such as "bottom right": the first one sits there, and the others follow away from it
    bool isCentered = false;
    bool isSorted = false;  // by name

protected:
    std::vector<Spot> Arrange() override;
};

/// Keeps the middle of the node at a corner, an edge or the middle of the window, as `anchor` says, or of its parent,
/// as `edge` does. With `dock` all of it lies inside the parent, or the window when the parent shows nothing, `margin`
/// away from the edges.
class UIAnchor : public UIArrangement {
public:
    static void Declare(engine::Declaration& declare);

    std::string side;        // such as "top left"
    std::string parentSide;  // instead of that
    std::string insideSide;  // or that
    static constexpr float margin = 16;
    engine::Vector2 offset;

protected:
    std::vector<Spot> Arrange() override;
};
