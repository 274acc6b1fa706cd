#include "engine/Canvas.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <map>
#include <stdexcept>
#include <string>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/OpenGl.h"
#include "engine/SolidBatch.h"

namespace engine {
namespace {

constexpr char forCorners[] = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 part;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 at;
out vec4 tint;
void main() {
    gl_Position = vec4(place / size * 2.0 - 1.0, 0, 1);
    at = part;
    tint = color;
})";
constexpr char forPixels[] = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D picture;
out vec4 color;
void main() { color = texture(picture, at) * tint; }
)";

SDL_Window* MakeWindow(const char* title, int width, int height) {
    if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_Window* const window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_OPENGL);
    if (!window) throw std::runtime_error(SDL_GetError());
    return window;
}

GLuint MakeTexture(int width, int height, const void* pixels, GLint whenSmaller) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, whenSmaller);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
    return texture;
}

/// Nothing when the file is no picture.
GLuint LoadPicture(const std::filesystem::path& file) {
    SDL_Surface* const loaded = IMG_Load(file.c_str());
    SDL_Surface* const pixels = loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(loaded);
    if (!pixels) {
        log::Error("{} can't be shown: {}", file.string(), IMG_GetError());
        return 0;
    }
    const GLuint texture = MakeTexture(pixels->w, pixels->h, pixels->pixels, GL_LINEAR_MIPMAP_LINEAR);
    glGenerateMipmap(GL_TEXTURE_2D);
    SDL_FreeSurface(pixels);
    return texture;
}

/// A picture that is drawn into, with how near everything in it is; `samples` for each pixel smooth the edges.
struct Target {
    GLuint frame = 0, colors = 0, depths = 0;

    Target(int width, int height, int samples) {
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        const auto add = [&](GLuint& buffer, GLenum format, GLenum use) {
            glGenRenderbuffers(1, &buffer);
            glBindRenderbuffer(GL_RENDERBUFFER, buffer);
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, use, GL_RENDERBUFFER, buffer);
        };
        add(colors, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        if (samples > 0) add(depths, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    }
    ~Target() {
        glDeleteRenderbuffers(1, &colors);
        glDeleteRenderbuffers(1, &depths);
        glDeleteFramebuffers(1, &frame);
    }
    Target(const Target&) = delete;
};

}  // namespace

/// Collects triangles of one picture and hands them over together.
struct Canvas::Parts {
    struct Corner {
        Vector2 place, part;
        std::uint8_t color[4];
    };

    SDL_Window* const window;
    const GlContext context;
    const GLuint program = MakeProgram(forCorners, forPixels);
    GLuint array = 0, buffer = 0;
    SolidBatch solids;

    int width, height;
    std::optional<Target> fine, whole;  // as it is drawn; with the samples of a pixel as one

    GLuint letters = 0;
    int lettersVersion = 0;
    std::map<std::string, GLuint> pictures;

    GLuint drawn = 0;  // of the triangles that wait
    std::vector<Corner> corners;
    Vector2 turnCenter;
    float sine = 0, cosine = 1;
    bool isGray = false;

    Parts(SDL_Window* window, int width, int height) : window(window), context(window), width(width), height(height) {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &buffer);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        for (const GLuint part : {0, 1, 2}) glEnableVertexAttribArray(part);
        const auto at = [](std::size_t place) { return reinterpret_cast<void*>(place); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, place)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, part)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, color)));
        letters = MakeTexture(GlyphSheet::side, GlyphSheet::side, nullptr, GL_LINEAR);
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }

    void Flush() {
        if (corners.empty()) return;
        glBindTexture(GL_TEXTURE_2D, drawn);
        const GlyphSheet& sheet = TheGlyphSheet();
        if (drawn == letters && lettersVersion != sheet.version) {
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, GlyphSheet::side, GlyphSheet::side, GL_RGBA, GL_UNSIGNED_BYTE,
                            sheet.pixels.data());
            lettersVersion = sheet.version;
        }
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "size"), float(width), float(height));
        glEnable(GL_BLEND);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Corner)), corners.data(), GL_STREAM_DRAW);
        glDrawArrays(GL_TRIANGLES, 0, GLsizei(corners.size()));
        corners.clear();
    }

    /// Makes one pixel of its samples, for the window or a file.
    void Finish() {
        Flush();
        glDisable(GL_SCISSOR_TEST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, fine->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, whole->frame);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, whole->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, fine->frame);
    }

    void Use(GLuint texture) {
        if (drawn != texture) Flush();
        drawn = texture;
    }

    void Add(float x, float y, Color color, Vector2 part) {
        if (isGray) color.r = color.g = color.b = color.r * 0.3f + color.g * 0.6f + color.b * 0.1f;
        const float right = x - turnCenter.x, up = y - turnCenter.y;
        const auto byte = [](float part) { return std::uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
        corners.push_back({{turnCenter.x + right * cosine - up * sine, turnCenter.y + right * sine + up * cosine},
                           part,
                           {byte(color.r), byte(color.g), byte(color.b), byte(color.a)}});
    }

    /// Upright, in pixels from the left bottom; `part` says which part of the picture, from the left top.
    void Quad(Rect place, Rect part, Color top, Color bottom) {
        const float left = place.x, right = place.x + place.width, low = place.y, high = low + place.height;
        const float first = part.x, last = part.x + part.width, up = part.y, down = part.y + part.height;
        Add(left, high, top, {first, up});
        Add(right, high, top, {last, up});
        Add(right, low, bottom, {last, down});
        Add(left, high, top, {first, up});
        Add(right, low, bottom, {last, down});
        Add(left, low, bottom, {first, down});
    }
};

Canvas::Canvas(const char* title, int width, int height, bool isWindow)
    : parts(std::make_unique<Parts>(isWindow ? MakeWindow(title, width, height) : nullptr, width, height)) {}

Canvas::~Canvas() {
    SDL_Window* const window = parts->window;
    parts.reset();
    if (window) SDL_DestroyWindow(window);
}

Vector2 Canvas::Size() const {
    int width = parts->width, height = parts->height;
    if (parts->window) SDL_GL_GetDrawableSize(parts->window, &width, &height);
    return {float(width), float(height)};
}

void Canvas::Clear(Color color) {
    const Vector2 size = Size();
    const int width = int(size.x), height = int(size.y);
    if (!parts->fine || parts->width != width || parts->height != height) {
        parts->width = width, parts->height = height;
        parts->whole.emplace(width, height, 0);
        parts->fine.emplace(width, height, 4);
    }
    parts->corners.clear();
    glViewport(0, 0, width, height);
    glClearColor(color.r, color.g, color.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Canvas::Clip(Rect place) {
    parts->Flush();
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(place.x), int(place.y), int(place.width), int(place.height));
}

void Canvas::EndClip() {
    parts->Flush();
    glDisable(GL_SCISSOR_TEST);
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
        parts->Add(corner.position.x, corner.position.y, corner.color, {solid.x, solid.y});
    }
}

void Canvas::Fill(Rect place, Color top, Color bottom) {
    parts->Use(parts->letters);
    parts->Quad(place, solid, top, bottom);
}

void Canvas::Quarter(Rect place, bool isRight, bool isUpper, Color top, Color bottom) {
    parts->Use(parts->letters);
    const Glyph& disc = GlyphOf(discLetter, std::max(int(std::round(place.width * 2)), 6));
    constexpr float side = GlyphSheet::side;
    const float half = disc.width / 2;
    parts->Quad(place,
                {(float(disc.x) + (isRight ? half : 0)) / side, (float(disc.y) + (isUpper ? 0 : half)) / side,
                 half / side, half / side},
                top, bottom);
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
        parts->Flush();
        if (const auto file = ContentFile(path, {".png", ".jpg"})) entry->second = LoadPicture(*file);
    }
    if (!entry->second) return false;
    parts->Use(entry->second);
    parts->Quad(place, {0, 0, 1, 1}, tint, tint);
    return true;
}

SolidBatch& Canvas::Solids() {
    parts->Flush();
    return parts->solids;
}

void Canvas::Present() {
    parts->Finish();
    if (!parts->window) return glFinish();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    const int width = parts->width, height = parts->height;
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    SDL_GL_SwapWindow(parts->window);
    glBindFramebuffer(GL_FRAMEBUFFER, parts->fine->frame);
}

bool Canvas::SavePicture(const std::filesystem::path& file) {
    parts->Finish();
    const int width = parts->width, height = parts->height;
    SDL_Surface* const read = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    if (!read) return false;
    // OpenGL begins with the lowest row.
    for (int row = 0; row < height; ++row) {
        char* const place = static_cast<char*>(read->pixels) + (height - 1 - row) * read->pitch;
        glReadPixels(0, row, width, 1, GL_RGBA, GL_UNSIGNED_BYTE, place);
    }
    const bool isSaved = !IMG_SavePNG(read, file.c_str());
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
