// What the game is drawn on: the window, or a picture in memory. Places are pixels from the left bottom.
#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Math.h"

namespace engine {

class SolidBatch;
class Window;

/// One lives at a time. Where a top and a bottom colour are asked for, one goes over into the other.
class Canvas {
public:
    /// Both throw std::runtime_error when this machine has no OpenGL 3.3.
    explicit Canvas(Window& window);
    Canvas(int width, int height);
    ~Canvas();

    /// In pixels.
    Vector2 Size() const;

    /// Every picture begins with it.
    void Clear(Color color);

    /// What is drawn from now on shows only inside the place.
    void Clip(Rect place);
    void EndClip();

    /// What is drawn from now on is turned around that point, counterclockwise.
    void Turn(Vector2 center, float degrees);
    void EndTurn() { Turn({}, 0); }

    void Fill(Rect place, Color color) { Fill(place, color, color); }
    void Fill(Rect place, Color top, Color bottom);
    /// With round corners. Its edge is as many pixels wide as it is soft: a shadow has a wide one. What will lie below
    /// something else anyway is left out.
    void Round(Rect place, float radius, Color top, Color bottom, float softness = 1, Rect hidden = {});
    struct Corner {
        Vector2 place;
        Color color;
    };
    void Triangle(Corner a, Corner b, Corner c);

    struct TextStyle {
        bool isItalic = false;
        bool isOutlined = false;  // with a dark rim
    };
    /// One line, from the left end of its foot.
    void Text(Vector2 leftBottom, std::string_view text, int size, Color color) {
        Text(leftBottom, text, size, color, color, {});
    }
    void Text(Vector2 leftBottom, std::string_view text, int size, Color top, Color bottom, TextStyle style);

    /// The picture in content/PATH, stretched; false when there is none.
    bool Picture(Rect place, const std::string& path, Color tint);

    /// Another picture, as wide and high as the place asks for. `paint` draws it with Solids() when the first such
    /// place needs it, as large as it is told; from then on it is kept under that name.
    void Painted(Rect place, const std::string& name, Color tint,
                 const std::function<void(Canvas& canvas, Vector2 size)>& paint);

    /// What is drawn with it comes over all that was drawn before.
    SolidBatch& Solids();

    /// Shows what was drawn, which the processor may still be at while the next picture is made.
    void Present();
    /// Returns when it can be seen, and then at the latest.
    void FinishPicture(std::chrono::steady_clock::time_point then);
    bool SavePicture(const std::filesystem::path& file);
    /// Makes the window's icon of what was drawn into the square at the left bottom.
    void UseAsIcon(int side);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

}  // namespace engine
