// What can be hit: by a touch, a ray or another body.
#pragma once

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

namespace engine {

class Collider : public Component {};

class BoxCollider : public Collider {
public:
    static void Declare(Declaration& declare) {
        declare.Field("center", &BoxCollider::center);
        declare.Field("size", &BoxCollider::size);
    }

    Vector3 center;
    Vector3 size;
};

}  // namespace engine
