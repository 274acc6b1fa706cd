// Every letter that was drawn lately, in one texture, so that a whole screen of text is drawn at once.
#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>

#include "engine/Math.h"
#include "engine/OpenGl.h"

namespace engine {

class LetterSheet {
public:
    /// In pixels. It has room for twice as much as the largest usual window can show.
    static constexpr int side = 4096;
    /// A white spot, for areas without a picture; as everywhere here, in parts of the whole texture.
    static constexpr Rect solid{1.5f / side, 1.5f / side, 0, 0};

    struct Letter {
        Rect place;  // in pixels, from the left end of the line's foot; empty when there is nothing to see
        Rect part;   // of the texture, from its left top
    };

    LetterSheet();
    ~LetterSheet();
    LetterSheet(const LetterSheet&) = delete;

    GLuint Texture() const { return texture; }

    /// With a dark rim, if it is outlined. Nothing when the sheet is full: then what was taken from it must be drawn,
    /// and Clear makes room.
    const Letter* Find(char32_t letter, int size, bool isOutlined);
    void Clear();

private:
    std::optional<Letter> Make(char32_t letter, int size, bool isOutlined);
    /// Where a picture of that size has room, in rows from the top.
    std::optional<Vector2> TakeRoom(int width, int height);

    GLuint texture = 0;
    std::unordered_map<std::uint64_t, Letter> letters;
    int x = 0, y = 0, rowHeight = 0;  // where the next one goes
};

}  // namespace engine
