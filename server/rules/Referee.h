// Whether a player can have done in a fight what his client tells. A late network makes nobody a liar: what he and the
// others know of each other may be more than a second old, and messages come in bunches.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <utility>
#include <vector>

#include "engine/Math.h"

// `now` is in seconds, and never goes back.

/// Where somebody has been lately. The others see him where he was, and strike at him there.
class Trail {
public:
    Trail() = default;
    /// He has always been there.
    explicit Trail(engine::Vector3 place) : places{{0, place}} {}

    void Add(engine::Vector3 place, double now);
    /// Where he has been since then, with the place where he was at that time.
    std::vector<engine::Vector3> Since(double time) const;

private:
    std::deque<std::pair<double, engine::Vector3>> places;  // and since when he was there
};

class Referee {
public:
    /// How near a skill can have come to somebody. 0 is a roll, and above 100000 are the normal attacks.
    static float DistanceOf(int skillID, const Trail& attacker, const Trail& target, double now);

    /// So far from where he was seen last: he may have run, rolled or been carried there.
    bool LetsGo(float distance, double now);
    /// The skill is ready again, and the one before is over.
    bool LetsBegin(int skillID, double coolDown, double now);
    /// The skill reaches somebody so far away, and hits him once more by now.
    bool LetsHit(int skillID, std::int64_t target, float distance, double now);

private:
    struct Hits {
        int count = 0;    // since the skill began
        double next = 0;  // when there can be another one
    };
    struct Use {
        double readyAt = 0, beganAt = 0;
        std::map<std::int64_t, Hits> hits;  // by whom it has hit
    };
    std::map<int, Use> uses;                  // by skill
    std::map<std::int64_t, double> nextHits;  // when there can be another one, by whom it is to hit
    int current = 0;                          // the skill that he has begun last
    double freeAt = 0;                        // when he can begin another one
    double seenAt = 0;                        // he can't have come to his place before
};
