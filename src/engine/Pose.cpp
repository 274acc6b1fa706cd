#include "engine/Pose.h"

#include <array>

namespace engine {
namespace {

/// About x, to the front and up when below 0; about z, to the side. Swings go there and back `times` in a clip; moves
/// go from the first angle to the second.
struct Motion {
    std::string_view clip, limb;  // the beginning of the clip's name
    Vector3 from, to;
    float times;  // 0: one move
};

constexpr Motion motions[] = {
    {"idle_battle", "Arm_Right", {-35, 0, 8}, {-42, 0, 8}, 1},
    {"idle_battle", "Arm_Left", {-30, 0, -8}, {-36, 0, -8}, 1},
    {"idle_battle", "Leg_Left", {-14, 0, 0}, {-14, 0, 0}, 1},
    {"idle_battle", "Leg_Right", {10, 0, 0}, {10, 0, 0}, 1},
    {"idle", "Arm_Left", {0, 0, -6}, {0, 0, -10}, 1},
    {"idle", "Arm_Right", {0, 0, 6}, {0, 0, 10}, 1},
    {"idle", "Head", {0, -3, 0}, {0, 3, 0}, 1},
    {"walk", "Leg_Left", {-26, 0, 0}, {26, 0, 0}, 1},
    {"walk", "Leg_Right", {26, 0, 0}, {-26, 0, 0}, 1},
    {"walk", "Arm_Left", {20, 0, -5}, {-20, 0, -5}, 1},
    {"walk", "Arm_Right", {-20, 0, 5}, {20, 0, 5}, 1},
    {"slowrun", "Leg_Left", {-40, 0, 0}, {34, 0, 0}, 1},
    {"slowrun", "Leg_Right", {34, 0, 0}, {-40, 0, 0}, 1},
    {"slowrun", "Arm_Left", {30, 0, -8}, {-34, 0, -8}, 1},
    {"slowrun", "Arm_Right", {-34, 0, 8}, {30, 0, 8}, 1},
    {"slowrun", "Body", {8, 0, 0}, {8, 0, 0}, 1},
    {"fastrun", "Leg_Left", {-52, 0, 0}, {44, 0, 0}, 1},
    {"fastrun", "Leg_Right", {44, 0, 0}, {-52, 0, 0}, 1},
    {"fastrun", "Arm_Left", {44, 0, -10}, {-48, 0, -10}, 1},
    {"fastrun", "Arm_Right", {-48, 0, 10}, {44, 0, 10}, 1},
    {"fastrun", "Body", {14, 0, 0}, {14, 0, 0}, 1},
    {"run", "Leg_Left", {-40, 0, 0}, {34, 0, 0}, 1},
    {"run", "Leg_Right", {34, 0, 0}, {-40, 0, 0}, 1},
    {"attack_to_idle", "Arm_Right", {-40, 0, 0}, {0, 0, 6}, 0},
    {"attack", "Arm_Right", {-170, 0, 10}, {-10, 0, -20}, 0},
    {"attack", "Arm_Left", {-20, 0, -20}, {20, 0, -10}, 0},
    {"attack", "Body", {-8, -18, 0}, {12, 18, 0}, 0},
    {"attack", "Leg_Left", {-20, 0, 0}, {-20, 0, 0}, 0},
    {"skill", "Arm_Right", {-60, 0, 20}, {-170, 0, 10}, 1},
    {"skill", "Arm_Left", {-60, 0, -20}, {-170, 0, -10}, 1},
    {"beating", "Body", {-18, 0, 0}, {0, 0, 0}, 0},
    {"beating", "Head", {-20, 0, 0}, {0, 0, 0}, 0},
    {"death", "Body", {0, 0, 0}, {-88, 0, 0}, 0},
    {"dodge", "Body", {0, 0, 0}, {360, 0, 0}, 0},
    {"fly", "Leg_Left", {16, 0, 0}, {24, 0, 0}, 1},
    {"fly", "Leg_Right", {24, 0, 0}, {16, 0, 0}, 1},
    {"idle_CB", "Wing_Left", {0, 14, 0}, {0, -14, 0}, 1},
    {"idle_CB", "Wing_Right", {0, -14, 0}, {0, 14, 0}, 1},
    {"", "Wing_Left", {0, 10, 0}, {0, -10, 0}, 1},
    {"", "Wing_Right", {0, -10, 0}, {0, 10, 0}, 1},
};

}  // namespace

Quaternion PoseOf(std::string_view limb, std::string_view clip, float part) {
    for (const Motion& motion : motions) {
        if (motion.limb != limb || !clip.starts_with(motion.clip)) continue;
        const float factor =
            motion.times > 0 ? 0.5f - 0.5f * std::cos(part * motion.times * 360 / degreesPerRadian) : part * (2 - part);
        return Quaternion::Euler(Lerp(motion.from, motion.to, factor));
    }
    return {};
}

}  // namespace engine
