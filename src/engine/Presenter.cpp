#include "engine/Presenter.h"

#include <SDL2/SDL_hints.h>
#include <SDL2/SDL_video.h>

#include <algorithm>
#include <utility>

namespace engine {
namespace {

constexpr char corners[] = "void main() { gl_Position = vec4(vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4 - 1, 0, 1); }";
/// To sample a picture that is still being drawn would wait for it; to fetch what is there doesn't.
constexpr char pixels[] = R"(
#extension GL_ARB_shader_storage_buffer_object : require
#extension GL_ARB_shading_language_packing : require
#extension GL_EXT_shader_framebuffer_fetch : require
layout(std430) buffer Window { uint pixels[]; };
uniform ivec2 size;
inout vec4 color;
void main() {
    ivec2 place = ivec2(gl_FragCoord.xy);
    pixels[(size.y - 1 - place.y) * size.x + place.x] = packUnorm4x8(color.bgra);
})";

/// As the shader writes it.
bool IsFit(const SDL_Surface* surface, int width, int height) {
    if (!surface || surface->w != width || surface->h != height || surface->pitch % 4) return false;
    const auto format = surface->format->format;
    return format == SDL_PIXELFORMAT_RGB888 || format == SDL_PIXELFORMAT_ARGB8888;
}

}  // namespace

Presenter::Presenter(SDL_Window* window) : window(window) {
    constexpr const char* needed[] = {"GL_AMD_pinned_memory", "GL_ARB_shader_storage_buffer_object",
                                      "GL_ARB_shading_language_packing", "GL_EXT_shader_framebuffer_fetch"};
    if (!window || !std::ranges::all_of(needed, epoxy_has_gl_extension)) return;
    // Else SDL may show the memory by OpenGL, with a context of its own.
    SDL_SetHintWithPriority(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0", SDL_HINT_OVERRIDE);
    program = MakeProgram(corners, pixels);
    glGenVertexArrays(1, &array);
}

Presenter::~Presenter() {
    Finish();
    glDeleteVertexArrays(1, &array);
    glDeleteProgram(program);
}

bool Presenter::Show(int width, int height) {
    Finish();
    if (window) {
        // Only now: this frees the memory of a window that had another size. That the window was made for OpenGL does
        // no harm as long as nobody swaps its buffers.
        const SDL_Surface* const surface = program ? SDL_GetWindowSurface(window) : nullptr;
        if (!IsFit(surface, width, height)) return false;
        glDisable(GL_BLEND);
        glDisable(GL_DEPTH_TEST);
        glUseProgram(program);
        glUniform2i(glGetUniformLocation(program, "size"), surface->pitch / 4, height);
        glBindVertexArray(array);
        // A new one each time: the driver would wait until the last picture has left the old one.
        GLuint memory = 0;
        glGenBuffers(1, &memory);
        glBindBuffer(GL_EXTERNAL_VIRTUAL_MEMORY_BUFFER_AMD, memory);
        glBufferData(GL_EXTERNAL_VIRTUAL_MEMORY_BUFFER_AMD, GLsizeiptr(surface->pitch) * height, surface->pixels,
                     GL_STREAM_READ);
        glBindBufferBase(GL_SHADER_STORAGE_BUFFER, 0, memory);
        glDrawArrays(GL_TRIANGLES, 0, 3);
        glDeleteBuffers(1, &memory);
    }
    drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    return true;
}

void Presenter::Finish(Time then) {
    if (!drawn) return;
    const std::chrono::nanoseconds rest = std::max(then - std::chrono::steady_clock::now(), {});
    if (glClientWaitSync(drawn, 0, GLuint64(rest.count())) == GL_TIMEOUT_EXPIRED) return;
    glDeleteSync(std::exchange(drawn, nullptr));
    if (window) SDL_UpdateWindowSurface(window);
}

}  // namespace engine
