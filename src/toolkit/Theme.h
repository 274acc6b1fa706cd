// The look of everything that has no picture of its own: windows, buttons and bars by what their names say, and a small
// drawing or initials for everything else. A picture file of the name in content/Images takes the place of a made one.
#pragma once

#include <string>
#include <string_view>

#include "engine/Canvas.h"

namespace Theme {

inline constexpr engine::Color background{0.09f, 0.11f, 0.16f};

/// No name draws nothing.
void DrawSprite(engine::Canvas& canvas, const std::string& name, engine::Rect place, engine::Color tint);

/// Where it hides all that lies behind it, if anywhere.
engine::Rect SolidPart(const std::string& name, engine::Rect place, engine::Color tint);

/// A picture by its path in content/; without a file it is made from the last part of the path.
void DrawTexture(engine::Canvas& canvas, const std::string& path, engine::Rect place, engine::Color tint);
bool HasPicture(const std::string& path);

}  // namespace Theme
