// What a screen shows: a rectangle around its node, with a colour and a place in the order of drawing. Labels, sprites
// and textures are widgets.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"
#include "toolkit/Markup.h"

class UIWidget : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    engine::Color color;
    int depth = 0;  // within the panel; higher is in front
    float width = 100, height = 40;
    /// What a button adds to the colour while it is pressed or asleep.
    engine::Color shade;

    /// Draws itself into that place, in pixels of the canvas.
    virtual void Draw(engine::Canvas& canvas, engine::Rect place) = 0;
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
    bool isFitted = false;          // smaller where the text has no room
    engine::Color bottomColor;      // the letters fade to it downwards
    bool isOutlined = false;        // for texts over the scene

    /// In units of the screen, as it stands now.
    engine::Vector2 PrintedSize() const;
    /// The text of the link there, from the middle of the label; empty when there is none.
    std::string LinkAt(engine::Vector2 point) const;

    void Created() override;
    void Draw(engine::Canvas& canvas, engine::Rect place) override;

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
};

/// Its depth orders everything below it among all panels, before any widget's own depth.
class UIPanel : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    int depth = 0;
    /// With a size, what lies outside is neither seen nor touched.
    engine::Vector2 clip;
    engine::Vector2 clipOffset;  // the middle of what is seen

    bool IsClipping() const { return clip.x > 0 && clip.y > 0; }
};

/// What the active widgets from the node down cover, in the space of its parent; nothing without any.
std::optional<engine::Rect> BoundsOf(const engine::Node& node);
