#include "toolkit/UIWidget.h"

#include "engine/Node.h"
#include "toolkit/Markup.h"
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
    declare.Field("align", &UILabel::align);
    declare.Field("wrap", &UILabel::isWrapped);
}

namespace {

/// Calls with each run and the left bottom corner of its line, for a label of that place.
template <class Use>
void ForEachRun(const UILabel& label, float scale, engine::Rect place, Use use) {
    const int size = std::max(int(std::lround(float(label.fontSize) * scale)), 1);
    const std::vector<TextLine> lines = LayOut(label.text, size, label.color, label.isWrapped ? place.width : 0);
    const float height = engine::LineHeight(size);
    float y = place.y + (place.height + height * float(lines.size())) / 2;
    for (const TextLine& line : lines) {
        y -= height;
        const float room = place.width - line.width;
        const float x = place.x + (label.align == "left" ? 0 : label.align == "right" ? room : room / 2);
        for (const TextRun& run : line.runs) use(run, engine::Vector2{x + run.x, y}, height);
    }
}

}  // namespace

void UILabel::Draw(engine::Canvas& canvas, engine::Rect place) {
    ForEachRun(*this, place.height / height, place, [&](const TextRun& run, engine::Vector2 at, float high) {
        const float raised = run.isRaised ? high / 3 : 0;
        canvas.Text({at.x, at.y + raised}, run.text, run.size, run.color);
        if (run.isUnderlined) canvas.Fill({at.x, at.y + high * 0.1f, run.width, 1}, run.color);
    });
}

engine::Vector2 UILabel::PrintedSize() const {
    engine::Vector2 whole;
    for (const TextLine& line : LayOut(text, fontSize, color, isWrapped ? width : 0)) {
        whole = {std::max(whole.x, line.width), whole.y + engine::LineHeight(fontSize)};
    }
    return whole;
}

std::string UILabel::LinkAt(engine::Vector2 point) const {
    std::string link;
    ForEachRun(*this, 1, {-width / 2, -height / 2, width, height},
               [&](const TextRun& run, engine::Vector2 at, float high) {
                   if (engine::Rect{at.x, at.y, run.width, high}.Contains(point)) link = run.link;
               });
    return link;
}

void UIPanel::Declare(engine::Declaration& declare) { declare.Field("depth", &UIPanel::depth); }
