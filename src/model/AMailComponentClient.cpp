#include "model/AMailComponentClient.h"

#include <algorithm>

void AMailComponentClient::DeleteMail(EMailType eType, std::int64_t mailID) {
    std::erase_if(dMails[eType], [&](const Mail& mail) { return mail.iMailID == mailID; });
}

void AMailComponentClient::MarkRead(std::int64_t mailID) {
    for (auto& [type, mails] : dMails) {
        const auto mail = std::ranges::find(mails, mailID, &Mail::iMailID);
        if (mail != mails.end()) mail->iState = int(MailConstDefine::EMailState::Read);
    }
}

std::vector<AMailComponentClient::Mail> AMailComponentClient::All() const {
    std::vector<Mail> all;
    for (const auto& [type, mails] : dMails) all.insert(all.end(), mails.begin(), mails.end());
    return all;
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
