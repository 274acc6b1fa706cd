#include "engine/Presenter.h"

#include <SDL2/SDL_thread.h>
#include <SDL2/SDL_video.h>

namespace engine {

Presenter::Presenter(SDL_Window* window) : window(window) {
    if (!window) return;
    const SDL_GLContext first = SDL_GL_GetCurrentContext();
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
    context = SDL_GL_CreateContext(window);
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
    SDL_GL_MakeCurrent(window, first);
    isAble = context && WithWindow([] {}).get();
    if (isAble || !context) return;
    // Some desktops let only one of the two have the window; then the first must do without any.
    isAble = !SDL_GL_MakeCurrent(nullptr, first) && glGetString(GL_VERSION) && WithWindow([] {}).get();
    if (!isAble) SDL_GL_MakeCurrent(window, first);
}

Presenter::~Presenter() {
    Wait();
    if (context) SDL_GL_DeleteContext(context);
}

std::future<bool> Presenter::WithWindow(std::function<void()> draw) const {
    return std::async(std::launch::async, [this, draw = std::move(draw)] {
        const bool isOurs = !SDL_GL_MakeCurrent(window, context);
        if (isOurs) draw();
        SDL_GL_MakeCurrent(window, nullptr);
        SDL_TLSCleanup();  // of what the library keeps for each thread
        return isOurs;
    });
}

void Presenter::Show(GLuint colors, int width, int height) {
    Wait();
    drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    if (window) showing = WithWindow([=, this] { ShowInWindow(colors, width, height); });
}

void Presenter::Wait() {
    if (!drawn) return;
    if (window)
        showing.get();
    else
        glClientWaitSync(drawn, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(drawn);
    drawn = nullptr;
}

void Presenter::ShowInWindow(GLuint colors, int width, int height) const {
    glWaitSync(drawn, 0, GL_TIMEOUT_IGNORED);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glFramebufferRenderbuffer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colors);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    SDL_GL_SwapWindow(window);
    glDeleteFramebuffers(1, &frame);
}

}  // namespace engine
