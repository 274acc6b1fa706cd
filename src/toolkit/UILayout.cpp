#include "toolkit/UILayout.h"

#include "engine/ActiveList.h"
#include "engine/Application.h"
#include "engine/Node.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vector2;

namespace {

/// Those that can be seen: some are hidden by being moved away.
std::vector<Ref<Node>> ActiveChildren(const Node& node) {
    std::vector<Ref<Node>> children = node.Children();
    std::erase_if(children, [](const Ref<Node>& child) {
        return !child->IsActive() || std::abs(child->localPosition.z) > UICamera::farthest;
    });
    return children;
}

engine::ActiveList<UIArrangement> arrangements;

int DepthOf(const Node& node) {
    int depth = 0;
    for (Ref<Node> at = node.Parent(); at; at = at->Parent()) ++depth;
    return depth;
}

}  // namespace

void UIArrangement::Enabled() { arrangements.Add(*this); }
void UIArrangement::Disabled() { arrangements.Remove(*this); }

UIArrangement::Look::Look(Node& node, bool isBelow)
    : node(node),
      parent(node.Parent()),
      widget(node.Get<UIWidget>()),
      isBelow(isBelow),
      isActive(node.IsActive()),
      childCount(node.ChildCount()),
      place(node.localPosition),
      scale(node.localScale) {
    if (widget) size = {widget->width, widget->height};
}

bool UIArrangement::Look::IsStillSo() const {
    if (!node || node->IsActive() != isActive || node->ChildCount() != childCount || node->localScale != scale) {
        return false;
    }
    if (isBelow && (node->localPosition != place || node->Parent() != parent)) return false;
    if (!widget) return !widget.WasSet() && !node->Get<UIWidget>();
    return widget->width == size.x && widget->height == size.y;
}

void UIArrangement::LookAround() {
    looks.clear();
    window = engine::ScreenSize();
    if (const Ref<Node> parent = node.Parent()) looks.emplace_back(*parent, false);
    looks.emplace_back(node, false);
    LookBelow(node);
}

void UIArrangement::LookBelow(const Node& from) {
    for (const Ref<Node>& child : from.Children()) {
        looks.emplace_back(*child, true);
        if (child->IsActive()) LookBelow(*child);
    }
}

bool UIArrangement::IsPlaced() const {
    return !looks.empty() && window == engine::ScreenSize() && std::ranges::all_of(looks, &Look::IsStillSo);
}

void UIArrangement::Place() {
    std::vector<Spot> spots = Arrange();
    for (std::size_t i = 0; i < spots.size(); ++i) {
        if (i < placed.size() && spots[i] == placed[i]) continue;
        spots[i].child->localPosition.x = spots[i].place.x;
        spots[i].child->localPosition.y = spots[i].place.y;
    }
    placed = std::move(spots);
    LookAround();
}

void UIArrangement::Reposition() {
    auto below = node.GetAllBelow<UIArrangement>();  // parents come before their children
    for (auto inner = below.rbegin(); inner != below.rend(); ++inner) {
        (*inner)->placed.clear();
        (*inner)->Place();
    }
}

void PlaceAll() {
    // What one of them moves may concern those around it.
    constexpr int mostRounds = 10;
    for (int round = 0; round < mostRounds; ++round) {
        std::vector<std::pair<int, Ref<UIArrangement>>> due;
        for (const Ref<UIArrangement>& arrangement : arrangements.All()) {
            if (arrangement && !arrangement->IsPlaced()) due.emplace_back(-DepthOf(arrangement->node), arrangement);
        }
        if (due.empty()) return;
        std::stable_sort(due.begin(), due.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
        for (const auto& [depth, arrangement] : due) arrangement->Place();
    }
}

void UIGrid::Declare(engine::Declaration& declare) {
    declare.Field("columns", &UIGrid::columns);
    declare.Field("cell", &UIGrid::cell);
    declare.Field("centered", &UIGrid::isCentered);
}

std::vector<UIArrangement::Spot> UIGrid::Arrange() {
    const auto children = ActiveChildren(node);
    const int perRow = columns > 0 ? columns : std::max(int(children.size()), 1);
    const int rows = (int(children.size()) + perRow - 1) / perRow;
    const Vector2 start = isCentered ? Vector2{-cell.x * float(std::min(perRow, int(children.size())) - 1) / 2,
                                               cell.y * float(rows - 1) / 2}
                                     : Vector2();
    std::vector<Spot> spots;
    for (int index = 0; index < int(children.size()); ++index) {
        const Vector2 steps{float(index % perRow), -float(index / perRow)};
        spots.push_back({children[std::size_t(index)], {start.x + steps.x * cell.x, start.y + steps.y * cell.y}});
    }
    return spots;
}

void UITable::Declare(engine::Declaration& declare) {
    declare.Field("columns", &UITable::columns);
    declare.Field("spacing", &UITable::spacing);
    declare.Field("corner", &UITable::corner);
    declare.Field("centered", &UITable::isCentered);
    declare.Field("sorted", &UITable::isSorted);
}

std::vector<UIArrangement::Spot> UITable::Arrange() {
    struct Cell {
        Ref<Node> child;
        Rect bounds;  // around the child's own place
    };
    std::vector<Cell> cells;
    for (const Ref<Node>& child : ActiveChildren(node)) {
        if (const std::optional<Rect> extent = ExtentOf(*child)) cells.push_back({child, *extent});
    }
    if (isSorted) {
        std::stable_sort(cells.begin(), cells.end(),
                         [](const Cell& a, const Cell& b) { return a.child->name < b.child->name; });
    }
    const std::size_t perRow = columns > 0 ? std::size_t(columns) : std::max(cells.size(), std::size_t(1));
    std::vector<float> widths(std::min(perRow, cells.size())), heights((cells.size() + perRow - 1) / perRow);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        widths[i % perRow] = std::max(widths[i % perRow], cells[i].bounds.width);
        heights[i / perRow] = std::max(heights[i / perRow], cells[i].bounds.height);
    }
    const auto whole = [](const std::vector<float>& sizes, float gap) {
        float sum = -gap;
        for (const float size : sizes) sum += size + gap;
        return std::max(sum, 0.f);
    };
    const Vector2 start =
        isCentered ? Vector2{-whole(widths, spacing.x) / 2, whole(heights, spacing.y) / 2} : Vector2();
    const bool isLeftwards = corner.find("right") != corner.npos, isUpwards = corner.find("bottom") != corner.npos;
    float x = start.x, y = start.y;
    std::vector<Spot> spots;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const std::size_t column = i % perRow, row = i / perRow;
        if (column == 0) {
            if (i > 0) y -= heights[row - 1] + spacing.y;
            x = start.x;
        }
        const Rect& bounds = cells[i].bounds;
        // Without a corner, in the middle of the row's height.
        const float gap = corner.empty() ? (heights[row] - bounds.height) / 2 : 0;
        spots.push_back({cells[i].child,
                         {(isLeftwards ? -x - bounds.width : x) - bounds.x,
                          (isUpwards ? -y : y - gap - bounds.height) - bounds.y}});
        x += widths[column] + spacing.x;
    }
    return spots;
}

void UIAnchor::Declare(engine::Declaration& declare) {
    declare.Field("anchor", &UIAnchor::side);
    declare.Field("edge", &UIAnchor::parentSide);
    declare.Field("dock", &UIAnchor::insideSide);
    declare.Field("offset", &UIAnchor::offset);
}

std::vector<UIArrangement::Spot> UIAnchor::Arrange() {
    Vector2 half = engine::ScreenSize() * UICamera::UnitsPerPixel() / 2;
    const Ref<Node> parent = node.Parent();
    const Ref<UIWidget> around = parent && side.empty() ? parent->Get<UIWidget>() : nullptr;
    const Ref<UISprite> sprite = parent ? parent->Get<UISprite>() : nullptr;
    const bool isEmpty = !insideSide.empty() && sprite && sprite->spriteName.empty();
    if (around && !isEmpty) half = {around->width / 2, around->height / 2};
    const std::string& where = !insideSide.empty() ? insideSide : !parentSide.empty() ? parentSide : side;
    const auto has = [&](const char* word) { return where.find(word) != where.npos; };
    float x = has("left") ? -half.x : has("right") ? half.x : 0;
    float y = has("bottom") ? -half.y : has("top") ? half.y : 0;
    if (!insideSide.empty()) {
        const Ref<UIWidget> own = node.Get<UIWidget>();
        const Rect area = own ? own->Area() : ExtentOf(node).value_or(Rect());
        x += has("left") ? margin - area.x : has("right") ? -margin - area.x - area.width : -area.x - area.width / 2;
        y += has("bottom") ? margin - area.y : has("top") ? -margin - area.y - area.height : -area.y - area.height / 2;
    }
    return {{node, {x + offset.x, y + offset.y}}};
}
