// The program as a whole, for code that must end it.
#pragma once

#include "engine/Math.h"

namespace engine {

/// In pixels. A game without a window has a screen of 1280 x 720.
Vector2 ScreenSize();
void SetScreenSize(Vector2 size);

/// Ends the program after this frame. May be called from a signal handler.
void Quit();
bool IsQuitting();

}  // namespace engine
