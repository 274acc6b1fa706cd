#include "engine/Application.h"

#include <atomic>

namespace engine {
namespace {

Vector2 screenSize{1280, 720};
std::atomic<bool> isQuitting = false;
static_assert(std::atomic<bool>::is_always_lock_free);

}  // namespace

Vector2 ScreenSize() { return screenSize; }
void SetScreenSize(Vector2 size) { screenSize = size; }

void Quit() { isQuitting = true; }
bool IsQuitting() { return isQuitting; }

}  // namespace engine
