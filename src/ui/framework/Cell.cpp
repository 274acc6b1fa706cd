#include "ui/framework/Cell.h"

#include <set>

#include "engine/Log.h"
#include "engine/World.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

Ref<Node> Cell::Find(std::string_view name) const {
    if (const Ref<Node> found = root->Find(name)) return found;
    if (const Ref<Node> found = root->Find(name, true)) return found;
    ReportMissing(name, "node");
    const Ref<Node> standIn = engine::CreateNode(std::string(name), root);
    standIn->SetActive(false);
    return standIn;
}

void Cell::ReportMissing(std::string_view name, std::string_view what) const {
    Ref<Node> screen = root;
    while (screen->Parent() && screen->Parent()->Parent()) screen = screen->Parent();
    static std::set<std::string> reported;
    if (reported.insert(fmt::format("{}/{}/{}", screen->name, name, what)).second) {
        engine::log::Error("the layout \"{}\" has no {} \"{}\"", screen->name, what, name);
    }
}

void Cell::SetText(std::string_view label, std::string text) const { Find<UILabel>(label)->text = std::move(text); }

void Cell::SetSprite(std::string_view sprite, std::string picture) const {
    Find<UISprite>(sprite)->spriteName = std::move(picture);
}

void Cell::SetChosen(bool isChosen) const { root->Get<UIToggle>()->SetValue(isChosen); }

std::vector<Cell> Cell::Rows(std::string_view list, std::size_t count) const {
    const Ref<Node> all = Find(list);
    std::vector<Ref<Node>> children = all->Children();
    if (children.empty()) {
        ReportMissing(list, "row in");
        children.push_back(engine::CreateNode("row", all));
    }
    const Ref<Node> original = children.front();
    original->SetActive(false);
    std::vector<Cell> rows;
    for (std::size_t i = 1; i < std::max(children.size(), count + 1); ++i) {
        if (i > count) {
            engine::Destroy(children[i]);
        } else {
            rows.emplace_back(i < children.size() ? *children[i] : *Instantiate(original, all));
        }
    }
    return rows;
}
