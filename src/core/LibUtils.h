// Places as the rules that servers share reckon with them.
#pragma once

#include <fmt/format.h>

#include <string>

#include "engine/Math.h"

namespace LibUtils {

inline float Distance(engine::Vector2 a, engine::Vector2 b) { return (a - b).Length(); }
constexpr bool IsZero(engine::Vector3 place) { return place == engine::Vector3{}; }
/// x,y,z
inline std::string ToString(engine::Vector3 place) { return fmt::format("{},{},{}", place.x, place.y, place.z); }

}  // namespace LibUtils
