// What a player begins with.
#pragma once

#include <memory>
#include <string>

#include "model/AAvatarCommon.h"

std::shared_ptr<AAvatarCommon> NewAvatar(const std::string& name, int profession);
/// The strength of an avatar of its level, before anything that it wears.
void SetStrength(AAvatarCommon& avatar);
