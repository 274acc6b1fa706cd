// The letters of the game: how much room they take, and how they look. Nothing here needs a window.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

/// Takes the next letter from the text. What is no UTF-8 becomes U+FFFD.
char32_t TakeLetter(std::string_view& text);

/// How far it is to where the next letter begins.
float Advance(char32_t letter, int size);
float LineHeight(int size);
/// How large a text is. Lines end at line feeds.
Vector2 MeasureText(std::string_view text, int size);

struct LetterPicture {
    int left = 0, low = 0;  // where it begins, from the left end of the line's foot
    int width = 0, height = 0;
    std::vector<std::uint8_t> cover;  // how much of each pixel is covered, row by row from the top

    std::uint8_t At(int x, int y) const {
        const bool isInside = x >= 0 && y >= 0 && x < width && y < height;
        return isInside ? cover[std::size_t(y * width + x)] : 0;
    }
};
/// Without pixels when there is nothing to see.
LetterPicture DrawLetter(char32_t letter, int size);

}  // namespace engine
