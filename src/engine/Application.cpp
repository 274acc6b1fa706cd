#include "engine/Application.h"

#include <SDL2/SDL.h>
#include <fmt/format.h>

#include <atomic>
#include <random>

#include "engine/Preferences.h"

namespace engine {
namespace {

Vector2 screenSize{1280, 720};
std::atomic<bool> isQuitting = false;
static_assert(std::atomic<bool>::is_always_lock_free);

}  // namespace

Vector2 ScreenSize() { return screenSize; }
void SetScreenSize(Vector2 size) { screenSize = size; }

std::string DeviceId() {
    std::string id = Preferences::GetText("DeviceId");
    if (!id.empty()) return id;
    std::random_device random;
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
    Preferences::SetText("DeviceId", id);
    Preferences::Save();
    return id;
}

bool OpenUrl(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://")) return false;
    return SDL_OpenURL(address.c_str()) == 0;
}

void Quit() { isQuitting = true; }
bool IsQuitting() { return isQuitting; }

}  // namespace engine
