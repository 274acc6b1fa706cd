#include "toolkit/UIWidget.h"

#include "engine/Node.h"
#include "toolkit/Theme.h"

namespace {

std::vector<engine::Ref<UIWidget>> activeWidgets;

}  // namespace

const std::vector<engine::Ref<UIWidget>>& ActiveWidgets() { return activeWidgets; }

void UIWidget::Declare(engine::Declaration& declare) {
    declare.Field("color", &UIWidget::color);
    declare.Field("depth", &UIWidget::depth);
    declare.Field("width", &UIWidget::width);
    declare.Field("height", &UIWidget::height);
}

void UIWidget::Enabled() { activeWidgets.emplace_back(*this); }
void UIWidget::Disabled() {
    std::erase_if(activeWidgets, [&](const engine::Ref<UIWidget>& widget) { return !widget || widget == *this; });
}

void UISprite::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("sprite", &UISprite::spriteName);
}

void UISprite::Draw(engine::Canvas& canvas, engine::Rect place) { Theme::DrawSprite(canvas, spriteName, place, color); }

void UILabel::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("text", &UILabel::text);
    declare.Field("size", &UILabel::fontSize);
}

void UILabel::Draw(engine::Canvas& canvas, engine::Rect place) {
    const engine::Vector2 size = engine::MeasureText(text, fontSize);
    canvas.Text({place.x + (place.width - size.x) / 2, place.y + (place.height - size.y) / 2}, text, fontSize, color);
}

void UIPanel::Declare(engine::Declaration& declare) { declare.Field("depth", &UIPanel::depth); }
