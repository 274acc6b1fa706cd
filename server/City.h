// Who is in the city: the players who are connected, and a few who only seem to be. Everybody sees everybody.
#pragma once

#include <chrono>
#include <map>
#include <vector>

#include "protocol/game.h"

class City {
public:
    using Person = GCMoveResultData::GCSyncAvatarInfo;

    /// Someone who sees the others.
    struct Witness {
        virtual ~Witness() = default;
        virtual void See(const GCMoveResultData& move) = 0;
    };

    City();

    /// Also tells the newcomer who is there already.
    void Enter(const Person& person, Witness* witness);
    void Move(const Person& person);
    void Leave(std::int64_t avatarID);

    /// Now and then: some of those who only seem to be walk on.
    void Tick();

private:
    struct Presence {
        Person person;
        Witness* witness;  // nothing for those who only seem to be
    };
    void Tell(std::int64_t about, const GCMoveResultData& move);

    std::map<std::int64_t, Presence> people;  // by avatar
    std::chrono::steady_clock::time_point nextWalk;
    std::size_t walks = 0;
};
