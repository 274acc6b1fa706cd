// The way to OpenGL 3.3: in a window, or without any, where the processor draws the same picture.
#pragma once

#include <epoxy/gl.h>

struct SDL_Window;

namespace engine {

/// What the calls of OpenGL go to, from its making to its end; one at a time.
class GlContext {
public:
    /// Without a window if there is none. Throws std::runtime_error with what this machine lacks.
    explicit GlContext(SDL_Window* window);
    ~GlContext();
    GlContext(const GlContext&) = delete;

private:
    void* context = nullptr;  // of the window
    void* display = nullptr;  // without one
};

/// For want of a graphics card. Then each pixel takes its time, and edges are plainer.
bool IsDrawnByProcessor();

// Both throw std::runtime_error with what the driver says.

GLuint MakeProgram(const char* forCorners, const char* forPixels);
/// The bound frame buffer, once all its parts are attached.
void CheckFrameBuffer();

}  // namespace engine
