// Whether what the rules have noted is still as they have left it. Only they know how it must look; so each subject is
// saved with a seal, and one whose seal is broken is left out before any rule stumbles over it.
#pragma once

#include <nlohmann/json.hpp>

namespace Seals {

/// One for each subject.
nlohmann::json Of(const nlohmann::json& notes);

/// Notes from before there were seals are whole. False when something had to be left out.
bool Check(nlohmann::json& notes, const nlohmann::json& seals);

}  // namespace Seals
