// What the servers want to know of the player's account, each as a JSON text.
#pragma once

#include <string>

namespace AccountText {

/// For the login server: the channel's account when one is signed in, otherwise the social one.
std::string ForLogin();
/// For the game server.
std::string ForGame();

}  // namespace AccountText
