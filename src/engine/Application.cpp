/*
 * Holds what the program has only once: the size of the screen, the clipboard, the name of the
 * machine and the wish to quit. The clipboard is SDL's while its video part runs, and a plain
 * string otherwise.
 */
#include "engine/Application.h"

#include <SDL2/SDL.h>
#include <fmt/format.h>

#include <atomic>
#include <random>

#include "engine/Log.h"
#include "engine/Preferences.h"

namespace engine {
namespace {

Vector2 screenSize{1280, 720};
std::string copied;  // while there is no window
std::atomic<bool> isQuitting = false;
// A signal handler may only touch atomics that need no lock, as it could interrupt the very code
// that holds it.
static_assert(std::atomic<bool>::is_always_lock_free);

}  // namespace

Vector2 ScreenSize() { return screenSize; }
void SetScreenSize(Vector2 size) { screenSize = size; }

std::string DeviceId() {
    std::random_device random;
    std::string id;
    // Four numbers of 32 bits, each as eight hex digits, make 32 characters. They are drawn at
    // each call, but count only while no name is kept yet.
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
    return Preferences::GetOrKeep("DeviceId", id);
}

bool OpenUrl(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://")) return false;
    return SDL_OpenURL(address.c_str()) == 0;
}

std::string Clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return copied;
    char* const text = SDL_GetClipboardText();
    const std::string found = text ? text : "";
    // SDL hands over the text for the caller to free, so it is copied first.
    SDL_free(text);
    return found;
}

void SetClipboard(const std::string& text) {
    // SDL reports success as 0, so any other result is the failure.
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        copied = text;
    else if (SDL_SetClipboardText(text.c_str()))
        log::Error("nothing was copied: {}", SDL_GetError());
}

void Quit() { isQuitting = true; }
bool IsQuitting() { return isQuitting; }

}  // namespace engine
