// What results tell the player: lines of the notice and dialogs, by the key of their text.
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "data/Activities.h"
#include "data/Vip.h"

/// A line of the notice.
void CommonTip(const std::string& key, std::vector<std::string> arguments = {});
/// One that is in words already.
void TextTip(const std::string& text);
/// One about a player, whose name is only text, whatever he calls himself.
void PlayerTip(const std::string& key, const std::string& name);

/// The name of a code as the contract declares it, or its number.
template <class Enumeration>
std::string NameOrNumber(Enumeration code) {
    const char* const name = NameOf(code);
    return name ? name : std::to_string(std::underlying_type_t<Enumeration>(code));
}

namespace OnlineSubsystem {

void goldNotEnough();
/// Also offers to buy some; so does any other tip "notEnoughDiamond", unless that is switched off.
void diamondNotEnough();
inline bool shouldOpenDiamondTip = true;
void prestigeNotEnough();
void lowLevelTip();
void lowLevelTip(int needed);
/// The lowest level that would do; below 1 when it isn't known.
void vipNotEnough(int vipLv);
/// The first level that allows more of it than his; without one, that it is used up for today.
void vipNotEnough(EVipWelfare welfare);

/// Names the level that it needs, when that is missing; else the tip with the hour at which it opens.
void activityNotOpen(EActivity activity, const char* tip);

/// Back to the first screen.
void returnToLogin();
/// Tells that in a box whose only button leads there.
void TellAndReturnToLogin(const char* key);
/// Asks the player to sign in again; there is no other way on.
void reconnectGameServerTip();
/// For screens, once a second: the same when the connection is gone and no box is open, which a tap may be about to
/// close.
void watchGameServer();

}  // namespace OnlineSubsystem
