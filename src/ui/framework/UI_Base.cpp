#include "ui/framework/UI_Base.h"

#include <set>

#include "engine/Log.h"
#include "engine/World.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<UI_ParentObj> theRoot;

}  // namespace

void UI_Base::OnCloseUI() { engine::Destroy(Ref<Node>(node)); }

Ref<Node> UI_Base::Find(std::string_view name) const {
    const Ref<Node> found = node.Find(name);
    static std::set<std::string> reported;
    if (!found && reported.insert(fmt::format("{}/{}", Type().name, name)).second) {
        engine::log::Error("the layout of {} has no active \"{}\"", Type().name, name);
    }
    return found;
}

void UI_Base::SetText(std::string_view name, std::string text) const {
    const Ref<Node> found = Find(name);
    if (const Ref<UILabel> label = found ? found->GetBelow<UILabel>() : nullptr) label->text = std::move(text);
}

Ref<UI_ParentObj> UI_ParentObj::Instance() { return theRoot; }

void UI_ParentObj::Created() { theRoot = *this; }

Ref<Node> UI_ParentObj::GetUI(int kind) const {
    for (const Ref<Node>& child : node.Children()) {
        const Ref<UI_Base> screen = child->Get<UI_Base>();
        if (screen && screen->UITage == kind) return child;
    }
    return {};
}
