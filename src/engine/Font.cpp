#include "engine/Font.h"

#include <SDL2/SDL_ttf.h>

#include <map>
#include <unordered_map>

#include "engine/Log.h"

namespace engine {
namespace {

constexpr const char* fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int smallest = 6, largest = 200;

class Letters {
public:
    Letters() {
        TTF_Init();
        Clear();
    }
    ~Letters() {
        for (const auto& [size, font] : fonts) TTF_CloseFont(font);
        TTF_Quit();
    }

    const Glyph& Get(char32_t letter, int size) {
        size = std::clamp(size, smallest, largest);
        const std::uint64_t key = std::uint64_t(size) << 32 | letter;
        const auto found = glyphs.find(key);
        if (found != glyphs.end()) return found->second;
        const Glyph made = Make(letter, size);  // may clear them all
        return glyphs[key] = made;
    }

    float LineHeight(int size) {
        TTF_Font* const font = Font(std::clamp(size, smallest, largest));
        return font ? float(TTF_FontHeight(font)) : float(size);
    }

    GlyphSheet sheet;

private:
    /// Nothing when there is no font on this machine.
    TTF_Font* Font(int size) {
        const auto [entry, isNew] = fonts.try_emplace(size);
        if (isNew) entry->second = TTF_OpenFont(fontFile, size);
        if (isNew && !entry->second) log::Error("no text can be shown: {}", TTF_GetError());
        return entry->second;
    }

    /// A disc with a smooth rim: the corners of frames are quarters of it.
    Glyph MakeDisc(int size) {
        Glyph glyph{float(size), 0, 0, 0, 0};
        Place(glyph, size, size);
        const float radius = float(size) / 2;
        for (int y = 0; y < size; ++y) {
            for (int x = 0; x < size; ++x) {
                const float far = std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius);
                const auto alpha = std::uint32_t(std::clamp(radius + 0.5f - far, 0.f, 1.f) * 255);
                sheet.pixels[std::size_t(glyph.y + y) * GlyphSheet::side + std::size_t(glyph.x + x)] =
                    alpha << 24 | 0xFFFFFF;
            }
        }
        ++sheet.version;
        return glyph;
    }

    Glyph Make(char32_t letter, int size) {
        if (letter == discLetter) return MakeDisc(size);
        TTF_Font* const font = Font(size);
        int advance = 0;
        if (!font || TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, nullptr, &advance)) {
            return {float(size) / 2, 0, 0, 0, 0};
        }
        Glyph glyph{float(advance), 0, 0, 0, 0};
        SDL_Surface* const drawn =
            letter > ' ' ? TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}) : nullptr;
        if (!drawn) return glyph;
        Place(glyph, drawn->w, drawn->h);
        for (int y = 0; y < drawn->h; ++y) {
            const auto* const row =
                reinterpret_cast<const std::uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
            std::copy_n(row, drawn->w,
                        &sheet.pixels[std::size_t(glyph.y + y) * GlyphSheet::side + std::size_t(glyph.x)]);
        }
        SDL_FreeSurface(drawn);
        ++sheet.version;
        return glyph;
    }

    /// In rows from the top. A full sheet begins anew: what is still needed comes back with the next frame.
    void Place(Glyph& glyph, int width, int height) {
        if (x + width + 1 > GlyphSheet::side) {
            x = 0;
            y += rowHeight + 1;
            rowHeight = 0;
        }
        if (y + height + 1 > GlyphSheet::side) Clear();
        glyph.x = x;
        glyph.y = y;
        glyph.width = float(width);
        glyph.height = float(height);
        x += width + 1;
        rowHeight = std::max(rowHeight, height);
    }

    void Clear() {
        glyphs.clear();
        std::fill(sheet.pixels.begin(), sheet.pixels.end(), 0);
        for (const int solid : {0, 1, GlyphSheet::side, GlyphSheet::side + 1}) sheet.pixels[std::size_t(solid)] = ~0u;
        x = 3;
        y = 0;
        rowHeight = 2;
    }

    std::map<int, TTF_Font*> fonts;
    std::unordered_map<std::uint64_t, Glyph> glyphs;  // by size and letter
    int x = 0, y = 0, rowHeight = 0;
};

Letters& TheLetters() {
    static Letters letters;
    return letters;
}

}  // namespace

const Glyph& GlyphOf(char32_t letter, int size) { return TheLetters().Get(letter, size); }
float LineHeight(int size) { return TheLetters().LineHeight(size); }
const GlyphSheet& TheGlyphSheet() { return TheLetters().sheet; }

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
    const float height = LineHeight(size);
    Vector2 whole{0, height};
    for (float width = 0; !text.empty();) {
        const char32_t letter = TakeLetter(text);
        if (letter == '\n') {
            width = 0;
            whole.y += height;
            continue;
        }
        if (letter != '\r') width += GlyphOf(letter, size).advance;
        whole.x = std::max(whole.x, width);
    }
    return whole;
}

}  // namespace engine
