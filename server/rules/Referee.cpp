#include "rules/Referee.h"

#include <algorithm>
#include <limits>

namespace {

constexpr double bunch = 0.8;      // seconds by which a message may seem too early, since the ones before were late
constexpr double quickest = 0.07;  // seconds from hit to hit on the same fighter, by all skills together

struct SkillLimits {
    int skillID;
    float reach;          // with what he moves before he tells of it
    double seconds;       // for which he can begin nothing else
    double first;         // seconds until it can hit
    int hits;             // of one use on the same fighter
    bool goesOn = false;  // without him: it flies, burns, or stays where he was
    double every = 0.18;  // seconds from hit to hit, when they are quickest
};
constexpr SkillLimits skillLimits[] = {
    {0, 0, 0.2, 0, 0},  // a roll
    // the soldier's
    {1, 8, 1.5, 0.35, 4},
    {2, 10, 3.5, 0.4, 7},
    {3, 9, 1.6, 0.7, 6, true},
    {4, 6, 3.6, 0.2, 13},
    // the gunner's
    {6, 9, 1.6, 0.3, 4},
    {7, 10, 2.3, 0.3, 10},
    {8, 10, 0.8, 0.4, 5, false, 0.08},
    {9, 10, 1.3, 0.6, 4},
    // the wizard's
    {11, 60, 1, 0.3, 18, true},
    {12, 60, 1, 0, 48, true, 0.08},
    {13, 13, 1, 0.9, 6, true},
    {14, 10, 1.8, 0.9, 4, true},
    // a strike of each one's normal attack, which a roll may cut short
    {100001, 6, 0.3, 0.15, 1, false, 0.3},
    {100002, 7, 0.3, 0.15, 2, false, 0.3},
    {100003, 20, 0.3, 0, 4, true, 0.3},  // with those that still fly
};

const SkillLimits& LimitsOf(int skillID) {
    const auto* const found = std::ranges::find(skillLimits, skillID, &SkillLimits::skillID);
    return found == std::end(skillLimits) ? *skillLimits : *found;
}

}  // namespace

void Trail::Add(engine::Vector3 place, double now) {
    constexpr double longest = 8;
    places.emplace_back(now, place);
    while (places.size() > 1 && places[1].first < now - longest) places.pop_front();
}

std::vector<engine::Vector3> Trail::Since(double time) const {
    std::vector<engine::Vector3> since;
    for (auto place = places.rbegin(); place != places.rend(); ++place) {
        since.push_back(place->second);
        if (place->first <= time) break;
    }
    return since;
}

float Referee::DistanceOf(int skillID, const Trail& attacker, const Trail& target, double now) {
    constexpr double late = 2.5;     // as old as what the attacker sees can be when his blow is told
    constexpr double longest = 5.5;  // for which a skill goes on without him, from where he was
    const double since = LimitsOf(skillID).goesOn ? now - longest : now;
    float nearest = std::numeric_limits<float>::max();
    for (const engine::Vector3 from : attacker.Since(since)) {
        for (const engine::Vector3 to : target.Since(now - late)) nearest = std::min(nearest, Distance(from, to));
    }
    return nearest;
}

bool Referee::LetsGo(float distance, double now) {
    constexpr double fastest = 10;  // units a second, of one who rolls again and again
    constexpr double longest = 5;   // seconds that he may have stood: they take him over a whole battlefield
    const double there = std::max(seenAt, now - longest) + distance / fastest;
    if (there > now) return false;
    seenAt = there;
    return true;
}

bool Referee::LetsBegin(int skillID, double coolDown, double now) {
    const auto last = uses.find(skillID);
    const double readyAt = last == uses.end() ? 0 : last->second.readyAt;
    if (std::max(readyAt, freeAt) > now + bunch) return false;
    Use& use = uses[skillID];
    use.readyAt = std::max(use.readyAt, now) + coolDown;
    use.beganAt = std::max(freeAt, now);
    for (auto& [target, hits] : use.hits) hits.count = 0;  // the pause after the last one goes on
    freeAt = std::max(freeAt, now) + LimitsOf(skillID).seconds;
    current = skillID;
    return true;
}

bool Referee::LetsHit(int skillID, std::int64_t target, float distance, double now) {
    const SkillLimits& limits = LimitsOf(skillID);
    const auto use = uses.find(skillID);
    const bool isUnderWay = use != uses.end() && (limits.goesOn || skillID == current);
    if (!isUnderWay || distance > limits.reach) return false;
    Hits& hits = use->second.hits[target];
    if (hits.count == 0) hits.next = std::max(hits.next, use->second.beganAt + limits.first);
    double& next = nextHits[target];
    if (hits.count >= limits.hits || std::max(hits.next, next) > now + bunch) return false;
    ++hits.count;
    next = std::max(next, now) + quickest;
    hits.next = std::max(hits.next, now) + limits.every;
    return true;
}
