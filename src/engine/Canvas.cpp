#include "engine/Canvas.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <SDL2/SDL_ttf.h>

#include <map>
#include <stdexcept>
#include <string>

#include "engine/Log.h"

namespace engine {
namespace {

constexpr const char* fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

/// The font in each size that was asked for; nothing when there is none on this machine.
class Fonts {
public:
    Fonts() { TTF_Init(); }
    ~Fonts() {
        for (const auto& [size, font] : fonts) TTF_CloseFont(font);
        TTF_Quit();
    }

    TTF_Font* Get(int size) {
        const auto [entry, isNew] = fonts.try_emplace(size);
        if (isNew) entry->second = TTF_OpenFont(fontFile, size);
        if (isNew && !entry->second) log::Error("no text can be shown: {}", TTF_GetError());
        return entry->second;
    }

private:
    std::map<int, TTF_Font*> fonts;
};

TTF_Font* Font(int size) {
    static Fonts fonts;
    return fonts.Get(size);
}

template <class Use>
void ForEachLine(std::string_view text, Use use) {
    while (!text.empty()) {
        const std::size_t end = text.find('\n');
        use(std::string(text.substr(0, end)));
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
}

Uint8 Byte(float part) { return Uint8(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }
SDL_Color ToSdl(Color color) { return {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a)}; }

}  // namespace

Vector2 MeasureText(std::string_view text, int size) {
    TTF_Font* const font = Font(size);
    Vector2 whole;
    ForEachLine(text, [&](const std::string& line) {
        int width = 0, height = size;
        if (font) TTF_SizeUTF8(font, line.c_str(), &width, &height);
        whole = {std::max(whole.x, float(width)), whole.y + float(height)};
    });
    return whole;
}

struct Canvas::Parts {
    SDL_Window* window = nullptr;
    SDL_Surface* picture = nullptr;
    SDL_Renderer* renderer = nullptr;

    ~Parts() {
        if (renderer) SDL_DestroyRenderer(renderer);
        if (picture) SDL_FreeSurface(picture);
        if (window) SDL_DestroyWindow(window);
    }
};

Canvas::Canvas(const char* title, int width, int height, bool isWindow) : parts(std::make_unique<Parts>()) {
    if (isWindow) {
        if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
        parts->window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                         SDL_WINDOW_RESIZABLE);
        if (parts->window) parts->renderer = SDL_CreateRenderer(parts->window, -1, SDL_RENDERER_PRESENTVSYNC);
    } else {
        parts->picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
        if (parts->picture) parts->renderer = SDL_CreateSoftwareRenderer(parts->picture);
    }
    if (!parts->renderer) throw std::runtime_error(SDL_GetError());
    SDL_SetRenderDrawBlendMode(parts->renderer, SDL_BLENDMODE_BLEND);
}

Canvas::~Canvas() = default;

Vector2 Canvas::Size() const {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(parts->renderer, &width, &height);
    return {float(width), float(height)};
}

void Canvas::Clear(Color color) {
    const SDL_Color drawn = ToSdl(color);
    SDL_SetRenderDrawColor(parts->renderer, drawn.r, drawn.g, drawn.b, 255);
    SDL_RenderClear(parts->renderer);
}

void Canvas::Fill(Rect place, Color color) {
    const SDL_Color drawn = ToSdl(color);
    const SDL_FRect target{place.x, Size().y - place.y - place.height, place.width, place.height};
    SDL_SetRenderDrawColor(parts->renderer, drawn.r, drawn.g, drawn.b, drawn.a);
    SDL_RenderFillRectF(parts->renderer, &target);
}

void Canvas::Text(Vector2 leftBottom, std::string_view text, int size, Color color) {
    TTF_Font* const font = Font(size);
    if (!font) return;
    float top = Size().y - leftBottom.y - MeasureText(text, size).y;
    ForEachLine(text, [&](const std::string& line) {
        SDL_Surface* const drawn = TTF_RenderUTF8_Blended(font, line.c_str(), ToSdl(color));
        if (!drawn) return;
        SDL_Texture* const texture = SDL_CreateTextureFromSurface(parts->renderer, drawn);
        const SDL_FRect target{leftBottom.x, top, float(drawn->w), float(drawn->h)};
        SDL_RenderCopyF(parts->renderer, texture, nullptr, &target);
        top += float(drawn->h);
        SDL_DestroyTexture(texture);
        SDL_FreeSurface(drawn);
    });
}

void Canvas::Present() { SDL_RenderPresent(parts->renderer); }

bool Canvas::SavePicture(const std::filesystem::path& file) const {
    const Vector2 size = Size();
    SDL_Surface* const read = SDL_CreateRGBSurfaceWithFormat(0, int(size.x), int(size.y), 32, SDL_PIXELFORMAT_RGBA32);
    const bool isSaved =
        read && !SDL_RenderReadPixels(parts->renderer, nullptr, read->format->format, read->pixels, read->pitch) &&
        !IMG_SavePNG(read, file.c_str());
    SDL_FreeSurface(read);
    return isSaved;
}

bool Canvas::ReadInput(Input& input) {
    bool goesOn = true;
    const auto place = [size = Size()](int x, int y) { return Vector2{float(x), size.y - float(y)}; };
    for (SDL_Event event; parts->window && SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT: goesOn = false; break;
            case SDL_MOUSEBUTTONDOWN: input.Press(0, place(event.button.x, event.button.y)); break;
            case SDL_MOUSEMOTION: input.Move(0, place(event.motion.x, event.motion.y)); break;
            case SDL_MOUSEBUTTONUP: input.Release(0); break;
            case SDL_KEYDOWN:
                input.PressKey(SDL_GetKeyName(event.key.keysym.sym));
                if (event.key.keysym.sym == SDLK_BACKSPACE) input.Type("\b");
                if (event.key.keysym.sym == SDLK_RETURN) input.Type("\n");
                break;
            case SDL_KEYUP: input.ReleaseKey(SDL_GetKeyName(event.key.keysym.sym)); break;
            case SDL_TEXTINPUT: input.Type(event.text.text); break;
            default: break;
        }
    }
    return goesOn;
}

}  // namespace engine
