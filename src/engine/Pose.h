// What a clip looks like: a few key poses, each with its time and how it is reached. They stand in files of their own,
// which models share:
//
//     <clip name="attack1" length="0.567">
//         <pose at="0.28" ease="out" Body="-6 45 0" Arm_Right="-150 40 0"/>
//         <pose at="0.41" ease="in"  Body="14 -35 0" Arm_Right="-70 -40 0"/>
//     </clip>
//
// A pose names the limbs that it moves, which are nodes of the model, and gives each up to seven numbers: angles about
// x (what hangs goes to the front when below 0), y (to the right) and z (what hangs goes to the right), the way that it
// is moved, and how far it is stretched upwards. "0" is how it was made. A limb goes from one pose that names it to the
// next, whatever others do meanwhile; after the last it stays there, or goes round when the clip is a loop. With
// hold="true" all limbs that a pose doesn't name wait until then where they were.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

/// How a limb stands beside how it was made.
struct Pose {
    Quaternion turn;
    Vector3 move;
    float stretch = 1;  // upwards, and as much thinner
};
Pose Mix(const Pose& a, const Pose& b, float factor);

/// One limb through one clip.
struct Motion {
    enum class Ease { Smooth, In, Out, Even };  // in: ever faster, for what strikes; out: ever slower
    struct Key {
        float at = 0;  // seconds
        Ease ease = Ease::Smooth;
        Vector3 angles, move;
        float stretch = 1;
    };
    std::string limb;
    float waits = 0;  // seconds in which it stays as it was before the clip
    std::vector<Key> keys;

    /// Before the first key it stands there already: what came before leads to it.
    Pose At(float time, float loopLength) const;
};

/// The key that a <pose> holds for one limb; nothing when these are no such values.
std::optional<Motion::Key> ReadKey(float at, std::string_view ease, const std::vector<float>& numbers);

float Eased(Motion::Ease ease, float part);

}  // namespace engine
