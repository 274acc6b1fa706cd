#include "ui/screens/company/UI_Mail.h"

#include "core/EventDefs.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "model/ATimeManagerClient.h"
#include "net/AClientApis.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_Pager.h"
#include "ui/hud/UI_Main.h"

namespace {

constexpr int lettersAPage = 4;
constexpr float letterHeight = 256;  // beside a row of gifts

AMailComponentClient& Mails() { return Me().mailComponentClient; }

/// What another player has written is shown as it stands. The server's own letters are keys of texts, also those that
/// somebody has signed.
std::string TextOf(const std::string& text, MailConstDefine::EMailType type, bool isSigned = false) {
    const bool isPersonal = type == MailConstDefine::EMailType::Personal;
    const std::string found = isPersonal ? text : GetText(text);
    if (!isPersonal && (!isSigned || found != text)) return found;
    constexpr std::size_t longest = 2000;
    std::string plain;
    for (const std::string_view line : typeParser::Split(std::string_view(text).substr(0, longest), '\n')) {
        plain += (plain.empty() ? "" : "\n") + PlainText(line, longest);
    }
    return plain;
}

std::string TimeSince(std::int64_t sendTime) {
    const std::int64_t seconds = ATimeManagerClient::TotalSeconds() - sendTime;
    if (seconds < 60) return GetText("justnow");
    return TemplateLocalText::Format("MailReceiveTime", Utils_MoneyFormate::GetFormatedTimeValue(int(seconds), false));
}

}  // namespace

void UI_Mail::FirstFrame() {
    OnClick("receiveBtn", &UI_Mail::OnReceiveAttachment);
    OnClick("delBtn", &UI_Mail::OnDelete);
    OnClick("selectAllBtn", &UI_Mail::OnSelectAll);
    OnChange<UI_Pager>("Pages", &UI_Mail::OnPage);
    Listen(EventDefs::MailListEvent, &UI_Mail::Refresh);
    Listen(EventDefs::SelectMailEvent, &UI_Mail::SelectMailCb);
    Listen(EventDefs::MailExtractEvent, &UI_Mail::ExtractMailCb);
    Refresh();
    AClientApis::AllMailListsRequest();
}

void UI_Mail::AskForMail() {
    if (open) AskAgainUnless(AClientApis::SelectMailRequest(open->first, open->second), &UI_Mail::AskForMail);
}

// ---- what there is

void UI_Mail::Refresh() {
    const std::vector<AMailComponentClient::Mail> all = Mails().OnGetMails(0, Mails().Count());
    const auto page = Find<UI_Pager>("Pages")->PageOf(all, lettersAPage);
    shown.assign(page.begin(), page.end());
    FillList("Mails", shown, [this](const Cell& row, const AMailComponentClient::Mail& mail) { ShowRow(row, mail); });
    Show("NoMail", all.empty());
    StaticFuns::EnableObject(Find("delBtn"), !ticked.empty());
    SetText("mailCount", fmt::format("{}/{}", Mails().UnreadCount(), all.size()));

    const auto opened = std::ranges::find_if(
        all, [&](const AMailComponentClient::Mail& mail) { return open == Key(mail.eType, mail.iMailID); });
    if (opened == all.end()) {
        open.reset();
        curMail.reset();
    }
    ShowLetter(opened != all.end() && opened->bHasAttachment);
    if (const auto city = UI_Main::Instance()) city->RefreshMailState();
}

void UI_Mail::ShowRow(const Cell& row, const AMailComponentClient::Mail& mail) {
    const Key key(mail.eType, mail.iMailID);
    row.Root().name = fmt::format("Mail{}", mail.iMailID);
    row.SetText("Subject", TextOf(mail.sSubject, mail.eType));
    row.SetText("Time", TimeSince(mail.iSendTime));
    row.SetSprite("State", fmt::format("Email00{}", mail.iState + 1));
    row.Show("Receive", mail.bHasAttachment);
    row.SetChosen(open == key);
    row.Find<UIToggle>("Tick")->SetValue(ticked.contains(key));
    StaticFuns::EnableObject(row.Find("Tick"), !mail.bHasAttachment);  // or what is in it would be lost
    OnClick(row, &UI_Mail::ReadMail, mail.eType, mail.iMailID);
    OnClick(row, "Receive", &UI_Mail::Receive, mail.iMailID);
    OnClick(row, "Tick", &UI_Mail::OnTick, mail.eType, mail.iMailID);
}

void UI_Mail::ShowLetter(bool hasItems) {
    const GCSelectMailResult mail = curMail.value_or(GCSelectMailResult());
    const EMailType type = EMailType(mail.iType);
    const bool isSigned = !mail.sSendName.empty();
    const std::string sender = isSigned ? PlainName(mail.sSendName) : GetText("System");
    SetText("mailName", TextOf(mail.sSubject, type, isSigned));
    SetText("mailSender", curMail ? sender : "");
    const engine::Ref<UILabel> content = Find<UILabel>("mailContent");
    content->text = TextOf(mail.sContent, type, isSigned);
    content->height = std::max(letterHeight, content->PrintedSize().y);

    const auto items = AMailComponentClient::Attachments(curMail && hasItems ? mail.sAttachmentIDs : "");
    std::string names;
    for (const auto& [item, count] : items) names += fmt::format("{} x{}  ", item->m_sName, count);
    const engine::Ref<UILabel> attachment = Find<UILabel>("mailAttachment");
    attachment->text = names;
    attachment->height = attachment->PrintedSize().y;
    FillList("Items", items,
             [](const Cell& cell, const auto& each) { ShowItem(cell, *each.first, {std::to_string(each.second)}); });
    Show("receiveBtn", !items.empty());
}

void UI_Mail::OnPage() {
    ticked.clear();
    Refresh();
}

// ---- the open one

void UI_Mail::ReadMail(EMailType type, std::int64_t id) {
    open = {type, id};
    curMail.reset();
    Refresh();
    AskForMail();
}

void UI_Mail::SelectMailCb(const GCSelectMailResult& mail) {
    Mails().MarkRead(EMailType(mail.iType), mail.iMailID);
    if (open == Key(EMailType(mail.iType), mail.iMailID)) curMail = mail;
    Refresh();
    Find<UIScrollView>("Letter")->ResetPosition();
}

void UI_Mail::OnReceiveAttachment() {
    if (curMail) Receive(curMail->iMailID);
}

void UI_Mail::Receive(std::int64_t id) { AClientApis::ExtractMailAttachmentRequest(id); }

/// Something may still lie in the open one.
void UI_Mail::ExtractMailCb() {
    AClientApis::AllMailListsRequest();
    AskForMail();
}

// ---- those that can go

void UI_Mail::OnTick(EMailType type, std::int64_t id) {
    const Key key(type, id);
    if (ticked.erase(key) == 0) ticked.insert(key);
    Refresh();
}

void UI_Mail::OnSelectAll() {
    std::set<Key> all;
    for (const AMailComponentClient::Mail& mail : shown) {
        if (!mail.bHasAttachment) all.emplace(mail.eType, mail.iMailID);
    }
    ticked = ticked == all ? std::set<Key>() : all;
    Refresh();
}

void UI_Mail::OnDelete() {
    for (const AMailComponentClient::Mail& mail : shown) {
        if (ticked.contains({mail.eType, mail.iMailID}) && !mail.bHasAttachment) {
            AClientApis::DeleteMailRequest(mail.eType, mail.iMailID);
        }
    }
    ticked.clear();
    Refresh();
}
