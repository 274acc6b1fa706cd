// The look of everything that has no picture of its own.
#pragma once

#include <string_view>

#include "engine/Canvas.h"

namespace Theme {

inline constexpr engine::Color background{0.09f, 0.11f, 0.16f};

/// An empty name draws nothing.
void DrawSprite(engine::Canvas& canvas, std::string_view name, engine::Rect place, engine::Color tint);

}  // namespace Theme
