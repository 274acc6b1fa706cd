// Labels that exist only while they are called, from PaintGui of a component: for tools, not for screens. Places are
// pixels from the left TOP of the window.
#pragma once

#include <string_view>

#include "engine/Canvas.h"

namespace engine::Gui {

/// Where they are drawn, if anywhere.
void Use(Canvas* canvas);

void Label(Rect place, std::string_view text);

}  // namespace engine::Gui
