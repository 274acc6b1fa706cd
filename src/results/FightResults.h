// What a challenge in the arena comes to, also one that the client refuses by itself.
#pragma once

#include "protocol/arena.h"

void TellArenaChallenge(ArenaChallengeResult::EChallengeResult eResult);
