// What can be hit: by a touch, a ray or another body. A trigger stops nobody, but tells who is inside.
#pragma once

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

namespace engine {

/// A box whose edges are rounded off by `radius`. Without a width it is a capsule.
struct Shape {
    Vector3 center;
    Quaternion rotation;
    Vector3 half;  // of the box inside
    float radius = 0;
};

class Collider : public Component {
public:
    static void Declare(Declaration& declare);

    bool isTrigger = false;

    /// In the world, as it is now.
    virtual Shape WorldShape() const = 0;

    void Enabled() override;
    void Disabled() override;

private:
    friend class Triggers;
    int number = 0;  // a new one at each activation: then its overlaps begin anew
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

/// A body that walks: it stops at what is solid, and slides along it.
class CharacterController : public CapsuleCollider {
public:
    void Move(Vector3 delta);
};

}  // namespace engine
