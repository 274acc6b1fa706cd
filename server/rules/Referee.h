// Whether a player can have done in a fight what his client tells. A late network makes nobody a liar: what he and the
// others know of each other may be more than a second old, and messages come in bunches.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <utility>
#include <vector>

#include "engine/Math.h"

struct SkillCourse;

// `now` is in seconds, and never goes back.

/// Where somebody has been lately. The others see him where he was, and strike at him there.
class Trail {
public:
    Trail() = default;
    /// He has always been there.
    explicit Trail(engine::Vector3 place) : places{{0, place}} {}

    void Add(engine::Vector3 place, double now);
    /// How near he has come to that place since then, with where he was at that time.
    float DistanceFrom(engine::Vector3 place, double since) const;

private:
    std::deque<std::pair<double, engine::Vector3>> places;  // and since when he was there
};

class Referee {
public:
    static constexpr int roll = 0;  // as a skill
    /// So often one use of the skill hits somebody who stays in its way.
    static int HitsOf(int skillID);

    /// So far from where he was seen last: he may have run, rolled or been drawn there.
    bool LetsGo(float distance, double now);
    /// The skill is ready again, and what he did before is over, or makes room for it. A normal attack begins anew with
    /// each of its strikes, from 0 on.
    bool LetsBegin(int skillID, int strike, double coolDown, engine::Vector3 place, double now);
    /// The skill reaches somebody from where he is, or from where it began if it goes on by itself; and it hits that
    /// one once more by now.
    bool LetsHit(int skillID, std::int64_t target, const Trail& his, engine::Vector3 place, double now);

    /// With him goes all that he has sent out; but his skills aren't ready any sooner.
    void Leave();

private:
    /// What may still hit.
    struct Use {
        struct Hits {
            std::size_t next = 0;  // of its course
            int count = 0;
        };
        int skillID;
        const SkillCourse* course;
        double beganAt;
        engine::Vector3 place;
        std::map<std::int64_t, Hits> hits{};  // by whom it hits
    };
    std::vector<Use> uses;

    std::map<int, double> readyAt;                    // by skill
    double skillEnd = 0, rollEnd = 0, strikeEnd = 0;  // of the last ones; nothing when the strike was cut short
    int nextStrike = 0;
    double seenAt = 0;    // he can't have come to his place before
    bool isAway = false;  // by what his client tells, he is where he can't be yet
};
