#include "toolkit/UIFigure.h"

#include "engine/Node.h"
#include "engine/Renderer.h"

using engine::Ref;
using engine::Vector3;

void UIFigure::Created() {
    node.localRotation = engine::Quaternion::Euler({0, 180, 0});
    scale = node.localScale;
}

/// Wings beat: what counts is how far they come at most.
void UIFigure::LateFrame() {
    const auto solids = node.GetAllBelow<engine::Renderer>();
    if (std::exchange(parts, solids.size()) != solids.size()) reach = {};
    const float unit = node.WorldScale().x / scale.x;
    for (const Ref<engine::Renderer>& solid : solids) {
        Vector3 end = solid->node.Position() - node.Position();
        end = {std::abs(end.x), end.y, 0};
        for (const Vector3 edge : {Vector3{solid->size.x, 0, 0}, {0, solid->size.y, 0}, {0, 0, solid->size.z}}) {
            const Vector3 half = solid->node.Rotation() * edge * (solid->node.WorldScale().x / 2);
            end = end + Vector3{std::abs(half.x), std::abs(half.y), 0};
        }
        reach = {std::max(reach.x, end.x / unit), std::max(reach.y, end.y / unit)};
    }
    if (parts > 0) node.localScale = scale * std::min({1.f, stage.x / 2 / reach.x, stage.y / reach.y});
}
