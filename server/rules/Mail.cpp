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
json& Letters(Avatar& avatar) {
    json& letters = avatar.notes["mail"];
    if (letters.is_null()) {
        const std::string gift = fmt::format("{}:3", InitValueDefs::cRestoreInBattleItemID);
        letters = json::array({ToJson(1, {"mail_welcome", "mail_welcome_text", gift})});
    }
    return letters;
}

json* Find(Player& player, std::int64_t id) {
    json& letters = Letters(player.avatar);
    const auto letter = std::ranges::find_if(letters, [&](const json& each) { return each.at("id") == id; });
    return letter == letters.end() ? nullptr : &*letter;
}

bool HasItems(const json& letter) { return !letter.at("items").get_ref<const std::string&>().empty(); }

/// How many of them one cell of the bag holds. Money needs none, and is counted as if all of it lay in one.
int MostInCell(int item) {
    const AContentBase* const content = FindItem(item);
    const bool isMoney = APropDataLoader::Instance().Find<AParamPropContent>(item);
    return isMoney || !content ? std::numeric_limits<int>::max() : std::max(content->m_iMaxStack, 1);
}

/// The items with so many more; nothing when they would ask for more cells than can soon be cleared.
std::string WithItem(const std::string& items, int item, int count) {
    constexpr int mostCells = 3;
    std::map<int, int> all{{item, count}};
    for (const std::string_view each : typeParser::Split(items, ',')) {
        const std::vector<int> pair = typeParser::StringToArray(each, ':');
        if (pair.size() == 2) all[pair[0]] += pair[1];
    }
    std::string text;
    int cells = 0;
    for (const auto& [id, number] : all) {
        text += fmt::format("{}{}:{}", text.empty() ? "" : ",", id, number);
        cells += (number - 1) / MostInCell(id) + 1;
    }
    return cells > mostCells ? "" : text;
}

void Add(Avatar& avatar, const Mail::Letter& letter) {
    json& letters = Letters(avatar);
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
    for (const json& letter : Letters(player.avatar)) {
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

/// As many cells of the bag as there is room for; the rest stays in the letter. Whoever asks again, since the answer is
/// slow, has what was in it already.
GCExtractMailAttachmentResult ExtractMailAttachment(Player& player, const CGExtractMailAttachmentRequest& request) {
    using enum MailConstDefine::EExtractResult;
    json* const letter = Find(player, request.iMailID);
    if (!letter) return {int(ExtractInvalidMailID), request.iMailID};
    bool isAnyTaken = false;
    std::string rest;
    for (auto [item, left] : AMailComponentClient::Attachments(letter->at("items").get<std::string>())) {
        const int id = int(item->m_iContentID);
        for (int count = 0; left > 0; left -= count) {
            count = std::min(left, MostInCell(id));
            const std::vector<std::pair<int, int>> next{{id, count}};
            if (!player.CanCarry(next) || !player.AddRewards(next)) break;
            isAnyTaken = true;
        }
        if (left > 0) rest += fmt::format("{}{}:{}", rest.empty() ? "" : ",", id, left);
    }
    if (!isAnyTaken && !rest.empty()) return {int(ExtractBagFull), request.iMailID};
    if (!rest.empty()) player.Push(GCGameMessage{"bagFull"});
    letter->at("items") = rest;
    return {int(ExtractSucc), request.iMailID};
}

/// One with something in it stays.
GCDeleteMailResult DeleteMail(Player& player, const CGDeleteMailRequest& request) {
    using enum MailConstDefine::EDeleteResult;
    const json* const letter = Find(player, request.iMailID);
    if (!letter || HasItems(*letter)) return {int(DeleteInvalidMailID), request.iType, request.iMailID};
    Letters(player.avatar).erase(std::size_t(letter - &Letters(player.avatar).front()));
    return {int(DeleteSucc), request.iType, request.iMailID};
}

/// Comes with the oldest letter of that kind that he hasn't read and that has room for it, or with a new one.
void Owe(Avatar& avatar, int item, int count, Mail::Letter letter) {
    for (json& each : std::views::reverse(Letters(avatar))) {
        const bool isSame = each.at("subject") == letter.subject && each.at("content") == letter.content &&
                            each.at("sender") == letter.sender;
        if (!isSame || each.at("state") != int(EState::Initial) || !HasItems(each)) continue;
        const std::string items = WithItem(each.at("items"), item, count);
        if (items.empty()) continue;
        each.at("items") = items;
        return;
    }
    letter.attachments = fmt::format("{}:{}", item, count);
    Mail::Send(avatar, letter);
}

const Rules mailRules{SelectMailList, SelectMail, ExtractMailAttachment, DeleteMail};

}  // namespace

void Mail::Send(Avatar& avatar, const Letter& letter) {
    Add(avatar, letter);
    const json& added = Letters(avatar).front();
    if (Player* const player = Player::Find(avatar.AvatarID)) {
        player->Push(GCNewMailNotify{int(ELetterType::System), added.at("id"), letter.subject, added.at("time")});
    }
}

void Mail::Owe(Avatar& avatar, const std::vector<std::pair<int, int>>& rewards, const Letter& letter) {
    for (const auto& [item, count] : rewards) {
        const int most = MostInCell(item);
        for (int left = count; left > 0; left -= most) ::Owe(avatar, item, std::min(left, most), letter);
    }
}

bool Mail::Hand(Player& player, const std::vector<std::pair<int, int>>& rewards, const Letter& letter) {
    if (player.CanCarry(rewards) && player.AddRewards(rewards)) return true;
    Owe(player.avatar, rewards, letter);
    return false;
}
