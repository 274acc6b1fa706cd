// Where the game is drawn: a window, or a picture in memory. The same code draws both. Places are pixels from the left
// bottom.
#pragma once

#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/Font.h"
#include "engine/Input.h"
#include "engine/Math.h"

namespace engine {

class SolidBatch;

class Canvas {
public:
    /// A window, or an unseen picture; one at a time. Throws std::runtime_error when there can be none.
    Canvas(const char* title, int width, int height, bool isWindow);
    ~Canvas();

    /// In pixels.
    Vector2 Size() const;

    void Clear(Color color);

    /// What is drawn from now on shows only inside the place.
    void Clip(Rect place);
    void EndClip();

    /// Whether what is drawn from now on has no colours.
    void SetGray(bool isGray);
    /// What is drawn from now on is turned around that point, counterclockwise.
    void Turn(Vector2 center, float degrees);
    void EndTurn() { Turn({}, 0); }

    struct Corner {
        Vector2 position;
        Color color;
    };
    void Triangle(Corner a, Corner b, Corner c);
    void Fill(Rect place, Color color) { Fill(place, color, color); }
    void Fill(Rect place, Color top, Color bottom);
    /// A quarter of a disc that fills the place; it is the upper one, the right one, or both.
    void Quarter(Rect place, bool isRight, bool isUpper, Color top, Color bottom);
    /// One line of text, from the left end of its foot.
    void Text(Vector2 leftBottom, std::string_view text, int size, Color color) {
        Text(leftBottom, text, size, color, color, false);
    }
    void Text(Vector2 leftBottom, std::string_view text, int size, Color top, Color bottom, bool isItalic);
    /// The picture in content/PATH, stretched; false when there is none.
    bool Picture(Rect place, const std::string& path, Color tint);
    /// What is drawn with it comes over all that was drawn before.
    SolidBatch& Solids();

    /// Shows what was drawn.
    void Present();
    bool SavePicture(const std::filesystem::path& file);

    /// Takes in what the player did since the last call. False when the window was closed.
    bool ReadInput(Input& input);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

}  // namespace engine
