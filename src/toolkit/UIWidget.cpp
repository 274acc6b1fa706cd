#include "toolkit/UIWidget.h"

#include "engine/ActiveList.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "toolkit/Theme.h"

using engine::Rect;
using engine::Vector2;

namespace {

engine::ActiveList<UIWidget> activeWidgets;

constexpr float smallest = 0.65f;  // of its size: a text that has no room

}  // namespace

const std::vector<engine::Ref<UIWidget>>& ActiveWidgets() { return activeWidgets.All(); }

void UIWidget::Declare(engine::Declaration& declare) {
    declare.Field("color", &UIWidget::color);
    declare.Field("depth", &UIWidget::depth);
    declare.Field("width", &UIWidget::width);
    declare.Field("height", &UIWidget::height);
}

void UIWidget::Enabled() { activeWidgets.Add(*this); }
void UIWidget::Disabled() { activeWidgets.Remove(*this); }

void UISprite::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("sprite", &UISprite::spriteName);
    declare.Field("fill", &UISprite::fill);
}

void UISprite::Draw(engine::Canvas& canvas, Rect place) {
    place.width *= std::clamp(fill, 0.f, 1.f);
    if (place.width >= 1) Theme::DrawSprite(canvas, spriteName, place, ShownColor());
}

void UITexture::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("texture", &UITexture::texture);
}

void UITexture::SetTexture(const std::string& path) {
    if (Theme::HasPicture(path)) texture = path;
}

void UITexture::Draw(engine::Canvas& canvas, Rect place) { Theme::DrawTexture(canvas, texture, place, ShownColor()); }

std::function<std::string(const std::string& key)> UILabel::translate;

void UILabel::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("text", &UILabel::text);
    declare.Field("key", &UILabel::key);
    declare.Field("size", &UILabel::fontSize);
    declare.Field("align", &UILabel::align);
    declare.Field("valign", &UILabel::valign);
    declare.Field("wrap", &UILabel::isWrapped);
    declare.Field("fit", &UILabel::isFitted);
    declare.Field("bottom", &UILabel::bottomColor);
    declare.Field("outline", &UILabel::isOutlined);
}

void UILabel::Created() {
    if (!key.empty() && text.empty()) text = translate ? translate(key) : key;
}

const std::vector<TextLine>& UILabel::Lines(float scale) const {
    const int size = std::max(int(std::lround(float(fontSize) * scale)), 1);
    const float room = isWrapped ? width * scale : 0;
    if (laid && laid->wantedSize == size && laid->width == room && laid->text == text) return laid->lines;
    laid = {text, size, room, size, LayOut(text, size, room)};
    const auto hasNoRoom = [&] {
        const float high = engine::LineHeight(laid->size) * float(laid->lines.size());
        const auto isLong = [&](const TextLine& line) { return line.width > width * scale; };
        return (isWrapped && high > height * scale) || std::any_of(laid->lines.begin(), laid->lines.end(), isLong);
    };
    while (isFitted && laid->size > size * smallest && hasNoRoom()) laid->lines = LayOut(text, --laid->size, room);
    return laid->lines;
}

/// Calls with each run, the left bottom corner of its line, and the height of the line.
template <class Use>
void UILabel::ForEachRun(float scale, Rect place, const Use& use) const {
    const std::vector<TextLine>& lines = Lines(scale);
    if (lines.empty()) return;
    const float high = engine::LineHeight(laid->size), all = high * float(lines.size());
    float y = place.y + (valign == "top" ? place.height : valign == "bottom" ? all : (place.height + all) / 2);
    for (const TextLine& line : lines) {
        y -= high;
        const float room = place.width - line.width;
        const float x = place.x + (align == "left" ? 0 : align == "right" ? room : room / 2);
        for (const TextRun& run : line.runs) use(run, Vector2{x + run.x, y}, high);
    }
}

void UILabel::Draw(engine::Canvas& canvas, Rect place) {
    const engine::Color shown = ShownColor();
    ForEachRun(place.height / height, place, [&](const TextRun& run, Vector2 at, float high) {
        engine::Color top = run.color ? *run.color : shown;
        top.a = shown.a;
        for (const Vector2 edge : {Vector2{-1, 0}, Vector2{1, 0}, Vector2{0, -1}, Vector2{1, -2}}) {
            const engine::Color dark{0, 0, 0, top.a * 0.8f};
            if (isOutlined) canvas.Text(at + edge, run.text, run.size, dark, dark, run.isItalic);
        }
        canvas.Text({at.x, at.y + (run.isRaised ? high / 3 : 0)}, run.text, run.size, top, top * bottomColor,
                    run.isItalic);
        if (run.isUnderlined) canvas.Fill({at.x, at.y + high * 0.1f, run.width, 1}, top);
    });
}

Vector2 UILabel::PrintedSize() const {
    Vector2 whole;
    for (const TextLine& line : Lines(1)) {
        whole = {std::max(whole.x, line.width), whole.y + engine::LineHeight(fontSize)};
    }
    return whole;
}

std::string UILabel::LinkAt(Vector2 point) const {
    std::string link;
    ForEachRun(1, Area(), [&](const TextRun& run, Vector2 at, float high) {
        if (Rect{at.x, at.y, run.width, high}.Contains(point)) link = run.link;
    });
    return link;
}

void UIPanel::Declare(engine::Declaration& declare) {
    declare.Field("panelDepth", &UIPanel::depth);
    declare.Field("clip", &UIPanel::clip);
    declare.Field("clipOffset", &UIPanel::clipOffset);
}

std::optional<Rect> BoundsOf(const engine::Node& node) {
    std::optional<Rect> bounds;
    const auto add = [&](Rect area) { bounds = bounds ? Union(*bounds, area) : area; };
    for (const engine::Ref<UIWidget>& widget : node.GetAll<UIWidget>()) {
        if (widget->IsActive()) add(widget->Area());
    }
    const engine::Ref<UIPanel> panel = node.Get<UIPanel>();
    if (panel && panel->IsClipping()) {
        add({panel->clipOffset.x - panel->clip.x / 2, panel->clipOffset.y - panel->clip.y / 2, panel->clip.x,
             panel->clip.y});
    } else {
        for (const engine::Ref<engine::Node>& child : node.Children()) {
            if (!child->IsActive()) continue;
            if (const std::optional<Rect> area = BoundsOf(*child)) add(*area);
        }
    }
    if (!bounds) return {};
    const engine::Vector3 scale = node.localScale, place = node.localPosition;
    return Rect{place.x + bounds->x * scale.x, place.y + bounds->y * scale.y, bounds->width * scale.x,
                bounds->height * scale.y};
}
