#include "toolkit/UIEvents.h"

#include "engine/Node.h"

void SendClick(engine::Node& node) {
    const auto clickables = node.GetAll<IClickable>();
    std::vector<ClickBinding> bindings;
    for (const engine::Ref<UIButtonMessage>& button : node.GetAll<UIButtonMessage>())
        bindings.push_back(button->message);
    for (const engine::Ref<UIEventListener>& listener : node.GetAll<UIEventListener>())
        bindings.push_back(listener->onClick);
    std::erase_if(bindings, [](const ClickBinding& binding) { return !binding; });

    for (const engine::Ref<IClickable>& clickable : clickables) {
        engine::Guard(dynamic_cast<engine::Component&>(*clickable), "OnClick", [&] { clickable->OnClick(); });
    }
    for (const ClickBinding& binding : bindings) binding.Call("click", node);
}
