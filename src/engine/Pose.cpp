#include "engine/Pose.h"

#include <algorithm>
#include <utility>

namespace engine {

Pose Mix(const Pose& a, const Pose& b, float factor) {
    return {Slerp(a.turn, b.turn, factor), Lerp(a.move, b.move, factor), Lerp(a.stretch, b.stretch, factor)};
}

float Eased(Motion::Ease ease, float part) {
    switch (ease) {
        case Motion::Ease::Smooth: return part * part * (3 - 2 * part);
        case Motion::Ease::In: return part * part;
        case Motion::Ease::Out: return part * (2 - part);
        case Motion::Ease::Even: break;
    }
    return part;
}

Pose Motion::At(float time, float loopLength) const {
    const auto poseOf = [](const Key& a, const Key& b, float part) {
        // Angles and not rotations, so that a limb can turn more than half round.
        return Pose{Quaternion::Euler(Lerp(a.angles, b.angles, part)), Lerp(a.move, b.move, part),
                    Lerp(a.stretch, b.stretch, part)};
    };
    const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.at > time; });
    if (next != keys.begin() && next != keys.end()) {
        const Key& last = next[-1];
        return poseOf(last, *next, Eased(next->ease, (time - last.at) / (next->at - last.at)));
    }
    const Key &first = keys.front(), &last = keys.back();
    if (loopLength <= 0) return next == keys.end() ? poseOf(last, last, 0) : poseOf(first, first, 0);
    const float gap = first.at + loopLength - last.at, since = time - last.at + (time < first.at ? loopLength : 0);
    return poseOf(last, first, gap > 0 ? Eased(first.ease, since / gap) : 0);
}

std::optional<Motion::Key> ReadKey(float at, std::string_view ease, const std::vector<float>& numbers) {
    static constexpr std::pair<std::string_view, Motion::Ease> eases[]{{"", Motion::Ease::Smooth},
                                                                       {"smooth", Motion::Ease::Smooth},
                                                                       {"in", Motion::Ease::In},
                                                                       {"out", Motion::Ease::Out},
                                                                       {"even", Motion::Ease::Even}};
    const auto named = std::ranges::find(eases, ease, [](const auto& one) { return one.first; });
    const std::size_t count = numbers.size();
    if (named == std::end(eases) || (count != 1 && count != 3 && count != 6 && count != 7)) return {};
    Motion::Key key;
    key.at = at;
    key.ease = named->second;
    float* const values[]{&key.angles.x, &key.angles.y, &key.angles.z, &key.move.x,
                          &key.move.y,   &key.move.z,   &key.stretch};
    for (std::size_t i = 0; i < count; ++i) *values[i] = numbers[i];
    if (key.stretch <= 0) return {};
    return key;
}

}  // namespace engine
