// Letters, with items in them that can be taken once.
#pragma once

#include "Player.h"

namespace Mail {

struct Letter {
    std::string subject, content;  // keys of texts, or texts
    std::string attachments;       // "20001:5,30002:1"
    std::string sender;            // none: the game itself
};

/// Also to somebody who isn't here.
void Send(Avatar& avatar, const Letter& letter);
inline void Send(Player& player, const Letter& letter) { Send(player.avatar, letter); }
/// By letter, whatever room his bag has: for what he has earned and can't take any more.
void Owe(Avatar& avatar, const std::vector<std::pair<int, int>>& rewards, const Letter& letter);
/// Into his bag, or with that letter: then it is false. Until he has read it, it also brings what comes later, but
/// never so much that he would need more than a few free cells at once: then there are several.
bool Hand(Player& player, const std::vector<std::pair<int, int>>& rewards, const Letter& letter);

}  // namespace Mail
