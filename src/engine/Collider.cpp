#include "engine/Collider.h"

#include "engine/Node.h"

namespace engine {
namespace {

Vector3 Absolute(Vector3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

}  // namespace

void Collider::Declare(Declaration& declare) { declare.Field("isTrigger", &Collider::isTrigger); }

void BoxCollider::Declare(Declaration& declare) {
    Collider::Declare(declare);
    declare.Field("center", &BoxCollider::center);
    declare.Field("size", &BoxCollider::size);
}

Shape BoxCollider::WorldShape() const {
    return {node.ToWorld(center), node.Rotation(), Absolute(Scale(node.WorldScale(), size)) / 2, 0};
}

void CapsuleCollider::Declare(Declaration& declare) {
    Collider::Declare(declare);
    declare.Field("center", &CapsuleCollider::center);
    declare.Field("height", &CapsuleCollider::height);
    declare.Field("radius", &CapsuleCollider::radius);
}

Shape CapsuleCollider::WorldShape() const {
    const Vector3 scale = Absolute(node.WorldScale());
    const float thick = radius * std::max(scale.x, scale.z);
    return {node.ToWorld(center), node.Rotation(), {0, std::max(height * scale.y / 2 - thick, 0.f), 0}, thick};
}

}  // namespace engine
