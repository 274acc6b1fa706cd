#include "model/AMailComponentClient.h"

#include <algorithm>

#include "core/typeParser.h"

std::vector<std::pair<const AContentBase*, int>> AMailComponentClient::Attachments(std::string_view sAttachmentIDs) {
    std::vector<std::pair<const AContentBase*, int>> items;
    for (const std::string_view each : typeParser::Split(sAttachmentIDs, ',')) {
        const std::vector<int> parts = typeParser::StringToArray(each, ':');
        if (parts.size() < 2 || parts[1] < 1) continue;
        if (const AContentBase* const item = FindItem(parts[0])) {
            items.emplace_back(item, parts[1]);
        }
    }
    return items;
}

void AMailComponentClient::OnReceiveMails(EMailType eType, std::vector<Mail> lMails) {
    const auto held = std::ranges::find(dMails, eType, [](const auto& mails) { return mails.first; });
    if (held == dMails.end()) {
        dMails.emplace_back(eType, std::move(lMails));
    } else {
        held->second = std::move(lMails);
    }
}

void AMailComponentClient::DeleteMail(EMailType eType, std::int64_t mailID) {
    for (auto& [type, mails] : dMails) {
        if (type == eType) std::erase_if(mails, [&](const Mail& mail) { return mail.iMailID == mailID; });
    }
}

void AMailComponentClient::MarkRead(EMailType eType, std::int64_t mailID) {
    for (auto& [type, mails] : dMails) {
        if (type != eType) continue;  // mails of two types may have the same number
        const auto mail = std::ranges::find(mails, mailID, &Mail::iMailID);
        if (mail != mails.end()) mail->iState = int(MailConstDefine::EMailState::Read);
    }
}

std::vector<AMailComponentClient::Mail> AMailComponentClient::All() const {
    std::vector<Mail> all;
    for (const auto& [type, mails] : dMails) all.insert(all.end(), mails.begin(), mails.end());
    return all;
}

std::vector<AMailComponentClient::Mail> AMailComponentClient::OnGetMails(EMailType eType) const {
    for (const auto& [type, mails] : dMails) {
        if (type == eType) return mails;
    }
    return {};
}

std::vector<AMailComponentClient::Mail> AMailComponentClient::OnGetMails(int iStart, int iNum) const {
    const std::vector<Mail> all = All();
    const auto start = all.begin() + std::clamp(iStart, 0, int(all.size()));
    return {start, start + std::clamp(iNum, 0, int(all.end() - start))};
}

int AMailComponentClient::Count() const { return int(All().size()); }

int AMailComponentClient::UnreadCount() const {
    return int(std::ranges::count_if(All(), [](const Mail& mail) { return mail.iState == 0 || mail.bHasAttachment; }));
}
