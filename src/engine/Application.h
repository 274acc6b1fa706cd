// The program as a whole, and what it shares with the player's others.
#pragma once

#include <string>

#include "engine/Math.h"

namespace engine {

/// In pixels. A game without a window has a screen of 1280 x 720.
Vector2 ScreenSize();
void SetScreenSize(Vector2 size);

/// Names this machine, the same at each start; a text made once and kept in the preferences.
std::string DeviceId();
/// In the player's browser. Only http and https; false when it can't be opened.
bool OpenUrl(const std::string& address);

/// What the player copied last, here or elsewhere. Without a window, only here.
std::string Clipboard();
void SetClipboard(const std::string& text);

/// Ends the program after this frame. May be called from a signal handler.
void Quit();
bool IsQuitting();

}  // namespace engine
