// Labels, boxes, text fields and buttons that exist only while they are called, from PaintGui of a component: for
// tools, not for screens. Places are pixels from the left TOP of the window.
#pragma once

#include <string>
#include <string_view>

#include "engine/Canvas.h"
#include "engine/Input.h"

namespace engine::Gui {

/// Where they are drawn, and who presses them; without a canvas they still answer.
void Use(Canvas* canvas, Input& input);

void Box(Rect place);
void Label(Rect place, std::string_view text);
/// Whether it was pressed in this frame.
bool Button(Rect place, std::string_view text);
/// The text as the player left it. A tap begins typing; a field ends a line with Return, an area goes on.
std::string TextField(Rect place, const std::string& text);
std::string TextArea(Rect place, const std::string& text);

}  // namespace engine::Gui
