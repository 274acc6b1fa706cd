#include "ui/screens/character/UI_Tip.h"

#include "data/Texts.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

std::string UI_Tip::Text(const std::string& key) { return GetText(key); }

void UI_Tip::Write(std::string_view section, std::string text, std::optional<engine::Color> color) const {
    const Ref<UILabel> label = Find<UILabel>(section);
    text.erase(text.find_last_not_of('\n') + 1);  // or the next section would be further away than others
    label->node.SetActive(!text.empty());
    label->text = std::move(text);
    if (color) label->color = *color;
    if (label->isWrapped) label->height = label->PrintedSize().y;
}

void UI_Tip::Fit() const {
    constexpr float margin = 24, room = UICamera::design.y - 2 * UIAnchor::margin;
    PlaceAll();
    const auto covered = BoundsOf(*Find("1Tips_add"));
    if (!covered) return;
    const Ref<UISprite> back = Find<UISprite>("BG");
    const float top = back->node.localPosition.y + back->height / 2;
    back->height = top - covered->y + margin;
    back->node.localPosition.y = top - back->height / 2;
    const float scale = std::min(room / back->height, 1.f);
    node.localScale = {scale, scale, 1};
    node.localPosition.y = -back->node.localPosition.y * scale;
}
