#include "engine/Canvas.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <map>
#include <stdexcept>
#include <string>

#include "engine/Content.h"
#include "engine/Log.h"

namespace engine {
namespace {

Uint8 Byte(float part) { return Uint8(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }
SDL_Color ToSdl(Color color) { return {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a)}; }

}  // namespace

/// Collects triangles of one picture and hands them over together.
struct Canvas::Parts {
    SDL_Window* window = nullptr;
    SDL_Surface* picture = nullptr;
    SDL_Renderer* renderer = nullptr;

    SDL_Texture* letters = nullptr;
    int lettersVersion = 0;
    std::map<std::string, SDL_Texture*> pictures;

    SDL_Texture* drawn = nullptr;  // of the triangles that wait
    std::vector<SDL_Vertex> vertices;
    float height = 0;
    Vector2 turnCenter;
    float sine = 0, cosine = 1;
    bool isGray = false;

    ~Parts() {
        if (renderer) SDL_DestroyRenderer(renderer);  // with its textures
        if (picture) SDL_FreeSurface(picture);
        if (window) SDL_DestroyWindow(window);
    }

    void Flush() {
        if (vertices.empty()) return;
        const GlyphSheet& sheet = TheGlyphSheet();
        if (drawn == letters && lettersVersion != sheet.version) {
            SDL_UpdateTexture(letters, nullptr, sheet.pixels.data(), GlyphSheet::side * 4);
            lettersVersion = sheet.version;
        }
        SDL_RenderGeometry(renderer, drawn, vertices.data(), int(vertices.size()), nullptr, 0);
        vertices.clear();
    }

    void Use(SDL_Texture* texture) {
        if (drawn != texture) Flush();
        drawn = texture;
    }

    void Add(float x, float y, SDL_Color color, Vector2 part) {
        if (isGray) color.r = color.g = color.b = Uint8((color.r * 3 + color.g * 6 + color.b) / 10);
        const float right = x - turnCenter.x, up = y - turnCenter.y;
        vertices.push_back(
            {{turnCenter.x + right * cosine - up * sine, height - turnCenter.y - right * sine - up * cosine},
             color,
             {part.x, part.y}});
    }

    /// Upright, in pixels from the left bottom; `u` and `v` say which part of the picture, from the left top.
    void Quad(Rect place, Rect part, Color top, Color bottom) {
        const float left = place.x, right = place.x + place.width, low = place.y, high = low + place.height;
        const float first = part.x, last = part.x + part.width, up = part.y, down = part.y + part.height;
        const SDL_Color above = ToSdl(top), below = ToSdl(bottom);
        Add(left, high, above, {first, up});
        Add(right, high, above, {last, up});
        Add(right, low, below, {last, down});
        Add(left, high, above, {first, up});
        Add(right, low, below, {last, down});
        Add(left, low, below, {first, down});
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
    parts->letters = SDL_CreateTexture(parts->renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                       GlyphSheet::side, GlyphSheet::side);
    SDL_SetTextureBlendMode(parts->letters, SDL_BLENDMODE_BLEND);
}

Canvas::~Canvas() = default;

Vector2 Canvas::Size() const {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(parts->renderer, &width, &height);
    return {float(width), float(height)};
}

void Canvas::Clear(Color color) {
    const SDL_Color drawn = ToSdl(color);
    parts->height = Size().y;
    parts->vertices.clear();
    SDL_SetRenderDrawColor(parts->renderer, drawn.r, drawn.g, drawn.b, 255);
    SDL_RenderClear(parts->renderer);
}

void Canvas::Clip(Rect place) {
    parts->Flush();
    const SDL_Rect clip{int(place.x), int(parts->height - place.y - place.height), int(place.width), int(place.height)};
    SDL_RenderSetClipRect(parts->renderer, &clip);
}

void Canvas::EndClip() {
    parts->Flush();
    SDL_RenderSetClipRect(parts->renderer, nullptr);
}

void Canvas::SetGray(bool isGray) { parts->isGray = isGray; }

void Canvas::Turn(Vector2 center, float degrees) {
    parts->turnCenter = center;
    parts->sine = std::sin(degrees / degreesPerRadian);
    parts->cosine = std::cos(degrees / degreesPerRadian);
}

// The solid pixel of the letters serves for everything without a picture, so that all of it is drawn together.
constexpr Rect solid{0.5f / GlyphSheet::side, 0.5f / GlyphSheet::side, 0, 0};

void Canvas::Triangle(Corner a, Corner b, Corner c) {
    parts->Use(parts->letters);
    for (const Corner& corner : {a, b, c}) {
        parts->Add(corner.position.x, corner.position.y, ToSdl(corner.color), {solid.x, solid.y});
    }
}

void Canvas::Fill(Rect place, Color top, Color bottom) {
    parts->Use(parts->letters);
    parts->Quad(place, solid, top, bottom);
}

void Canvas::Text(Vector2 leftBottom, std::string_view text, int size, Color top, Color bottom, bool isItalic) {
    parts->Use(parts->letters);
    // Whole pixels keep the letters sharp.
    Vector2 pen{std::round(leftBottom.x), std::round(leftBottom.y)};
    while (!text.empty()) {
        const Glyph& glyph = GlyphOf(TakeLetter(text), size);
        constexpr float side = GlyphSheet::side;
        // A leaning letter is made of slices, each moved by a pixel, which stay as sharp as an upright one.
        const int slices = isItalic ? std::max(int(glyph.height / 5), 1) : 1;
        const float high = glyph.height / float(slices);
        for (int slice = 0; glyph.width > 0 && slice < slices; ++slice) {
            const float from = float(slice) / float(slices), to = float(slice + 1) / float(slices);
            parts->Quad({pen.x + (isItalic ? float(slice) : 0), pen.y + high * float(slice), glyph.width, high},
                        {float(glyph.x) / side, (float(glyph.y) + glyph.height * (1 - to)) / side, glyph.width / side,
                         glyph.height * (to - from) / side},
                        Lerp(bottom, top, to), Lerp(bottom, top, from));
        }
        pen.x += glyph.advance;
    }
}

bool Canvas::Picture(Rect place, const std::string& path, Color tint) {
    const auto [entry, isNew] = parts->pictures.try_emplace(path);
    if (isNew) {
        if (const auto file = ContentFile(path, {".png", ".jpg"})) {
            entry->second = IMG_LoadTexture(parts->renderer, file->c_str());
            if (!entry->second) log::Error("{} can't be shown: {}", file->string(), IMG_GetError());
        }
    }
    if (!entry->second) return false;
    parts->Use(entry->second);
    parts->Quad(place, {0, 0, 1, 1}, tint, tint);
    return true;
}

void Canvas::Present() {
    parts->Flush();
    SDL_RenderPresent(parts->renderer);
}

bool Canvas::SavePicture(const std::filesystem::path& file) {
    parts->Flush();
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
            case SDL_MOUSEMOTION:
                if (event.motion.state)
                    input.Move(0, place(event.motion.x, event.motion.y));
                else
                    input.Point(place(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL: input.Scroll(event.wheel.preciseY); break;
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
