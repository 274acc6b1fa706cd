// What a mission asks for, in words.
#pragma once

#include <string>

class AMission;

namespace StaticFuns {

/// With how far the player is, in green or red when that is wanted; empty without a mission.
std::string GetMissionDes(const AMission* mission, bool bColor);

}  // namespace StaticFuns
