// What a screen shows: a rectangle around its node, with a colour and a place in the order of drawing. Labels, sprites
// and textures are widgets.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Collider.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"
#include "toolkit/Markup.h"

class UIWidget : public engine::Component, public engine::OnScreen {
public:
    static void Declare(engine::Declaration& declare);

    engine::Color color;
    int depth = 0;  // within the panel; higher is in front
    float width = 100, height = 40;
    /// What a button adds to the colour while it is pressed or asleep.
    engine::Color shade;

    /// Draws itself into that place, in pixels of the canvas.
    virtual void Draw(engine::Canvas& canvas, engine::Rect place) = 0;
    /// What it covers when it is drawn there: shadows and long texts reach beyond the place.
    virtual engine::Rect Reach(engine::Rect place) const;
    /// Where it hides all that lies behind it when it is drawn there; only large ones need to tell.
    virtual engine::Rect SolidPart(engine::Rect) const { return {}; }
    /// Around the node, in units of the screen.
    virtual engine::Rect Area() const { return {-width / 2, -height / 2, width, height}; }

    engine::Color ShownColor() const { return color * shade; }

    void Enabled() override;
    void Disabled() override;
};

/// All that are active now, in order of activation.
const std::vector<engine::Ref<UIWidget>>& ActiveWidgets();

/// A picture by name. A name without a picture file gets one made by the theme, and no name draws nothing.
class UISprite : public UIWidget {
public:
    static void Declare(engine::Declaration& declare);

    std::string spriteName;
    float fill = 1;  // how much of it shows, from the left

    void Draw(engine::Canvas& canvas, engine::Rect place) override;
    engine::Rect SolidPart(engine::Rect place) const override;
};

/// A picture by its path in content/. A missing one keeps the one before.
class UITexture : public UIWidget {
public:
    static void Declare(engine::Declaration& declare);

    void SetTexture(const std::string& path);
    const std::string& Texture() const { return texture; }

    void Draw(engine::Canvas& canvas, engine::Rect place) override;

private:
    std::string texture;
};

class UILabel : public UIWidget {
public:
    static void Declare(engine::Declaration& declare);

    std::string text;  // may have marks; see Markup.h
    int fontSize = 24;
    std::string align = "center";   // or left, or right
    std::string valign = "center";  // or top, or bottom
    bool isWrapped = false;         // at the widget's width
    bool isFitted = false;          // each line gets smaller where it has no room, then ends in "…"
    bool isTyped = false;           // by the player: shown as it stands, in one line
    /// With a number, only as many lines show as have room, and so many come after them.
    std::optional<int> linesBelow;
    engine::Color bottomColor;  // the letters fade to it downwards
    bool isOutlined = false;    // for texts over the scene

    /// In units of the screen, as it stands now.
    engine::Vector2 PrintedSize() const;
    int LineCount() const { return int(Lines(1).size()); }
    /// Where that part of a typed text stands when the label is drawn there, by its bytes.
    engine::Rect PlaceOf(std::size_t from, std::size_t to, engine::Rect place) const;
    /// The text of the link there, from the middle of the label; empty when there is none.
    std::string LinkAt(engine::Vector2 point) const;

    void Created() override;
    void Draw(engine::Canvas& canvas, engine::Rect place) override;
    engine::Rect Reach(engine::Rect place) const override;

    /// A width that a layout names is one for the text to fit in. All other labels have some width, too.
    struct NamedWidth {
        friend bool ReadValue(NamedWidth&, std::string_view text, const engine::Node& from);
    };

    /// Gives the text of a key; layouts name texts by their keys.
    static std::function<std::string(const std::string& key)> translate;

private:
    /// The lines, laid out anew only when something has changed.
    const std::vector<TextLine>& Lines(float scale) const;

    template <class Use>
    void ForEachRun(float scale, engine::Rect place, const Use& use) const;

    struct Laid {
        std::string text;
        int wantedSize;
        float width;
        int size;
        std::vector<TextLine> lines;
    };
    mutable std::optional<Laid> laid;
    std::string key;

    NamedWidth namedWidth;
};

/// Its depth orders everything below it among all panels, before any widget's own depth.
class UIPanel : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    int depth = 0;
    /// With a size, what lies outside is neither seen nor touched.
    engine::Vector2 clip;
    engine::Vector2 clipOffset;  // the middle of what is seen

    bool IsClipping() const { return IsEnabled() && clip.x > 0 && clip.y > 0; }
};

/// The outermost panel around the node is its screen; without any, all of the scene.
engine::Node& ScreenOf(const engine::Node& node);

/// How far the widgets from the node down reach from its own place, in units of its parent; nothing without any. Those
/// that are switched off keep their room.
std::optional<engine::Rect> ExtentOf(const engine::Node& node);
/// The same in the space of its parent.
std::optional<engine::Rect> BoundsOf(const engine::Node& node);
