// Whether a player can have done in a fight what his client tells. A late network makes nobody a liar: what he and the
// others know of each other may be more than a second old, and messages come in bunches.
#pragma once

#include <cstdint>
#include <map>

class Referee {
public:
    /// From so far away a skill may still hit somebody: 0 is a roll, and above 100000 are the normal attacks.
    static float ReachOf(int skillID);

    // `now` is in seconds, and never goes back.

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
