// How much is drawn: 100 little, 101 more, 102 everything. The player's choice is kept for each avatar; a fight of many
// may lower it while it lasts.
#pragma once

#include "engine/Node.h"

namespace StaticFuns {

int GetScreenLevel();
/// Keeps the player's choice, and shows it.
void SetScreenLevel(int level);
/// Another level for as long as this scene lasts, without keeping it.
void OverrideScreenLevel(int level);

/// The light and the surfaces of the player's character.
void ShowScreenLevel();
/// No effect has more particles than the level allows.
void SetParticlesMaxNum(engine::Node& effect);

}  // namespace StaticFuns
