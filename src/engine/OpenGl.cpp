#include "engine/OpenGl.h"

#define EGL_NO_X11
#include <SDL2/SDL_video.h>
#include <dlfcn.h>
#include <epoxy/egl.h>

#include <cstdlib>
#include <stdexcept>
#include <string>

#include "engine/Log.h"

#ifdef __SANITIZE_ADDRESS__
/// The driver's libraries come while the game runs, and the search for leaks would stumble over their threads' data.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
/// What Mesa's newer versions keep for good isn't ours.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\nleak:libEGL_mesa"; }
#endif

namespace engine {
namespace {

std::string Words(const GLubyte* text) { return text ? reinterpret_cast<const char*>(text) : "nothing"; }

/// The loader of OpenGL's functions would end the game without a word to the player.
void CheckLibrary(const char* file, const char* package) {
    if (dlopen(file, RTLD_LAZY)) return;
    throw std::runtime_error(fmt::format("nothing can be drawn: {} is missing (Debian: {})", file, package));
}

/// What Mesa draws with the processor.
EGLDisplay OpenUnseen() {
    CheckLibrary("libEGL.so.1", "libegl1");
    // Never the graphics card, so that saved pictures are alike on all machines.
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) return EGL_NO_DISPLAY;
    const EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    return display && eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_API) ? display : EGL_NO_DISPLAY;
}

bool UseUnseen(EGLDisplay display) {
    constexpr EGLint kind[] = {
        EGL_CONTEXT_MAJOR_VERSION,           3,       EGL_CONTEXT_MINOR_VERSION, 3, EGL_CONTEXT_OPENGL_PROFILE_MASK,
        EGL_CONTEXT_OPENGL_CORE_PROFILE_BIT, EGL_NONE};
    const EGLContext made =
        display ? eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, kind) : EGL_NO_CONTEXT;
    return made && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, made);
}

}  // namespace

GlContext::GlContext(SDL_Window* window) {
    CheckLibrary("libGL.so.1", "libgl1");
    if (window) {
        context = SDL_GL_CreateContext(window);
        if (!context) {
            throw std::runtime_error(
                fmt::format("this machine's graphics driver has no OpenGL 3.3: {}", SDL_GetError()));
        }
        SDL_GL_SetSwapInterval(1);
    } else {
        display = OpenUnseen();
        if (!UseUnseen(display)) {
            throw std::runtime_error("there is no OpenGL 3.3 without a window (Debian: libegl-mesa0, libgl1-mesa-dri)");
        }
    }
    log::Info("drawn by {}, OpenGL {}", Words(glGetString(GL_RENDERER)), Words(glGetString(GL_VERSION)));
}

GlContext::~GlContext() {
    if (context) SDL_GL_DeleteContext(context);
    if (!display) return;
    // The display stays open: closing it would unload the driver, and with it what the search for leaks knows.
    const EGLContext made = eglGetCurrentContext();
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, made);
}

bool IsDrawnByProcessor() {
    const std::string driver = Words(glGetString(GL_RENDERER));
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos;
}

GLuint MakeProgram(const char* forCorners, const char* forPixels) {
    const auto check = [](GLuint made, GLenum state, auto read, auto readWords) {
        GLint isFine = 0;
        read(made, state, &isFine);
        if (isFine) return;
        char words[2000] = "";
        readWords(made, sizeof words, nullptr, words);
        throw std::runtime_error(fmt::format("the graphics driver refuses a shader: {}", words));
    };
    const GLuint program = glCreateProgram();
    for (const auto& [kind, text] : {std::pair(GL_VERTEX_SHADER, forCorners), {GL_FRAGMENT_SHADER, forPixels}}) {
        const GLuint shader = glCreateShader(GLenum(kind));
        const char* const parts[] = {"#version 330 core\n", text};
        glShaderSource(shader, 2, parts, nullptr);
        glCompileShader(shader);
        check(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog);
        glAttachShader(program, shader);
        glDeleteShader(shader);  // with the program
    }
    glLinkProgram(program);
    check(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog);
    return program;
}

void CheckFrameBuffer() {
    const GLenum state = glCheckFramebufferStatus(GL_FRAMEBUFFER);
    if (state == GL_FRAMEBUFFER_COMPLETE) return;
    throw std::runtime_error(fmt::format("the graphics driver refuses a frame buffer: {:#x}", state));
}

}  // namespace engine
