// What a challenge in the arena comes to, also one that the client refuses by itself.
#pragma once

#include "protocol/game.h"

void TellArenaChallenge(ArenaChallengeResult::EChallengeResult eResult);
