#include "rules/Chat.h"

#include "Allowance.h"
#include "Clock.h"
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/GameConfig.h"
#include "core/Unicode.h"
#include "data/ChatLink.h"
#include "data/Texts.h"
#include "protocol/friends.h"
#include "rules/ActivePoints.h"
#include "rules/Companions.h"
#include "rules/Friends.h"
#include "rules/GameMaster.h"
#include "rules/People.h"
#include "rules/Teams.h"

using EChannel = CGChatRequestData::EChannel;

namespace {

constexpr std::chrono::minutes silence{3};  // between two who begin by themselves
constexpr std::size_t longestLink = 100;    // its words are the game's own

bool IsTooLong(const std::string& text) { return int(ToUnicode(text).size()) > GameConfig::GetChatLimit(); }

/// One after the other: what companions say on such an occasion. Of what they say by themselves, each evening begins
/// with something else.
std::string Phrase(const std::string& occasion, const std::string& name = {}) {
    static std::map<std::string, int> last{{"talk", ApiRandom::Instance().Next(30)}};
    const auto key = [&](int number) { return fmt::format("companion_{}{}", occasion, number); };
    int& number = last[occasion];
    ++number;
    if (TemplateLocalText::GetText(key(number)) == key(number)) number = 1;  // that was all
    return TemplateLocalText::Format(key(number), name);
}

const Avatar& NextCompanion() {
    static std::size_t last = 0;
    const auto& all = Companions::All();
    do last = (last + 1) % all.size();
    while (!People::IsHere(all[last]->AvatarID));
    return *all[last];
}

GCChatResultData Line(EChannel channel, const Avatar& sender, std::string content) {
    return {.eResult = GCChatResultData::EResult::Success,
            .eChannle = channel,
            .sAvatarName = sender.AvatarName(),
            .sContent = std::move(content),
            .avatarID = sender.AvatarID};
}

/// To everybody but the one who says it, and those who don't want to hear him or the one whom he answers.
void TellAll(const GCChatResultData& line, std::int64_t answered = 0) {
    for (const auto& [id, player] : Player::All()) {
        const bool isUnwanted =
            Friends::HasBlocked(player->avatar, line.avatarID) || Friends::HasBlocked(player->avatar, answered);
        if (id != line.avatarID && !isUnwanted) player->Push(line);
    }
}

GCChatResultData Whisper(Player& player, const CGChatRequestData& request) {
    using enum GCChatResultData::EResult;
    const People::Person other = People::Find(request.targetID);
    if (!other || !People::IsHere(request.targetID)) return {Offline};
    if (Friends::HasBlocked(*other, player.avatar.AvatarID)) return {Forbidden, EChannel::personal};
    GCChatResultData line = Line(EChannel::personal, player.avatar, request.sContent);
    line.receiverID = other->AvatarID;
    line.receiverName = other->AvatarName();
    if (Friends::AreFriends(player.avatar, *other)) {
        ActivePoints::Done(player, EActivePointBehavior::FriendInteraction);
    }
    if (Player* const receiver = Player::Find(request.targetID)) {
        if (receiver != &player) receiver->Push(line);
    } else {
        GCChatResultData answer = Line(EChannel::personal, *other, Phrase("answer", player.avatar.AvatarName()));
        answer.receiverID = player.avatar.AvatarID;
        answer.receiverName = player.avatar.AvatarName();
        player.Push(answer);
    }
    return line;
}

GCChatResultData Say(Player& player, const CGChatRequestData& request) {
    using enum GCChatResultData::EResult;
    if (GameMaster::IsOrder(request.sContent)) return GameMaster::Obey(player, request.sContent);
    const std::optional<ChatLink> link = ChatLink::Read(request.sContent);
    if (request.sContent.empty()) return {Forbidden};
    if (link ? ToUnicode(link->words).size() > longestLink : IsTooLong(request.sContent)) return {TooLong};
    if (!Chat::MayAddress(player.avatar)) return {InCold};
    const GCChatResultData line = Line(request.eChannle, player.avatar, request.sContent);
    switch (request.eChannle) {
        case EChannel::world:
            TellAll(line);
            if (link) return line;
            TellAll(Line(EChannel::world, NextCompanion(), Phrase("reply", line.sAvatarName)), line.avatarID);
            return line;
        case EChannel::team:
            // Those who aren't in the team yet are meant by its invitations.
            if (!link || !link->IsInvitation()) return Teams::Tell(line) ? line : GCChatResultData{NotInTeam};
            TellAll(line);
            Teams::Advertise(player);
            return line;
        case EChannel::personal: return Whisper(player, request);
        case EChannel::gild: return {NotInGild};
        case EChannel::system: return {Forbidden};
    }
    return {Forbidden};
}

GCFriendChatResult WrittenLine(const Avatar& sender, const Avatar& receiver, std::string content) {
    return {GCFriendChatResult::EResult::Success,
            Now(),
            sender.AvatarID,
            sender.AvatarName(),
            std::move(content),
            receiver.AvatarID};
}

GCFriendChatResult FriendChat(Player& player, const CGFriendChatRequest& request) {
    using enum GCFriendChatResult::EResult;
    const People::Person other = People::Find(request.receiverID);
    if (request.content.empty() || (other && other->AvatarID == player.avatar.AvatarID)) return {Invalid};
    if (GameMaster::IsOrder(request.content)) return {Invalid};  // written into the wrong window
    if (IsTooLong(request.content)) return {TooLong};
    if (!Chat::MayAddress(player.avatar)) return {Invalid};
    if (!other || !People::IsHere(request.receiverID)) return {Offline};
    if (Friends::HasBlocked(*other, player.avatar.AvatarID)) return {YouAreInBlack};
    ActivePoints::Done(player, EActivePointBehavior::FriendInteraction);
    const GCFriendChatResult line = WrittenLine(player.avatar, *other, request.content);
    if (Player* const receiver = Player::Find(request.receiverID)) {
        receiver->Push(line);
    } else {
        player.Push(WrittenLine(*other, player.avatar, Phrase("answer", player.avatar.AvatarName())));
    }
    return line;
}

const Rules chatRules{Say, FriendChat};

}  // namespace

bool Chat::MayAddress(const Avatar& speaker) {
    static std::map<std::int64_t, Allowance> allowances;
    return allowances[speaker.AvatarID].Use(20, std::chrono::seconds(1));
}

void Chat::Greet(Player& player, const Avatar& newFriend) {
    if (!Companions::Find(newFriend.AvatarID)) return;
    player.Push(WrittenLine(newFriend, player.avatar, Phrase("greeting", player.avatar.AvatarName())));
}

void Chat::Tick() {
    static auto next = std::chrono::steady_clock::now() + silence;
    const auto now = std::chrono::steady_clock::now();
    if (now < next) return;
    next = now + silence;
    TellAll(Line(EChannel::world, NextCompanion(), Phrase("talk")));
}
