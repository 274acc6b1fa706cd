// Where the game is drawn: a window, or a picture in memory. The same code draws both.
#pragma once

#include <filesystem>
#include <memory>
#include <string_view>

#include "engine/Input.h"
#include "engine/Math.h"

namespace engine {

/// How large a text is, without any window. Lines end at line feeds.
Vector2 MeasureText(std::string_view text, int size);

class Canvas {
public:
    /// A window, or an unseen picture. Throws std::runtime_error when there can be none.
    Canvas(const char* title, int width, int height, bool isWindow);
    ~Canvas();

    /// In pixels. Places are pixels from the left bottom.
    Vector2 Size() const;

    void Clear(Color color);
    void Fill(Rect place, Color color);
    void Text(Vector2 leftBottom, std::string_view text, int size, Color color);

    /// Shows what was drawn.
    void Present();
    bool SavePicture(const std::filesystem::path& file) const;

    /// Takes in what the player did since the last call. False when the window was closed.
    bool ReadInput(Input& input);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

}  // namespace engine
