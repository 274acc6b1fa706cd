// Sounds made from their names, for all that have no file. A word in the name ("sword", "coin") chooses the kind, and
// the rest of the name varies it; what has "Background" in its path is music that goes round.
#pragma once

#include <string>

#include "engine/Tones.h"

namespace engine {

Score ScoreOf(const std::string& clip);
/// A background of half a minute or more: chords, bass, a harp and a tune, calm or tense by the place in its name.
Score Compose(const std::string& name);

/// The same for a name on every machine.
std::uint32_t SeedOf(const std::string& name);

}  // namespace engine
