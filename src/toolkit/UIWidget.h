// What a screen shows: a rectangle around its node, with a colour and a place in the order of drawing. Labels, sprites
// and textures are widgets.
#pragma once

#include "engine/Canvas.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

class UIWidget : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    engine::Color color;
    int depth = 0;  // within the panel; higher is in front
    float width = 100, height = 40;

    /// Draws itself into that place, in pixels of the canvas.
    virtual void Draw(engine::Canvas& canvas, engine::Rect place) = 0;

    void Enabled() override;
    void Disabled() override;
};

/// All that are active now, in order of activation.
const std::vector<engine::Ref<UIWidget>>& ActiveWidgets();

/// A picture by name. A name without a picture file gets one made by the theme.
class UISprite : public UIWidget {
public:
    static void Declare(engine::Declaration& declare);

    std::string spriteName;

    void Draw(engine::Canvas& canvas, engine::Rect place) override;
};

class UILabel : public UIWidget {
public:
    static void Declare(engine::Declaration& declare);

    std::string text;  // may have marks; see Markup.h
    int fontSize = 24;
    std::string align = "center";  // or left, or right
    bool isWrapped = false;        // at the widget's width

    /// In units of the screen, as it stands now.
    engine::Vector2 PrintedSize() const;
    /// The text of the link there, from the middle of the label; empty when there is none.
    std::string LinkAt(engine::Vector2 point) const;

    void Draw(engine::Canvas& canvas, engine::Rect place) override;
};

/// Its depth orders everything below it among all panels, before any widget's own depth.
class UIPanel : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    int depth = 0;
};
