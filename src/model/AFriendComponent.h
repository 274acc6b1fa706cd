// Friends, blocked players and recent contacts, and what was said: in private with each, and on the public channels.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/Events.h"
#include "protocol/common.h"

class AAvatarCommon;

/// An avatar as it stands in others' lists.
FriendCell ToFriendCell(const AAvatarCommon& ac, FriendCell::EType eType, bool bOnline);

struct FriendChatCell {
    std::int64_t senderID = 0;
    std::string senderName;
    std::int64_t receiveTime = 0;
    std::int64_t receiverID = 0;
    std::string content;
};

class AFriendComponent {
public:
    /// Whoever is known otherwise is no recent contact: neither becomes one nor stays one.
    void AddFriend(const FriendCell& fc);
    FriendCell AddFriend(std::int64_t avatarID, int level, const std::string& sname, int contentID,
                         FriendCell::EType eType, bool bOnline);
    FriendCell AddFriend(const AAvatarCommon& ac, FriendCell::EType eType, bool bOnline);
    /// A recent contact, of whom only the name is known.
    void AddContact(std::int64_t avatarID, const std::string& name);
    void RemoveFriend(std::int64_t avatarID);
    /// Takes the level, and whether he is online.
    void UpdateFriend(const FriendCell& fc);
    void UpdateFriend(const AAvatarCommon& ac);  // only the level

    /// The entry by which somebody was first known; nothing for a stranger.
    const FriendCell* FindFriend(std::int64_t avatarID) const;
    /// Those online first, then by level.
    std::vector<FriendCell> GetTypedFriends(FriendCell::EType eType) const;
    std::vector<FriendCell> GetAllFriends() const;

    /// Marks the conversation as new, unless the player himself says it.
    const FriendChatCell& OnAddFriendChatHistory(std::int64_t friendID, FriendChatCell line);
    /// Reading it takes the mark away.
    const std::vector<FriendChatCell>& OnGetFriendChatHistories(std::int64_t friendID);
    void RemoveNewFriendChatTag(std::int64_t friendID);
    std::vector<std::int64_t> GetFriendIDsChatting() const;

    bool bRequested = false;  // the list, once for each avatar

    /// What was said in private, by friend, and whose words are new. It outlives the avatar's stay in the city.
    struct Conversations {
        std::map<std::int64_t, std::vector<FriendChatCell>> lines;
        std::set<std::int64_t> news;
    } conversations;

private:
    std::vector<FriendCell> friends;  // in order of arrival; one player may be of several types
};

struct ChatCell {
    std::int64_t sSenderID = 0;
    std::string sSenderName;
    std::int64_t sReceiverID = 0;
    std::string sReceiverName;
    std::string sContent;
};

/// The last lines of each channel.
struct AChatManagerClient {
    void OnAddChatCell(const GCChatResultData& chatData);

    std::map<CGChatRequestData::EChannel, std::deque<ChatCell>> dChatHistory;
    std::deque<std::pair<CGChatRequestData::EChannel, ChatCell>> lastLines;  // of all channels, as they came
};

/// Tells of the line, now or once more.
ChatEvent ToEvent(CGChatRequestData::EChannel channel, const ChatCell& line);
