#include "toolkit/UIWidget.h"

#include <span>

#include "engine/ActiveList.h"
#include "engine/Font.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/Theme.h"
#include "toolkit/UICamera.h"

using engine::Rect;
using engine::Vector2;

namespace {

engine::ActiveList<UIWidget> activeWidgets;

/// Pure red and green, which tell too little from enough, are hard to read on dark windows.
engine::Color Readable(engine::Color color) {
    if (color.r == 1 && color.g == 0 && color.b <= 0.2f) return {1, 0.48f, 0.48f};
    if (color == engine::Color{0, 1, 0}) return {0.49f, 0.88f, 0.44f};
    return color;
}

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

Rect UIWidget::Reach(Rect place) const {
    constexpr float shadow = 24;
    return {place.x - shadow, place.y - shadow, place.width + 2 * shadow, place.height + 2 * shadow};
}

void UISprite::Declare(engine::Declaration& declare) {
    UIWidget::Declare(declare);
    declare.Field("sprite", &UISprite::spriteName);
    declare.Field("fill", &UISprite::fill);
}

void UISprite::Draw(engine::Canvas& canvas, Rect place) {
    place.width *= std::clamp(fill, 0.f, 1.f);
    if (place.width >= 1) Theme::DrawSprite(canvas, spriteName, place, ShownColor());
}

Rect UISprite::SolidPart(Rect place) const {
    return fill < 1 ? Rect() : Theme::SolidPart(spriteName, place, ShownColor());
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

bool ReadValue(UILabel::NamedWidth&, std::string_view text, const engine::Node& from) {
    const engine::Ref<UILabel> label = from.Get<UILabel>();
    label->isFitted = true;
    return engine::ReadValue(label->width, text, from);
}

void UILabel::Declare(engine::Declaration& declare) {
    declare.Field("width", &UILabel::namedWidth);  // before the one that all widgets have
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
    const int size = std::max(int(std::lround(float(fontSize) * scale)), 1), smallest = (size * 2 + 2) / 3;
    const float room = isWrapped || isFitted ? width * scale : 0;
    if (laid && laid->wantedSize == size && laid->width == room && laid->text == text) return laid->lines;
    laid = {text, size, room, size, isTyped ? LayOutPlain(text, size) : LayOut(text, size, isWrapped ? room : 0)};
    if (!isFitted || isWrapped || isTyped) return laid->lines;
    const auto isLong = [&](const TextLine& line) { return line.width > room; };
    while (laid->size > smallest && std::ranges::any_of(laid->lines, isLong)) laid->lines = LayOut(text, --laid->size);
    for (TextLine& line : laid->lines) Shorten(line, room);
    return laid->lines;
}

/// Calls with each run, the left bottom corner of its line, and the height of the line.
template <class Use>
void UILabel::ForEachRun(float scale, Rect place, const Use& use) const {
    std::span<const TextLine> lines = Lines(scale);
    const float high = engine::LineHeight(laid->size);
    if (linesBelow) {
        lines = lines.first(lines.size() - std::min(std::size_t(std::max(*linesBelow, 0)), lines.size()));
        lines = lines.last(std::min(std::size_t(std::max(place.height / high, 1.f)), lines.size()));
    }
    const float all = high * float(lines.size());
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
        engine::Color top = run.color ? Readable(*run.color) : shown;
        top.a = shown.a;
        canvas.Text({at.x, at.y + (run.isRaised ? high / 3 : 0)}, run.text, run.size, top, top * bottomColor,
                    {run.isItalic, isOutlined});
        if (run.isUnderlined) canvas.Fill({at.x, at.y + high * 0.1f, run.width, 1}, top);
    });
}

Rect UILabel::Reach(Rect place) const {
    Rect all = place;
    ForEachRun(place.height / height, place, [&](const TextRun& run, Vector2 at, float high) {
        all = Union(all, {at.x, at.y, run.width, high * 1.4f});  // some are raised
    });
    return all;
}

Vector2 UILabel::PrintedSize() const {
    Vector2 whole;
    for (const TextLine& line : Lines(1)) {
        whole = {std::max(whole.x, line.width), whole.y + engine::LineHeight(laid->size)};
    }
    return whole;
}

Rect UILabel::PlaceOf(std::size_t from, std::size_t to, Rect place) const {
    Rect part;
    ForEachRun(place.height / height, place, [&](const TextRun& run, Vector2 at, float high) {
        const auto widthUpTo = [&](std::size_t end) {
            return engine::MeasureText(run.text.substr(0, end), run.size).x;
        };
        part = {at.x + widthUpTo(from), at.y, widthUpTo(to) - widthUpTo(from), high};
    });
    return part;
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

engine::Node& ScreenOf(const engine::Node& node) {
    engine::Ref<engine::Node> screen;
    for (engine::Ref<engine::Node> at = node.Parent(); at; at = at->Parent()) {
        if (at->Get<UIPanel>()) screen = at;
    }
    return screen ? *screen : const_cast<engine::Node&>(engine::TheWorld().Scene());
}

std::optional<Rect> ExtentOf(const engine::Node& node) {
    std::optional<Rect> extent;
    const auto add = [&](Rect area) { extent = extent ? Union(*extent, area) : area; };
    for (const engine::Ref<UIWidget>& widget : node.GetAll<UIWidget>()) add(widget->Area());
    const engine::Ref<UIPanel> panel = node.Get<UIPanel>();
    if (panel && panel->IsClipping()) {
        add({panel->clipOffset.x - panel->clip.x / 2, panel->clipOffset.y - panel->clip.y / 2, panel->clip.x,
             panel->clip.y});
    } else {
        for (const engine::Ref<engine::Node>& child : node.Children()) {
            // Some are hidden by being moved away.
            if (!child->IsActive() || std::abs(child->localPosition.z) > UICamera::farthest) continue;
            if (const std::optional<Rect> area = BoundsOf(*child)) add(*area);
        }
    }
    if (!extent) return {};
    const engine::Vector3 scale = node.localScale;
    return Rect{extent->x * scale.x, extent->y * scale.y, extent->width * scale.x, extent->height * scale.y};
}

std::optional<Rect> BoundsOf(const engine::Node& node) {
    std::optional<Rect> bounds = ExtentOf(node);
    if (bounds) bounds->x += node.localPosition.x, bounds->y += node.localPosition.y;
    return bounds;
}
