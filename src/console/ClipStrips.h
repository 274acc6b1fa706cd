// Saves pictures of how everybody in a fight moves, for a look at them: each clip from left to right, in ten moments.
#pragma once

#include <filesystem>

/// Needs the game's tables and components, and that no World is there. Ten clips go into a picture; "size.png" has all
/// figures as large as a player sees them.
bool SaveClipStrips(const std::filesystem::path& folder);
