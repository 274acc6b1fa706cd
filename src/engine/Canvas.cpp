#include "engine/Canvas.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <fmt/format.h>

#include <stdexcept>
#include <unordered_map>

#include "engine/Binding.h"
#include "engine/Content.h"
#include "engine/Font.h"
#include "engine/LetterSheet.h"
#include "engine/Log.h"
#include "engine/OpenGl.h"
#include "engine/Presenter.h"
#include "engine/SolidBatch.h"
#include "engine/Window.h"

namespace engine {
namespace {

constexpr float leaning = 0.2f;  // of an italic letter's height

/// As the shader reads it.
struct Vertex {
    Vector2 place;
    Vector2 part;  // of the texture, from its left top
    // Only for boxes with round corners; without softness it is none.
    Vector2 fromMiddle, half;  // the way from its middle, and half of its size
    float radius, softness;
    std::uint8_t color[4];
};

constexpr char forCorners[] = R"(
layout(location = 0) in vec4 placeAndPart;
layout(location = 1) in vec2 way;
layout(location = 2) in vec4 shape;
layout(location = 3) in vec4 color;
uniform vec2 size;
out vec2 at;
out vec2 fromMiddle;
flat out vec4 box;
out vec4 tint;
void main() {
    gl_Position = vec4(placeAndPart.xy / size * 2.0 - 1.0, 0, 1);
    at = placeAndPart.zw;
    fromMiddle = way;
    box = shape;
    tint = color;
})";
constexpr char forPixels[] = R"(
in vec2 at;
in vec2 fromMiddle;
flat in vec4 box;
in vec4 tint;
uniform sampler2D picture;
out vec4 color;
void main() {
    color = texture(picture, at) * tint;
    if (box.w > 0.0) {
        vec2 beyond = abs(fromMiddle) - box.xy + box.z;
        float outside = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - box.z;
        color.a *= smoothstep(0.5, -0.5, outside / box.w);
    }
})";

/// The one that is bound, also where it is shown smaller.
void SmoothTexture() {
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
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
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, pixels->pitch / 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, pixels->w, pixels->h, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels->pixels);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    SmoothTexture();
    SDL_FreeSurface(pixels);
    return texture;
}

/// A picture that is drawn into.
struct Target {
    GLuint frame = 0, colors = 0, depths = 0;

    Target() = default;
    Target(int width, int height, int samples, bool hasDepths) : Target() {  // which frees what is there if this throws
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        const auto add = [&](GLuint& buffer, GLenum format, GLenum use) {
            glGenRenderbuffers(1, &buffer);
            glBindRenderbuffer(GL_RENDERBUFFER, buffer);
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, use, GL_RENDERBUFFER, buffer);
        };
        add(colors, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        if (hasDepths) add(depths, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
        CheckFrameBuffer();
    }
    ~Target() {
        glDeleteRenderbuffers(1, &colors);
        glDeleteRenderbuffers(1, &depths);
        glDeleteFramebuffers(1, &frame);
    }
    Target(const Target&) = delete;
};

SDL_Surface* ReadPixels(int width, int height) {
    SDL_Surface* const read = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    if (!read) throw std::runtime_error(SDL_GetError());
    // OpenGL begins with the lowest row.
    for (int row = 0; row < height; ++row) {
        char* const place = static_cast<char*>(read->pixels) + (height - 1 - row) * read->pitch;
        glReadPixels(0, row, width, 1, GL_RGBA, GL_UNSIGNED_BYTE, place);
    }
    return read;
}

}  // namespace

/// Collects what has the same texture, and hands it over together.
struct Canvas::Parts {
    Window* const window;
    const GlContext context;
    const GLuint program = MakeProgram(forCorners, forPixels);
    GLuint array = 0, buffer = 0, exact = 0;
    LetterSheet letters;
    std::unordered_map<std::string, GLuint> pictures;
    SolidBatch solids;

    int width, height;
    const int samples = IsDrawnByProcessor() ? 0 : 4;  // for each pixel, to smooth the edges
    std::optional<Target> fine, whole;                 // as it is drawn; with the samples of a pixel as one, if any
    std::optional<Presenter> presenter;                // for want of a graphics card, or of a window

    std::vector<Vertex> vertices;  // of triangles that wait
    GLuint texture = 0;            // theirs
    bool isSkewed = false;         // so their letters don't lie on whole pixels
    Vector2 turnCenter;
    float sine = 0, cosine = 1;

    Parts(Window* window, int width, int height)
        : window(window), context(window ? window->Handle() : nullptr), width(width), height(height) {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &buffer);
        glGenSamplers(1, &exact);
        glSamplerParameteri(exact, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glSamplerParameteri(exact, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        const auto use = [](GLuint part, GLint count, GLenum type, std::size_t place) {
            glEnableVertexAttribArray(part);
            glVertexAttribPointer(part, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<void*>(place));
        };
        use(0, 4, GL_FLOAT, offsetof(Vertex, place));
        use(1, 2, GL_FLOAT, offsetof(Vertex, fromMiddle));
        use(2, 4, GL_FLOAT, offsetof(Vertex, half));
        use(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        if (IsDrawnByProcessor() || !window) presenter.emplace(window ? window->Handle() : nullptr);
    }
    ~Parts() {
        for (const auto& [path, picture] : pictures) glDeleteTextures(1, &picture);
        glDeleteSamplers(1, &exact);
        glDeleteBuffers(1, &buffer);
        glDeleteVertexArrays(1, &array);
        glDeleteProgram(program);
    }

    void Flush() {
        if (vertices.empty()) return;
        glBindTexture(GL_TEXTURE_2D, texture);
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "size"), float(width), float(height));
        glEnable(GL_BLEND);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
        // On whole pixels nothing is gained by mixing four of them.
        const bool isExact = texture == letters.Texture() && !isSkewed;
        glBindSampler(0, isExact ? exact : 0);
        glDrawArrays(GL_TRIANGLES, 0, GLsizei(vertices.size()));
        glBindSampler(0, 0);
        vertices.clear();
    }

    void Resize(int newWidth, int newHeight) {
        width = newWidth, height = newHeight;
        fine.reset();
        if (samples > 0) whole.emplace(width, height, 0, false);
        fine.emplace(width, height, samples, true);
    }

    void Present() {
        Finish();
        if (presenter && presenter->Show(width, height)) return;
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        SDL_GL_SwapWindow(window->Handle());
        glBindFramebuffer(GL_FRAMEBUFFER, fine->frame);
    }

    /// Makes one pixel of its samples, to be read.
    void Finish() {
        Flush();
        glDisable(GL_SCISSOR_TEST);
        if (!whole) return;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, fine->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, whole->frame);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, whole->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, fine->frame);
    }

    /// A texture of what the function draws, as far as it comes; its lowest row comes first.
    GLuint Paint(const std::string& name, int wide, int high, const std::function<void()>& draw) {
        Flush();
        const bool isClipped = glIsEnabled(GL_SCISSOR_TEST);
        glDisable(GL_SCISSOR_TEST);
        const Target drawn(wide, high, samples, true);
        glViewport(0, 0, wide, high);
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        try {
            draw();
        } catch (...) {
            ReportException("painting " + name);
        }
        GLuint picture = 0, frame = 0;
        glGenTextures(1, &picture);
        glBindTexture(GL_TEXTURE_2D, picture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, wide, high, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
        glBlitFramebuffer(0, 0, wide, high, 0, 0, wide, high, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glDeleteFramebuffers(1, &frame);
        SmoothTexture();
        glBindFramebuffer(GL_FRAMEBUFFER, fine->frame);
        glViewport(0, 0, width, height);
        if (isClipped) glEnable(GL_SCISSOR_TEST);
        return picture;
    }

    Vector2 Turned(Vector2 place) const {
        const Vector2 way = place - turnCenter;
        return {turnCenter.x + way.x * cosine - way.y * sine, turnCenter.y + way.x * sine + way.y * cosine};
    }

    void Use(GLuint next) {
        if (texture != next) Flush();
        texture = next;
    }

    void Add(Vector2 place, Color color, Vector2 part, Vector2 fromMiddle = {}, Vector2 half = {}, float radius = 0,
             float softness = 0) {
        const auto byte = [](float part) { return std::uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
        vertices.push_back({Turned(place),
                            part,
                            fromMiddle,
                            half,
                            radius,
                            softness,
                            {byte(color.r), byte(color.g), byte(color.b), byte(color.a)}});
    }

    /// Two triangles; `add` gets each corner of them: how far right and how far up it is, 0 or 1.
    template <class AddCorner>
    static void AddRect(const AddCorner& add) {
        for (const auto& [right, up] : {std::pair(0, 1), {1, 1}, {1, 0}, {0, 1}, {1, 0}, {0, 0}}) {
            add(float(right), float(up));
        }
    }

    /// `lean` moves the upper edge to the right.
    void AddPicture(Rect place, Rect part, Color top, Color bottom, float lean = 0) {
        AddRect([&](float right, float up) {
            Add({place.x + place.width * right + lean * up, place.y + place.height * up}, up > 0 ? top : bottom,
                {part.x + part.width * right, part.y + part.height * (1 - up)});
        });
    }

    LetterSheet::Letter Find(char32_t letter, int size, bool isOutlined) {
        if (const auto* const found = letters.Find(letter, size, isOutlined)) return *found;
        Flush();
        letters.Clear();
        const auto* const found = letters.Find(letter, size, isOutlined);
        return found ? *found : LetterSheet::Letter();
    }
};

Canvas::Canvas(Window& window) : parts(std::make_unique<Parts>(&window, int(window.Size().x), int(window.Size().y))) {}
Canvas::Canvas(int width, int height) : parts(std::make_unique<Parts>(nullptr, width, height)) {}
Canvas::~Canvas() = default;

Vector2 Canvas::Size() const {
    return parts->window ? parts->window->Size() : Vector2{float(parts->width), float(parts->height)};
}

void Canvas::Clear(Color color) {
    const Vector2 size = Size();
    const int width = int(size.x), height = int(size.y);
    if (!parts->fine || parts->width != width || parts->height != height) parts->Resize(width, height);
    // Nothing is left of a picture that broke off.
    parts->vertices.clear();
    EndTurn();
    glBindFramebuffer(GL_FRAMEBUFFER, parts->fine->frame);
    glDisable(GL_SCISSOR_TEST);
    glViewport(0, 0, width, height);
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Canvas::Clip(Rect place) {
    parts->Flush();
    const int left = int(std::round(place.x)), low = int(std::round(place.y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, low, std::max(int(std::round(place.x + place.width)) - left, 0),
              std::max(int(std::round(place.y + place.height)) - low, 0));
}

void Canvas::EndClip() {
    parts->Flush();
    glDisable(GL_SCISSOR_TEST);
}

void Canvas::Turn(Vector2 center, float degrees) {
    parts->turnCenter = center;
    parts->sine = std::sin(degrees / degreesPerRadian);
    parts->cosine = std::cos(degrees / degreesPerRadian);
}

// Areas take their white from the letters' texture, so that all of it is drawn together.

void Canvas::Fill(Rect place, Color top, Color bottom) {
    parts->Use(parts->letters.Texture());
    parts->AddPicture(place, LetterSheet::solid, top, bottom);
}

void Canvas::Round(Rect place, float radius, Color top, Color bottom, float softness, Rect hidden) {
    parts->Use(parts->letters.Texture());
    const Vector2 half{place.width / 2, place.height / 2}, middle{place.x + half.x, place.y + half.y};
    const Vector2 reach = half + Vector2{softness / 2, softness / 2};
    const auto add = [&](float left, float low, float right, float high) {
        Parts::AddRect([&](float isRight, float isUp) {
            const Vector2 way = Vector2{isRight > 0 ? right : left, isUp > 0 ? high : low} - middle;
            parts->Add(middle + way, Lerp(bottom, top, (way.y / reach.y + 1) / 2),
                       {LetterSheet::solid.x, LetterSheet::solid.y}, way, half, std::min({radius, half.x, half.y}),
                       softness);
        });
    };
    const Vector2 low = middle - reach, high = middle + reach;
    if (hidden.width <= 0 || hidden.height <= 0) return add(low.x, low.y, high.x, high.y);
    const float right = hidden.x + hidden.width, upper = hidden.y + hidden.height;
    add(low.x, low.y, high.x, hidden.y);
    add(low.x, hidden.y, hidden.x, upper);
    add(right, hidden.y, high.x, upper);
    add(low.x, upper, high.x, high.y);
}

void Canvas::Triangle(Corner a, Corner b, Corner c) {
    parts->Use(parts->letters.Texture());
    for (const Corner& corner : {a, b, c}) {
        parts->Add(corner.place, corner.color, {LetterSheet::solid.x, LetterSheet::solid.y});
    }
}

void Canvas::Text(Vector2 leftBottom, std::string_view text, int size, Color top, Color bottom, TextStyle style) {
    const bool isSkewed = style.isItalic || parts->sine != 0;
    parts->Use(parts->letters.Texture());
    if (parts->isSkewed != isSkewed) parts->Flush();
    parts->isSkewed = isSkewed;
    // Whole pixels keep the letters sharp.
    Vector2 pen{std::round(leftBottom.x), std::round(leftBottom.y)};
    const float line = LineHeight(size);
    while (!text.empty()) {
        const char32_t code = TakeLetter(text);
        const auto& [place, part] = parts->Find(code, size, style.isOutlined);
        if (place.width > 0) {
            const auto colorAt = [&](float up) { return Lerp(bottom, top, up / line); };
            parts->AddPicture({pen.x + place.x, pen.y + place.y, place.width, place.height}, part,
                              colorAt(place.y + place.height), colorAt(place.y),
                              style.isItalic ? place.height * leaning : 0);
        }
        pen.x += Advance(code, size);
    }
}

bool Canvas::Picture(Rect place, const std::string& path, Color tint) {
    const auto [entry, isNew] = parts->pictures.try_emplace(path);
    if (isNew) {
        if (const auto file = ContentFile(path, {".png", ".jpg"})) entry->second = LoadPicture(*file);
    }
    if (!entry->second) return false;
    parts->Use(entry->second);
    parts->AddPicture(place, {0, 0, 1, 1}, tint, tint);
    return true;
}

void Canvas::Painted(Rect place, const std::string& name, Color tint,
                     const std::function<void(Canvas& canvas, Vector2 size)>& paint) {
    if (place.width <= 0 || place.height <= 0) return;
    constexpr int height = 320;  // twice what screens show, since the edges aren't always smooth
    const int width = int(std::round(place.width / place.height * 8) / 8 * height);
    if (width < 1 || width > 4 * height) return;
    GLuint& picture = parts->pictures[fmt::format("{} {}", name, width)];
    if (!picture) picture = parts->Paint(name, width, height, [&] { paint(*this, {float(width), float(height)}); });
    parts->Use(picture);
    parts->AddPicture(place, {0, 1, 1, -1}, tint, tint);
}

SolidBatch& Canvas::Solids() {
    parts->Flush();
    return parts->solids;
}

void Canvas::Present() { parts->Present(); }

void Canvas::FinishPicture(std::chrono::steady_clock::time_point then) {
    if (parts->presenter) parts->presenter->Finish(then);
}

bool Canvas::SavePicture(const std::filesystem::path& file) {
    parts->Finish();
    SDL_Surface* const read = ReadPixels(parts->width, parts->height);
    const bool isSaved = !IMG_SavePNG(read, file.c_str());
    if (!isSaved) log::Error("{} can't be saved: {}", file.string(), IMG_GetError());
    SDL_FreeSurface(read);
    return isSaved;
}

void Canvas::UseAsIcon(int side) {
    parts->Finish();
    SDL_Surface* const icon = ReadPixels(side, side);
    SDL_SetWindowIcon(parts->window->Handle(), icon);
    SDL_FreeSurface(icon);
}

}  // namespace engine
