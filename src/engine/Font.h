// Letters as pictures: all of them, in every size that was asked for, lie in one large picture, so that a whole screen
// of text is drawn at once. Texts are measured without any window.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

struct Glyph {
    float advance = 0;            // to where the next letter begins
    float width = 0, height = 0;  // of its picture; 0 when there is nothing to see
    int x = 0, y = 0;             // of its left top corner in the large picture
};

inline constexpr char32_t discLetter = 1;  // a disc instead of a letter
const Glyph& GlyphOf(char32_t letter, int size);
float LineHeight(int size);

/// How large a text is. Lines end at line feeds.
Vector2 MeasureText(std::string_view text, int size);

/// Takes the next letter from the text. What is no UTF-8 becomes U+FFFD.
char32_t TakeLetter(std::string_view& text);

/// The large picture: white letters, four bytes a pixel. Its left top pixel is solid, for areas without a picture.
struct GlyphSheet {
    static constexpr int side = 2048;
    std::vector<std::uint32_t> pixels = std::vector<std::uint32_t>(std::size_t(side) * side);
    int version = 1;  // grows with each new letter
};
const GlyphSheet& TheGlyphSheet();

}  // namespace engine
