// Astral stones, as they are told and kept.
#pragma once

#include <nlohmann/json.hpp>

#include "model/AAstralComponent.h"

namespace Astral {

GCAstralUpdateData ToRecord(const AAstralComponent& stones);
nlohmann::json ToJson(const AAstralComponent& stones);
void Read(AAstralComponent& stones, const nlohmann::json& stored);

/// There is a place to wear one for every ten levels.
void OpenPlaces(AAstralComponent& stones, int avatarLevel);

}  // namespace Astral
