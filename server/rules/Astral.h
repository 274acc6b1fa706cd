// Astral stones, as they are told and kept.
#pragma once

#include <nlohmann/json.hpp>

#include "model/AAstralComponent.h"

struct GCAstralUpdateData;

namespace Astral {

GCAstralUpdateData ToRecord(const AAstralComponent& stones);
nlohmann::json ToJson(const AAstralComponent& stones);
/// All but the stones themselves; those come one by one. False for one that no table has, or that finds no place.
void Read(AAstralComponent& stones, const nlohmann::json& stored);
bool ReadStone(AAstralComponent& stones, const std::string& stored);

/// There is a place to wear one for every ten levels.
void OpenPlaces(AAstralComponent& stones, int avatarLevel);

}  // namespace Astral
