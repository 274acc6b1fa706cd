// Saves pictures of all effects of fights, for a look at them: each from left to right, in ten moments.
#pragma once

#include <filesystem>

/// Needs the game's tables and components, and that no World is there. Ten effects go into a picture.
bool SaveEffectStrips(const std::filesystem::path& folder);
