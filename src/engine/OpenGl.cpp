#include "engine/OpenGl.h"

#define EGL_NO_X11
#include <SDL2/SDL_video.h>
#include <epoxy/egl.h>

#include <cstdlib>
#include <stdexcept>
#include <string>

#include "engine/Log.h"

namespace engine {

GlContext::GlContext(SDL_Window* window) {
    if (window) {
        context = SDL_GL_CreateContext(window);
        if (!context) throw std::runtime_error(std::string("there is no OpenGL 3.3: ") + SDL_GetError());
        SDL_GL_SetSwapInterval(1);
    } else {
        // Never the graphics card, so that saved pictures are alike on all machines.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        constexpr EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 3, EGL_NONE};
        const bool isReady = display && eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_API);
        const EGLContext made =
            isReady ? eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version) : EGL_NO_CONTEXT;
        if (!made || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, made)) {
            throw std::runtime_error("there is no OpenGL 3.3 without a window (Debian: libegl1, libgl1)");
        }
    }
    log::Info("drawn by {}", reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
}

GlContext::~GlContext() {
    if (context) SDL_GL_DeleteContext(context);
    if (!display) return;
    const EGLContext made = eglGetCurrentContext();
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, made);
}

GLuint MakeProgram(const char* forCorners, const char* forPixels) {
    const GLuint program = glCreateProgram();
    for (const auto& [kind, text] : {std::pair(GL_VERTEX_SHADER, forCorners), {GL_FRAGMENT_SHADER, forPixels}}) {
        const GLuint shader = glCreateShader(GLenum(kind));
        const char* const parts[] = {"#version 330 core\n", text};
        glShaderSource(shader, 2, parts, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
        glDeleteShader(shader);  // with the program
    }
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return program;
    std::string words(2000, '\0');
    glGetProgramInfoLog(program, GLsizei(words.size()), nullptr, words.data());
    throw std::runtime_error(words.c_str());
}

}  // namespace engine
