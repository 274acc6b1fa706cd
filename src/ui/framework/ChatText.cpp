#include "ui/framework/ChatText.h"

#include "core/Events.h"
#include "core/GameConfig.h"
#include "core/Unicode.h"
#include "core/WordFilter.h"
#include "core/typeParser.h"
#include "data/ChatLink.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "protocol/people.h"
#include "protocol/teams.h"
#include "results/Tips.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"

using EChannel = CGChatRequestData::EChannel;

namespace {

std::string Masked(std::string_view text) {
    std::string masked;
    WordFilter::filter(text, masked, GameConfig::GetFilterDeep(), false, true);
    return masked;
}

/// As the server has written it, with its colours and links. Who has beaten whom it tells with a mark in front of the
/// two names.
std::string SystemContent(const std::string& text) {
    constexpr std::string_view mark = "#CommonPvpResult#";
    if (text.find(mark) == text.npos) return text;
    std::string names = text;
    for (std::size_t at; (at = names.find(mark)) != names.npos;) names.erase(at, mark.size());
    const auto both = typeParser::Split(names, '|');
    if (both.size() != 2) return text;
    return TemplateLocalText::Format("CommonPvpResult", PlainText(both[0]), PlainText(both[1]));
}

}  // namespace

std::string PlayersWords(std::string_view text) {
    constexpr std::size_t letters = 200, longestLetter = 4;
    return PlainText(Masked(typeParser::Trim(text).substr(0, letters * longestLetter)), letters);
}

std::string WordsToSend(const std::string& typed) {
    const std::string_view words = typeParser::Trim(typed);
    if (int(ToUnicode(words).size()) <= GameConfig::GetChatLimit()) return Masked(words);
    CommonTip("tooLongChat");
    return {};
}

void PutBack(std::string& said, UIInput& field) {
    if (said.empty()) return;
    const std::string& typed = field.Value();
    field.SetValue(typed.empty() ? said : said + " " + typed);
    said.clear();
}

std::string ChatContent(const ChatEvent& line) {
    if (line.eChannel == int(EChannel::system)) return SystemContent(line.sContent);
    std::optional<ChatLink> link = ChatLink::Read(line.sContent);
    if (!link) return PlayersWords(line.sContent);
    link->words = PlayersWords(link->words);
    if (link->IsInvitation()) {  // it comes as plain text
        link->look = "[u][7ee070]";
        link->end = "[-][/u]";
    }
    return link->ToLine();
}

std::string PlayerLink(std::int64_t avatarID, const std::string& name, const std::string& shown) {
    const std::string plain = PlainName(name);
    return fmt::format("[url=avatar|{}|{}][u]{}[/u][/url]", avatarID, plain, shown.empty() ? plain : shown);
}

std::string ChatLine(const ChatEvent& line) {
    constexpr const char* channels[] = {"channelSystem", "channelWorld", "channelTeam", "channelPersonal",
                                        "channelGild"};
    if (line.sContent.empty() || std::size_t(line.eChannel) >= std::size(channels)) return {};
    const std::string channel = GetText(channels[line.eChannel]);
    if (line.eChannel == int(EChannel::system)) return channel + ChatContent(line);
    const bool isMine = line.avatarID == Me().AvatarID;
    return fmt::format("{}{}{}[-]:{}", channel, isMine ? "[00ff00]" : "", PlayerLink(line.avatarID, line.sSenderName),
                       ChatContent(line));
}

void ReadFriendChat(std::int64_t friendID) {
    Me().friendComponentClient.RemoveNewFriendChatTag(friendID);
    EventListener::Instance().DispatchEvent(EventDefs::UpdateFriendEvent, friendID);
}

void FollowChatLink(const std::string& link) {
    if (link.empty()) return;
    engine::log::Debug("sUrl = {}", link);
    const auto parts = typeParser::Split(link, '|');
    const auto id = [&](std::size_t part) { return typeParser::Int64Parse(parts[part], -1); };
    if (parts.size() >= 2 && parts[0] == "avatar" && id(1) > 0) AClientApis::CheckAvatarParamRequest(id(1));
    if (parts.size() >= 3 && parts[0] == "equip" && id(1) > 0) AClientApis::CheckEquipRequest(id(2), id(1));
    if (parts.size() >= 2 && parts[0] == "team") AClientApis::JoinTeamRequest(typeParser::intParse(parts[1], -1), "");
}
