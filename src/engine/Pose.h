// How the limbs of a model stand while a clip plays. Models name their limbs Arm_Left, Arm_Right, Leg_Left, Leg_Right,
// Body, Head and Wing_Left, Wing_Right.
#pragma once

#include <string_view>

#include "engine/Math.h"

namespace engine {

/// `part` is how far the clip is, 0 to 1; a limb that the clip doesn't move stands as it was made.
Quaternion PoseOf(std::string_view limb, std::string_view clip, float part);

}  // namespace engine
