#include "engine/LetterSheet.h"

#include <utility>

#include "engine/Font.h"

namespace engine {
namespace {

/// How white a pixel is, and how much of it is covered. A dark rim is covered, but not white.
struct Pixel {
    std::uint8_t light, cover;
};

constexpr int rimPart = 24;       // of the letter's size
constexpr float rimCover = 0.8f;  // lets a little shine through

}  // namespace

LetterSheet::LetterSheet() {
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RG8, side, side, 0, GL_RG, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    constexpr GLint channels[] = {GL_RED, GL_RED, GL_RED, GL_GREEN};
    glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, channels);
    Clear();
}

LetterSheet::~LetterSheet() { glDeleteTextures(1, &texture); }

void LetterSheet::Clear() {
    letters.clear();
    constexpr int spot = 3;
    constexpr Pixel white[spot * spot] = {{255, 255}, {255, 255}, {255, 255}, {255, 255}, {255, 255},
                                          {255, 255}, {255, 255}, {255, 255}, {255, 255}};
    glBindTexture(GL_TEXTURE_2D, texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, spot, spot, GL_RG, GL_UNSIGNED_BYTE, white);
    x = rowHeight = spot;
    y = 0;
}

const LetterSheet::Letter* LetterSheet::Find(char32_t letter, int size, bool isOutlined) {
    const std::uint64_t key = std::uint64_t(size) << 33 | std::uint64_t(isOutlined) << 32 | letter;
    const auto found = letters.find(key);
    if (found != letters.end()) return &found->second;
    const std::optional<Letter> made = Make(letter, size, isOutlined);
    return made ? &letters.emplace(key, *made).first->second : nullptr;
}

std::optional<LetterSheet::Letter> LetterSheet::Make(char32_t letter, int size, bool isOutlined) {
    const LetterPicture drawn = DrawLetter(letter, size);
    if (drawn.width == 0) return Letter{};
    const int rim = isOutlined ? std::max(size / rimPart, 1) : 0;
    const int border = rim + 1;  // keeps the neighbours away when it is drawn turned or leaning
    const int width = drawn.width + 2 * border, height = drawn.height + 2 * border;
    const std::optional<Vector2> corner = TakeRoom(width, height);
    if (!corner) return {};

    std::vector<Pixel> pixels;
    for (int row = -border; row < height - border; ++row) {
        for (int column = -border; column < width - border; ++column) {
            const std::uint8_t own = drawn.At(column, row);
            std::uint8_t near = 0;
            for (int up = -rim; up <= rim; ++up) {
                for (int right = -rim; right <= rim; ++right) {
                    if (up * up + right * right <= rim * rim + 1)
                        near = std::max(near, drawn.At(column + right, row + up));
                }
            }
            pixels.push_back(
                {isOutlined ? own : std::uint8_t(255), std::max(own, std::uint8_t(float(near) * rimCover))});
        }
    }
    glBindTexture(GL_TEXTURE_2D, texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, GLint(corner->x), GLint(corner->y), width, height, GL_RG, GL_UNSIGNED_BYTE,
                    pixels.data());
    return Letter{{float(drawn.left - border), float(drawn.low - border), float(width), float(height)},
                  {corner->x / side, corner->y / side, float(width) / side, float(height) / side}};
}

std::optional<Vector2> LetterSheet::TakeRoom(int width, int height) {
    if (x + width > side) {
        x = 0;
        y += std::exchange(rowHeight, 0);
    }
    if (y + height > side) return {};
    rowHeight = std::max(rowHeight, height);
    x += width;
    return Vector2{float(x - width), float(y)};
}

}  // namespace engine
