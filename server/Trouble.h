// What goes wrong on purpose, for tours of the bad days. It is told by the file trouble.txt beside the accounts, which
// may change at any time; it holds one word:
//
//     maintenance, version    the gate of the first scene stays closed
//     bundle, hash            the tables come damaged, or without a usable hash
//     content                 there are no files
//     login, full             the login or the game server refuses the player
//     lost                    the next thing that the player asks ends the connection
//     visitor                 no trouble: another player is in the city for as long as it stands there
#pragma once

#include <filesystem>
#include <string_view>

namespace Trouble {

void LookIn(std::filesystem::path folder);
bool Is(std::string_view word);

}  // namespace Trouble
