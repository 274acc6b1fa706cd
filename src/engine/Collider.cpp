#include "engine/Collider.h"

#include "engine/Node.h"
#include "engine/Physics.h"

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

void CharacterController::Move(Vector3 delta) {
    // Steps no longer than half its thickness, so that it passes through no wall.
    const float stride = std::max(radius / 2, 0.05f);
    const int steps = std::clamp(int(std::ceil(delta.Length() / stride)), 1, 1000);
    for (int step = 0; step < steps; ++step) {
        node.SetPosition(node.Position() + delta / float(steps));
        // Out of one wall may be into the next: a corner takes a few rounds.
        for (int round = 0; round < 4; ++round) {
            const Shape own = WorldShape();
            Vector3 deepest;
            for (const Ref<Collider>& other : ActiveColliders()) {
                if (!other || other->isTrigger || &other->node == &node) continue;
                if (AreIgnored(node.layer, other->node.layer)) continue;
                const Vector3 out = PushOut(own, other->WorldShape());
                if (out.Length() > deepest.Length()) deepest = out;
            }
            if (deepest == Vector3{}) break;
            node.SetPosition(node.Position() + deepest);
        }
    }
}

}  // namespace engine
