// The player's mail, as the server last listed it.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/Items.h"
#include "protocol/common.h"

/// A letter as the rules of servers hold it; clients see the list that they are sent.
struct AMail {
    std::int64_t MailID = 0;
    MailConstDefine::EMailState State = MailConstDefine::EMailState::Initial;
    std::string Subject;
    std::uint64_t SendTime = 0;
    MailConstDefine::EMailType eType = MailConstDefine::EMailType::System;
    std::string AttachmentIDs;
};

class AMailComponentClient {
public:
    /// What lies in a letter, from a text such as "20001:5,30002:1": known items and their counts.
    static std::vector<std::pair<const AContentBase*, int>> Attachments(std::string_view sAttachmentIDs);

    using EMailType = MailConstDefine::EMailType;
    using Mail = GCSelectMailListResult::MailListInfo;

    void OnReceiveMails(EMailType eType, std::vector<Mail> lMails);
    void DeleteMail(EMailType eType, std::int64_t mailID);
    void MarkRead(EMailType eType, std::int64_t mailID);

    std::vector<Mail> OnGetMails(EMailType eType) const;
    /// One page of all mails, whatever their type.
    std::vector<Mail> OnGetMails(int iStart, int iNum) const;
    int Count() const;
    /// Those never opened, and those with something left to take.
    int UnreadCount() const;

private:
    std::vector<Mail> All() const;

    std::vector<std::pair<EMailType, std::vector<Mail>>> dMails;  // in the order in which the types came
};
