#include "toolkit/UIGrid.h"

#include "engine/Node.h"

void UIGrid::Declare(engine::Declaration& declare) {
    declare.Field("columns", &UIGrid::columns);
    declare.Field("cell", &UIGrid::cell);
}

void UIGrid::Reposition() {
    const int perRow = std::max(columns, 1);
    int index = 0;
    for (const engine::Ref<engine::Node>& child : node.Children()) {
        if (!child->IsActive()) continue;
        child->localPosition.x = float(index % perRow) * cell.x;
        child->localPosition.y = -float(index / perRow) * cell.y;
        ++index;
    }
}
