// What missions and levels ask for, in words.
#pragma once

#include <string>

class AMission;

namespace StaticFuns {

/// With how far the player is, in green or red when that is wanted; empty without a mission.
std::string GetMissionDes(const AMission* mission, bool bColor);
/// What he does next for it: a talk with whoever has it for him, then what it asks for, then a talk with whoever waits
/// for news.
std::string GetNextStep(const AMission& mission);
/// What the player has to do before he can enter that level; empty when he can.
std::string WhatOpensLevel(int levelID);

}  // namespace StaticFuns
