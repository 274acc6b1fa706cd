#include "ui/screens/character/UI_Tip.h"

#include "data/Texts.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

std::string UI_Tip::Text(const std::string& key) { return TemplateLocalText::GetText(key); }

void UI_Tip::Write(std::string_view section, std::string text, engine::Color color) const {
    const Ref<UILabel> label = Find<UILabel>(section);
    label->text = std::move(text);
    label->color = color;
    if (label->isWrapped) label->height = label->PrintedSize().y;
}

void UI_Tip::Fit() const {
    constexpr float margin = 24;
    const Ref<UITable> sections = Find<UITable>("1Tips_add");
    sections->Reposition();
    const auto covered = BoundsOf(sections->node);
    if (!covered) return;
    const Ref<UISprite> back = Find<UISprite>("BG");
    const float top = back->node.localPosition.y + back->height / 2;
    back->height = top - covered->y + margin;
    back->node.localPosition.y = top - back->height / 2;
}
