// What can be hit: by a touch, a ray or another body. A trigger stops nobody, but tells who is inside.
#pragma once

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Shape.h"

namespace engine {

/// A mark for components that show something on a screen. The colliders on their nodes are for touches only: no body of
/// the world meets them.
struct OnScreen {};

class Collider : public Component {
public:
    static void Declare(Declaration& declare);

    bool isTrigger = false;

    /// In the world, as it is now.
    virtual Shape WorldShape() const = 0;

    void Enabled() override;
    void Disabled() override;

private:
    friend class Bodies;
    int number = 0;         // a new one at each activation: then its overlaps begin anew
    std::size_t place = 0;  // among the bodies
};

class BoxCollider : public Collider {
public:
    static void Declare(Declaration& declare);

    Vector3 center;
    Vector3 size{1, 1, 1};

    Shape WorldShape() const override;
};

/// Stands upright in its node.
class CapsuleCollider : public Collider {
public:
    static void Declare(Declaration& declare);

    Vector3 center{0, 1, 0};
    float height = 2;
    float radius = 0.5f;

    Shape WorldShape() const override;
};

/// A body that walks. Walls stop it however it moves, and it slides along them. Others who walk never push it: from one
/// who has come into it it just goes on, but no deeper into him.
class CharacterController : public CapsuleCollider {
public:
    /// Steps, which slide along others, too.
    void Move(Vector3 delta);
    /// A lunge, or a push by a blow: straight on until it meets somebody.
    void Dash(Vector3 delta);
    /// A jump or a roll: past everybody.
    void Jump(Vector3 delta);

private:
    enum class Others { AreInTheWay, EndIt, AreNothing };
    void Go(Vector3 delta, Others others);
};

}  // namespace engine
