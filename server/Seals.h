// What the rules have noted is kept twice, since only they know how it must look: a seal tells which of the two is
// still as they have left it. So damage to one takes nothing that is somebody's, and brings nothing again that comes
// once.
#pragma once

#include <nlohmann/json.hpp>

namespace Seals {

/// For each subject its seal, and a copy.
nlohmann::json Of(const nlohmann::json& notes);

/// Notes from before there were seals are whole. False when something had to be left out, before any rule stumbles over
/// it: both were damaged, or it comes from before there were copies. Each payment that can be read in either stays, so
/// that it isn't given again; `payment` is what the rules note for one.
bool Check(nlohmann::json& notes, const nlohmann::json& seals,
           nlohmann::json::value_t payment = nlohmann::json::value_t::object);

}  // namespace Seals
