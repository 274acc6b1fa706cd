#include "engine/Font.h"

#include <SDL2/SDL_ttf.h>

#include <map>
#include <unordered_map>

#include "engine/Log.h"

namespace engine {
namespace {

constexpr const char* fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int smallest = 6, largest = 200;

/// The font in one size.
class SizedFont {
public:
    explicit SizedFont(int size) : size(size), font(TTF_OpenFont(fontFile, size)) {
        if (!font) log::Error("no text can be shown: {}", TTF_GetError());
    }
    ~SizedFont() {
        if (font) TTF_CloseFont(font);
    }
    SizedFont(const SizedFont&) = delete;

    float Height() const { return float(font ? TTF_FontHeight(font) : size); }

    float Advance(char32_t letter) {
        const auto [entry, isNew] = advances.try_emplace(letter, float(size) / 2);
        int advance = 0;
        if (isNew && font && !TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, nullptr, &advance)) {
            entry->second = float(advance);
        }
        return entry->second;
    }

    /// As tall as the line; nothing for blanks.
    SDL_Surface* Draw(char32_t letter) const {
        return font && letter > ' ' ? TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}) : nullptr;
    }

private:
    const int size;
    TTF_Font* const font;
    std::unordered_map<char32_t, float> advances;
};

SizedFont& FontOf(int size) {
    struct Library {
        Library() { TTF_Init(); }
        ~Library() { TTF_Quit(); }
    };
    static const Library library;
    static std::map<int, SizedFont> fonts;
    size = std::clamp(size, smallest, largest);
    return fonts.try_emplace(size, size).first->second;
}

}  // namespace

float Advance(char32_t letter, int size) { return FontOf(size).Advance(letter); }
float LineHeight(int size) { return FontOf(size).Height(); }

LetterPicture DrawLetter(char32_t letter, int size) {
    SDL_Surface* const drawn = FontOf(size).Draw(letter);
    if (!drawn) return {};
    const auto cover = [&](int x, int y) {
        return static_cast<const std::uint8_t*>(drawn->pixels)[y * drawn->pitch + x * 4 + 3];
    };
    // Only the part with something in it.
    int left = drawn->w, right = 0, top = drawn->h, low = 0;
    for (int y = 0; y < drawn->h; ++y) {
        for (int x = 0; x < drawn->w; ++x) {
            if (cover(x, y) == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), low = y + 1;
        }
    }
    LetterPicture picture;
    if (left < right) {
        picture = {left, drawn->h - low, right - left, low - top, {}};
        for (int y = top; y < low; ++y) {
            for (int x = left; x < right; ++x) picture.cover.push_back(cover(x, y));
        }
    }
    SDL_FreeSurface(drawn);
    return picture;
}

char32_t TakeLetter(std::string_view& text) {
    const auto head = std::uint8_t(text.front());
    std::size_t length = 1;
    char32_t letter = head;
    if (head >= 0xC2 && head < 0xF5) {
        length = head < 0xE0 ? 2 : head < 0xF0 ? 3 : 4;
        letter = head & (0x7Fu >> length);
        for (std::size_t i = 1; i < length; ++i) {
            const bool isNext = i < text.size() && (text[i] & 0xC0) == 0x80;
            if (!isNext) {
                text.remove_prefix(1);
                return U'\uFFFD';
            }
            letter = letter << 6 | (std::uint8_t(text[i]) & 0x3F);
        }
    } else if (head >= 0x80) {
        letter = U'\uFFFD';
    }
    text.remove_prefix(length);
    return letter;
}

Vector2 MeasureText(std::string_view text, int size) {
    if (text.empty()) return {};
    SizedFont& font = FontOf(size);
    Vector2 whole{0, font.Height()};
    for (float width = 0; !text.empty();) {
        const char32_t letter = TakeLetter(text);
        if (letter == '\n') {
            width = 0;
            whole.y += font.Height();
            continue;
        }
        if (letter != '\r') width += font.Advance(letter);
        whole.x = std::max(whole.x, width);
    }
    return whole;
}

}  // namespace engine
