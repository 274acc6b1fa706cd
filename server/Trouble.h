// What goes wrong on purpose, for tours of the bad days. It is told by the file trouble.txt beside the accounts, which
// may change at any time; it holds one word:
//
//     maintenance, version    the gate of the first scene stays closed
//     bundle, hash, key       the tables come damaged, without a usable hash, or with one that isn't made of them
//     content                 there are no files
//     login, full             the login or the game server refuses the player
//     deserted                there is no game server
//     barred                  no avatar is let in
//     queue                   the player has to wait behind five others, for ever
//     lost                    the next thing that the player asks ends the connection
//     refusing                the answer to everything is no
//     late                    no answer comes before this is over
//     silent                  the server says nothing any more
//     garbled                 nothing that the player asks is answered readably
//     visitor                 no trouble: another player is in the city for as long as it stands there
//     company                 no trouble: whoever looks for opponents waits until another player does, too
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Trouble {

void LookIn(std::filesystem::path folder);
bool Is(std::string_view word);

/// Where tours leave word, and the first line of such a file; empty when there is none.
const std::filesystem::path& Folder();
std::string Read(const char* file);

}  // namespace Trouble
