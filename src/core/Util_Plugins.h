// The cover that keeps the player waiting.
#pragma once

#include <string>

namespace Util_Plugins {

/// Covers the screens, with that text. It goes by itself after ten seconds, unless it is held until its end is asked
/// for.
void Util_WaitBegin(const std::string& text, bool isHeld = false);
void Util_WaitEnd();

}  // namespace Util_Plugins
