// The arena: who can be challenged, and how often and when the player may.
#pragma once

#include <vector>

#include "protocol/arena.h"

class AArenaManagerClient {
public:
    static AArenaManagerClient& Instance();

    int GetColdTimeSeconds() const;  // below 0 when it is over
    int GetValidChallengeNum() const;

    std::vector<SelectArenaResult::ArenaRankInfo> avatarList;
};
