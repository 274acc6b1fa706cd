// The requests that tell something of the player's avatar, or that it forbids.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/common.h"

namespace AClientApis {

/// 0 selects the avatar of the last time.
bool SelectAvatarRequest(std::int64_t iAvatarID);
/// Sends nothing for a weapon or an armour that the avatar wears.
bool EquipSuitRequest(int iSuitContentID);
bool CombatActionRequest(CGCombatActionRequest::EType eType, int skillID, std::int64_t targetID,
                         const std::vector<int>& iargs, const std::vector<float>& fargs,
                         const std::vector<std::int64_t>& i64args = {});
/// Tells the player why when he can't.
bool ArenaChallenge(std::int64_t targetID);
/// Asks for the player's friends, once for each avatar: after that the server tells of all changes.
void FriendListOnce();
/// What the player has to say about the game.
bool UserResponseRequest(const std::vector<std::string>& responses);

}  // namespace AClientApis
