/*
 * Keeps the player's list of friends, blocked players and recent contacts, the private
 * conversations with them, and the latest lines of the chat channels. The overloads of AddFriend
 * lead to the one that takes a cell, which decides whether an entry is admitted. Entries stay in
 * order of arrival, and lookups by id rely on that to give the earliest one. Private lines are
 * stored without a limit, together with a set of the friends whose words are unread; channel lines
 * are kept in short queues that drop the oldest.
 */
#include "model/AFriendComponent.h"

#include <algorithm>

#include "model/AAvatarCommon.h"

namespace {

// Applies to each channel's queue and, separately, to the queue of all channels together.
constexpr std::size_t linesOfChannel = 20;

}  // namespace

FriendCell ToFriendCell(const AAvatarCommon& ac, FriendCell::EType eType, bool bOnline) {
    return {ac.AvatarID, ac.AvatarName(), ac.GetLevel(), ac.GetContentID(), eType, bOnline};
}

// The pointer leads into the vector, so adding or removing an entry may invalidate it.
const FriendCell* AFriendComponent::FindFriend(std::int64_t avatarID) const {
    const auto found = std::ranges::find(friends, avatarID, &FriendCell::avatarID);
    return found == friends.end() ? nullptr : &*found;
}

void AFriendComponent::AddFriend(const FriendCell& fc) {
    if (fc.eType != FriendCell::EType::Temp) {
        std::erase_if(friends, [&](const FriendCell& other) {
            return other.avatarID == fc.avatarID && other.eType == FriendCell::EType::Temp;
        });
    }
    // A recent contact is refused if the player has any entry at all, another type just if he has
    // one of that same type. So one player can be held under two lasting types, and adding him
    // again doesn't refresh the entry he has.
    const bool isKnown = std::ranges::any_of(friends, [&](const FriendCell& other) {
        return other.avatarID == fc.avatarID && (fc.eType == FriendCell::EType::Temp || other.eType == fc.eType);
    });
    if (!isKnown) friends.push_back(fc);
}

FriendCell AFriendComponent::AddFriend(std::int64_t avatarID, int level, const std::string& sname, int contentID,
                                       FriendCell::EType eType, bool bOnline) {
    const FriendCell cell{avatarID, sname, level, contentID, eType, bOnline};
    AddFriend(cell);
    // The cell as it was asked for, even when the list has refused it.
    return cell;
}

FriendCell AFriendComponent::AddFriend(const AAvatarCommon& ac, FriendCell::EType eType, bool bOnline) {
    const FriendCell cell = ToFriendCell(ac, eType, bOnline);
    AddFriend(cell);
    return cell;
}

void AFriendComponent::AddContact(std::int64_t avatarID, const std::string& name) {
    AddFriend(avatarID, 0, name, 0, FriendCell::EType::Temp, false);
}

void AFriendComponent::RemoveFriend(std::int64_t avatarID) {
    const auto found = std::ranges::find(friends, avatarID, &FriendCell::avatarID);
    if (found != friends.end()) friends.erase(found);
}

void AFriendComponent::UpdateFriend(const FriendCell& fc) {
    // Goes through the whole list, as one player may have several entries; the name and the
    // content id stay as they were.
    for (FriendCell& held : friends) {
        if (held.avatarID != fc.avatarID) continue;
        held.avatarLevel = fc.avatarLevel;
        held.bOnline = fc.bOnline;
    }
}

void AFriendComponent::UpdateFriend(const AAvatarCommon& ac) {
    for (FriendCell& held : friends) {
        if (held.avatarID == ac.AvatarID) held.avatarLevel = ac.GetLevel();
    }
}

std::vector<FriendCell> AFriendComponent::GetTypedFriends(FriendCell::EType eType) const {
    std::vector<FriendCell> typed = friends;
    std::erase_if(typed, [&](const FriendCell& cell) { return cell.eType != eType; });
    // Comparing pairs puts an online friend of level 5 before an offline one of level 60. The
    // stable sort leaves equals in order of arrival.
    std::ranges::stable_sort(typed, [](const FriendCell& a, const FriendCell& b) {
        return std::pair(a.bOnline, a.avatarLevel) > std::pair(b.bOnline, b.avatarLevel);
    });
    return typed;
}

std::vector<FriendCell> AFriendComponent::GetAllFriends() const {
    std::vector<FriendCell> all;
    for (const FriendCell& cell : friends) {
        // Keeps one entry for each player, the first. Addresses are compared, so the loop has to
        // go by reference.
        if (FindFriend(cell.avatarID) == &cell) all.push_back(cell);
    }
    return all;
}

void AFriendComponent::RemoveNewFriendChatTag(std::int64_t friendID) { conversations.news.erase(friendID); }
std::vector<std::int64_t> AFriendComponent::GetFriendIDsChatting() const {
    return {conversations.news.begin(), conversations.news.end()};
}

const FriendChatCell& AFriendComponent::OnAddFriendChatHistory(std::int64_t friendID, FriendChatCell line) {
    // A line whose receiver is the friend was said by the player himself and is nothing new to
    // him.
    if (line.receiverID != friendID) conversations.news.insert(friendID);
    // The reference holds until the next line for the same friend, which may move the vector's
    // contents.
    return conversations.lines[friendID].emplace_back(std::move(line));
}

const std::vector<FriendChatCell>& AFriendComponent::OnGetFriendChatHistories(std::int64_t friendID) {
    RemoveNewFriendChatTag(friendID);
    // Creates an empty conversation for a friend without one, so there is always something to
    // refer to.
    return conversations.lines[friendID];
}

void AChatManagerClient::OnAddChatCell(const GCChatResultData& chatData) {
    std::deque<ChatCell>& lines = dChatHistory[chatData.eChannle];
    lines.push_back(
        {chatData.avatarID, chatData.sAvatarName, chatData.receiverID, chatData.receiverName, chatData.sContent});
    // Copied while the new line is still at the back of its channel's queue. With 20 lines held,
    // the 21st pushes out the oldest; a line can thus leave the common queue while its own channel
    // still shows it.
    lastLines.emplace_back(chatData.eChannle, lines.back());
    if (lines.size() > linesOfChannel) lines.pop_front();
    if (lastLines.size() > linesOfChannel) lastLines.pop_front();
}

ChatEvent ToEvent(CGChatRequestData::EChannel channel, const ChatCell& line) {
    ChatEvent event;
    event.eChannel = int(channel);
    event.sContent = line.sContent;
    event.avatarID = line.sSenderID;
    event.sSenderName = line.sSenderName;
    event.sReceiverName = line.sReceiverName;
    event.receiverID = line.sReceiverID;
    return event;
}
