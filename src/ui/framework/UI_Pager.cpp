/*
 * Keeps the number of the open page and shows it with two arrows, the first and the last child of
 * the node. A tap on an arrow only changes the number and tells onChange; label and arrows follow
 * when Show is called again.
 */
#include "ui/framework/UI_Pager.h"

#include <fmt/format.h>

#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"

void UI_Pager::Declare(engine::Declaration& declare) {
    declare.Field("empty", &UI_Pager::empty);
    declare.Field("onChange", &UI_Pager::onChange);
}

void UI_Pager::FirstFrame() {
    OnClick(Cell(*node.Child(0)), &UI_Pager::Turn, -1);
    OnClick(Cell(*node.Child(node.ChildCount() - 1)), &UI_Pager::Turn, 1);
}

std::size_t UI_Pager::Show(int count, int perPage) {
    // Rounded up, and at least one: 17 rows at 8 each give 24 / 8 = 3 pages, 0 rows give 1.
    // perPage must not be 0.
    pages = std::max((count + perPage - 1) / perPage, 1);
    // If rows have gone, the last page that is left opens.
    page = std::clamp(page, 0, pages - 1);
    node.GetBelow<UILabel>(true)->text = count > 0 ? fmt::format("{}/{}", page + 1, pages) : empty;
    StaticFuns::EnableObject(node.Child(0), page > 0);
    StaticFuns::EnableObject(node.Child(node.ChildCount() - 1), page + 1 < pages);
    return std::size_t(page) * std::size_t(perPage);
}

void UI_Pager::Turn(int by) {
    if (page + by < 0 || page + by >= pages) return;
    page += by;
    engine::CallAll(onChange, "page");
}
