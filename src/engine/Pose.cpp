#include "engine/Pose.h"

#include <charconv>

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

bool AddKey(std::vector<Motion>& motions, std::string_view limb, float at, std::string_view ease,
            std::string_view numbers) {
    Motion::Key key{at, Motion::Ease::Smooth};
    if (ease == "in") {
        key.ease = Motion::Ease::In;
    } else if (ease == "out") {
        key.ease = Motion::Ease::Out;
    } else if (ease == "even") {
        key.ease = Motion::Ease::Even;
    } else if (!ease.empty()) {
        return false;
    }
    float* const values[]{&key.angles.x, &key.angles.y, &key.angles.z, &key.move.x,
                          &key.move.y,   &key.move.z,   &key.stretch};
    std::size_t count = 0;
    for (const char *from = numbers.data(), *const end = from + numbers.size(); from != end; ++count) {
        if (*from == ' ' && ++from == end) break;
        if (count == std::size(values)) return false;
        const auto [next, error] = std::from_chars(from, end, *values[count]);
        if (error != std::errc()) return false;
        from = next;
    }
    if (count != 1 && count != 3 && count != 6 && count != 7) return false;
    auto motion = std::find_if(motions.begin(), motions.end(), [&](const Motion& one) { return one.limb == limb; });
    if (motion == motions.end()) motion = motions.insert(motion, {std::string(limb), {}});
    if (!motion->keys.empty() && motion->keys.back().at >= at) return false;
    motion->keys.push_back(key);
    return true;
}

}  // namespace engine
