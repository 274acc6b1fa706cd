#include "ui/screens/character/UI_Tip.h"

#include "data/Texts.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Widgets.h"

using engine::Ref;

std::string UI_Tip::Text(const std::string& key) { return GetText(key); }

void UI_Tip::Write(std::string_view section, std::string text, std::optional<engine::Color> color) const {
    const Ref<UILabel> label = Find<UILabel>(section);
    text.erase(text.find_last_not_of('\n') + 1);  // or the next section would be further away than others
    label->node.SetActive(!text.empty());
    label->text = std::move(text);
    if (color) label->color = *color;
    if (!label->isWrapped) return;
    label->height = label->PrintedSize().y;
    const Ref<UI_Tooltip_Label> fading = label->node.GetOrAdd<UI_Tooltip_Label>();
    fading->scalingTransitions = false;  // the others below would move, too
    fading->SetText(label->text);
}

void UI_Tip::Fit() const {
    constexpr float room = UICamera::design.y - 2 * UIAnchor::margin;
    SetBackHeight(*this);
    const Ref<UISprite> back = Find<UISprite>("BG");
    const float scale = std::min(room / back->height, 1.f);
    node.localScale = {scale, scale, 1};
    node.localPosition.y = -back->node.localPosition.y * scale;
}
