// Labels that exist only while they are called, from PaintGui of a component: for tools, not for screens. Places are
// pixels from the left TOP of the window.
#pragma once

#include <string>
#include <string_view>

#include "engine/Canvas.h"

namespace engine::Gui {

/// Where they are drawn, if anywhere.
void Use(Canvas* canvas);

void Label(Rect place, std::string_view text);
/// That of a file in content/, stretched.
void Picture(Rect place, const std::string& path);
/// As large as its place, and turned clockwise.
void Sign(Rect place, std::string_view text, float degrees);

}  // namespace engine::Gui
