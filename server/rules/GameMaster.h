// The orders of game masters: chat lines that begin with "!zcmd". Nobody else ever sees one. Obeyed are only the
// accounts that the setting "gamemasters" names, with commas between them; by default nobody.
#pragma once

#include "Player.h"

namespace GameMaster {

bool IsOrder(std::string_view line);
GCChatResultData Obey(Player& player, std::string_view line);

/// May enter levels that are closed to others, too.
bool IsOne(const Avatar& avatar);
/// Until the server ends.
void Appoint(const Player& player);

}  // namespace GameMaster
