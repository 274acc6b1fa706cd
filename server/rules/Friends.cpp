#include "rules/Friends.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "model/AFriendComponent.h"
#include "protocol/friends.h"
#include "rules/Chat.h"
#include "rules/People.h"

using nlohmann::json;
using EList = FriendCell::EType;

namespace {

/// The types by avatar: {"1001": 1, "11": 2}.
json& Known(Player& player) {
    json& known = player.avatar.notes["friends"];
    if (!known.is_object()) known = json::object();
    return known;
}

EList TypeOf(const Avatar& avatar, std::int64_t other) {
    const json& notes = avatar.notes;
    return notes.contains("friends") ? EList(notes["friends"].value(std::to_string(other), int(EList::Num)))
                                     : EList::Num;
}

FriendCell ToRecord(const Avatar& other, EList type) {
    return ToFriendCell(other, type, People::IsHere(other.AvatarID));
}

GCFriendListResult FriendList(Player& player, const CGFriendListRequest&) {
    GCFriendListResult result;
    for (const auto& [id, type] : Known(player).items()) {
        if (const People::Person other = People::Find(std::stoll(id))) {
            result.friends.push_back(ToRecord(*other, EList(type.get<int>())));
        }
    }
    return result;
}

/// By his name, by the number that players see, or by his id.
People::Person FindWanted(const CGAddFriendRequest& request) {
    if (!request.avatarName.empty()) return People::Find(request.avatarName);
    if (request.avatarDisplayID == 0) return People::Find(request.avatarID);
    const People::Person other = People::Find(AAvatarCommon::DisplayAvatarIDToAvatarID(request.avatarDisplayID));
    return other && other->DisplayAvatarID() == request.avatarDisplayID ? other : nullptr;
}

/// Whom he has made his friend hears of it, unless he doesn't want to hear from him.
void Tell(Player& player, const Avatar& newFriend) {
    Chat::Greet(player, newFriend);
    Player* const other = Player::Find(newFriend.AvatarID);
    if (!other || Friends::HasBlocked(newFriend, player.avatar.AvatarID) || !Chat::MayAddress(player.avatar)) return;
    const bool isMutual = TypeOf(newFriend, player.avatar.AvatarID) == EList::Friend;
    other->Push(GCGameMessage{isMutual ? "befriended_too" : "befriended", {player.avatar.AvatarName()}});
}

GCAddFriendResult AddFriend(Player& player, const CGAddFriendRequest& request) {
    using enum GCAddFriendResult::EResult;
    const bool isFriend = request.eType == EList::Friend;
    const People::Person other = FindWanted(request);
    if (!other || other->AvatarID == player.avatar.AvatarID || (!isFriend && request.eType != EList::Black)) {
        return {request.avatarName.empty() ? InvalidDisplayID : InvalidName};
    }
    if (TypeOf(player.avatar, other->AvatarID) == request.eType) return {isFriend ? AlreadyInFriend : AlreadyInBlack};
    if (isFriend && !People::IsHere(other->AvatarID)) return {Offline};
    json& known = Known(player);
    if (std::count(known.begin(), known.end(), int(request.eType)) >= InitValueDefs::cFriendMaxNum)
        return {isFriend ? TooManyFriend : TooManyBlack};
    known[std::to_string(other->AvatarID)] = int(request.eType);
    if (isFriend) Tell(player, *other);
    return {Success, ToRecord(*other, request.eType)};
}

GCDeleteFriendResult DeleteFriend(Player& player, const CGDeleteFriendRequest& request) {
    using enum GCDeleteFriendResult::EResult;
    if (TypeOf(player.avatar, request.targetID) != request.eType) {
        return {request.eType == EList::Black ? NotInBlack : NotYourFriend, request.targetID};
    }
    Known(player).erase(std::to_string(request.targetID));
    return {Success, request.targetID};
}

const Rules friendsRules{FriendList, AddFriend, DeleteFriend};

}  // namespace

void Friends::ShowStatus(const Avatar& person) {
    for (const auto& [id, player] : Player::All()) {
        const EList type = TypeOf(player->avatar, person.AvatarID);
        if (type == EList::Friend) player->Push(GCFriendStatusNotify{ToRecord(person, type)});
    }
}

bool Friends::HasBlocked(const Avatar& avatar, std::int64_t other) { return TypeOf(avatar, other) == EList::Black; }

bool Friends::AreFriends(const Avatar& one, const Avatar& other) {
    const EList his = TypeOf(one, other.AvatarID), others = TypeOf(other, one.AvatarID);
    return (his == EList::Friend || others == EList::Friend) && his != EList::Black && others != EList::Black;
}
