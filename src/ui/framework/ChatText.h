// Lines of chat as the city and the chat screens show them. Whatever players write is drawn as it stands; a link leads
// somewhere only where the game itself has written it.
#pragma once

#include <cstdint>
#include <string>

struct ChatEvent;
class UIInput;

/// What a player has written, with the words masked that nobody should read.
std::string PlayersWords(std::string_view text);
/// What the player wants to say, ready to be sent; empty, with a tip when it is too long, if there is nothing to send.
std::string WordsToSend(const std::string& typed);
/// What the server has refused stands in the field again, before what was typed since.
void PutBack(std::string& said, UIInput& field);

/// What was said, ready to stand among marks.
std::string ChatContent(const ChatEvent& line);
/// A player's name, or another word for him, that can be tapped.
std::string PlayerLink(std::int64_t avatarID, const std::string& name, const std::string& shown = {});
/// "[World] Ann: Hello"; empty when there is nothing to show.
std::string ChatLine(const ChatEvent& line);

/// The player has seen what that friend wrote: whoever marks it as new hears of it.
void ReadFriendChat(std::int64_t friendID);

/// Asks the server for the player, the piece of equipment or the team that a tapped link leads to.
void FollowChatLink(const std::string& link);
