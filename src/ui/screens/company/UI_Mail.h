// The player's letters at the left, and the one that is open at the right.
#pragma once

#include <optional>
#include <set>

#include "model/AMailComponentClient.h"
#include "protocol/mail.h"
#include "ui/framework/UI_Base.h"

class UI_Mail : public UI_Base {
public:
    void FirstFrame() override;

private:
    using EMailType = MailConstDefine::EMailType;
    using Key = std::pair<EMailType, std::int64_t>;  // letters of two types may have the same number

    void Refresh();
    void ShowRow(const Cell& row, const AMailComponentClient::Mail& mail);
    void ShowLetter(bool hasItems);

    void ReadMail(EMailType type, std::int64_t id);
    void SelectMailCb(const GCSelectMailResult& mail);
    void OnReceiveAttachment();
    void Receive(std::int64_t id);
    void ExtractMailCb();
    void OnPage();
    void OnTick(EMailType type, std::int64_t id);
    void OnSelectAll();
    void OnDelete();
    void AskForMail();

    std::vector<AMailComponentClient::Mail> shown;  // on this page
    std::set<Key> ticked;                           // of those
    std::optional<Key> open;
    std::optional<GCSelectMailResult> curMail;  // the open one, once it has arrived
};
