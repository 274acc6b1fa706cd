#include "rules/Mail.h"

#include <fmt/format.h>

#include "Clock.h"
#include "Rules.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "model/AMailComponentClient.h"
#include "protocol/mail.h"

using nlohmann::json;
using ELetterType = MailConstDefine::EMailType;
using EState = MailConstDefine::EMailState;

namespace {

json ToJson(std::int64_t id, const Mail::Letter& letter) {
    return {{"id", id},      {"state", int(EState::Initial)}, {"subject", letter.subject}, {"content", letter.content},
            {"time", Now()}, {"items", letter.attachments},   {"sender", letter.sender}};
}

/// The newest first. Everybody finds one when he comes for the first time.
json& Letters(Player& player) {
    json& letters = player.avatar.notes["mail"];
    if (letters.is_null()) {
        const std::string gift = fmt::format("{}:3", InitValueDefs::cRestoreInBattleItemID);
        letters = json::array({ToJson(1, {"mail_welcome", "mail_welcome_text", gift})});
    }
    return letters;
}

json* Find(Player& player, std::int64_t id) {
    json& letters = Letters(player);
    const auto letter = std::ranges::find_if(letters, [&](const json& each) { return each.at("id") == id; });
    return letter == letters.end() ? nullptr : &*letter;
}

bool HasItems(const json& letter) { return !letter.at("items").get_ref<const std::string&>().empty(); }

std::string WithItems(const std::string& items, const std::vector<std::pair<int, int>>& more) {
    std::map<int, int> all;
    for (const std::string_view each : typeParser::Split(items, ',')) {
        const std::vector<int> pair = typeParser::StringToArray(each, ':');
        if (pair.size() == 2) all[pair[0]] += pair[1];
    }
    for (const auto& [item, count] : more) all[item] += count;
    std::string text;
    for (const auto& [item, count] : all) text += fmt::format("{}{}:{}", text.empty() ? "" : ",", item, count);
    return text;
}

void Add(Player& player, const Mail::Letter& letter) {
    json& letters = Letters(player);
    std::int64_t id = 1;
    for (const json& each : letters) id = std::max(id, each.at("id").get<std::int64_t>() + 1);
    letters.insert(letters.begin(), ToJson(id, letter));
    for (std::size_t i = letters.size(); i-- > 0 && letters.size() > MailDef::MAX_MAIL_NUM;) {
        if (!HasItems(letters[i])) letters.erase(i);
    }
}

GCSelectMailListResult SelectMailList(Player& player, const CGSelectMailListRequest& request) {
    GCSelectMailListResult result{request.iType};
    if (request.iType != int(ELetterType::System)) return result;
    for (const json& letter : Letters(player)) {
        result.vMailInfos.push_back({letter.at("id"), letter.at("state"), letter.at("subject").get<std::string>(),
                                     letter.at("time"), ELetterType::System, HasItems(letter)});
    }
    return result;
}

GCSelectMailResult SelectMail(Player& player, const CGSelectMailRequest& request) {
    json* const letter = Find(player, request.iMailID);
    if (!letter) return {int(MailConstDefine::ESelectResult::SelectInvalidMailID), request.iType, request.iMailID};
    letter->at("state") = int(EState::Read);
    return {.iType = request.iType,
            .iMailID = request.iMailID,
            .sSubject = letter->at("subject"),
            .sContent = letter->at("content"),
            .iSendTime = letter->at("time"),
            .sAttachmentIDs = letter->at("items"),
            .sSendName = letter->at("sender")};
}

/// Whoever asks again, since the answer is slow, has what was in it already.
GCExtractMailAttachmentResult ExtractMailAttachment(Player& player, const CGExtractMailAttachmentRequest& request) {
    using enum MailConstDefine::EExtractResult;
    json* const letter = Find(player, request.iMailID);
    if (!letter) return {int(ExtractInvalidMailID), request.iMailID};
    std::vector<std::pair<int, int>> items;
    for (const auto& [item, count] : AMailComponentClient::Attachments(letter->at("items").get<std::string>())) {
        items.emplace_back(int(item->m_iContentID), count);
    }
    if (!player.CanCarry(items) || !player.AddRewards(items)) return {int(ExtractBagFull), request.iMailID};
    letter->at("items") = "";
    return {int(ExtractSucc), request.iMailID};
}

/// One with something in it stays.
GCDeleteMailResult DeleteMail(Player& player, const CGDeleteMailRequest& request) {
    using enum MailConstDefine::EDeleteResult;
    const json* const letter = Find(player, request.iMailID);
    if (!letter || HasItems(*letter)) return {int(DeleteInvalidMailID), request.iType, request.iMailID};
    Letters(player).erase(std::size_t(letter - &Letters(player).front()));
    return {int(DeleteSucc), request.iType, request.iMailID};
}

const Rules mailRules{SelectMailList, SelectMail, ExtractMailAttachment, DeleteMail};

}  // namespace

void Mail::Send(Player& player, const Letter& letter) {
    Add(player, letter);
    const json& added = Letters(player).front();
    player.Push(GCNewMailNotify{int(ELetterType::System), added.at("id"), letter.subject, added.at("time")});
}

bool Mail::Hand(Player& player, const std::vector<std::pair<int, int>>& rewards, Letter letter) {
    if (player.CanCarry(rewards) && player.AddRewards(rewards)) return true;
    for (json& each : Letters(player)) {
        const bool isSame = each.at("subject") == letter.subject && each.at("content") == letter.content &&
                            each.at("sender") == letter.sender;
        if (!isSame || each.at("state") != int(EState::Initial) || !HasItems(each)) continue;
        each.at("items") = WithItems(each.at("items"), rewards);
        return false;
    }
    letter.attachments = WithItems("", rewards);
    Send(player, letter);
    return false;
}
