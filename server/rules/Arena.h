// The places of the arena.
#pragma once

#include "rules/People.h"

namespace Arena {

/// By their strength, with newcomers at the end. Whoever has won a place stands there, before its last owner.
std::vector<People::Person> Ladder();

}  // namespace Arena
