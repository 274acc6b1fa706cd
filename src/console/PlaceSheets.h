// Saves pictures of the places that levels lead through, for a look at them side by side.
#pragma once

#include <filesystem>

/// Needs the game's tables and components, and that no World is there. One file for each scene, named after it: what
/// the player sees at its start, its fights and its end, with the monsters who are born there; the whole from above,
/// with walls in red and the way that leads on in white; and the picture of its levels.
bool SavePlaceSheets(const std::filesystem::path& folder);
