/*
 * Keeps a queue of lines that run out, a fight power that counts up or down, and an announcement
 * that scrolls by. PerFrame drives all three, but delayShow stops the first two. Whatever changes
 * the queue calls Refresh, which writes it to the labels anew. A screen that is removed while
 * delayed leaves its lines and its count in the static heldBack, and the next one takes them over
 * in FirstFrame.
 */
#include "ui/framework/UI_SystemNotice.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "results/OnlineSubsystem.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

namespace {

constexpr float secondsOfNotice = 5;
constexpr double secondsOfFightPower = 2;

}  // namespace

Ref<UI_SystemNotice> UI_SystemNotice::Instance() {
    if (const Ref<UI_SystemNotice> open = OpenScreen<UI_SystemNotice>()) return open;
    const Ref<engine::Node> node = Factory_UI::CreateUI(E_UISYSTEMNOTICE);
    return node ? node->Get<UI_SystemNotice>() : nullptr;
}

void UI_SystemNotice::FirstFrame() {
    labels = Find("labels")->Children();
    // The exchange empties it, so it is told once at most, and dropped if another avatar plays by
    // now.
    const HeldBack before = std::exchange(heldBack, {});
    if (before.avatarID == Me().AvatarID) {
        // They go to the front, as they are older than what this screen was given before its first
        // frame.
        lNotices.insert(lNotices.begin(), before.notices.begin(), before.notices.end());
        if (before.isPowerNew && !isCounting) CountFrom(before.preFightPower);
    }
    Show("powerSprite", isCounting);
    Hide("spriteAnnounce");
    Refresh();
}

void UI_SystemNotice::Removed() {
    if (delayShow) heldBack = {Me().AvatarID, lNotices, isCounting, preFightPower};
}

void UI_SystemNotice::AddSystemNotice(const std::string& text, const std::string& key) {
    // A repeated text moves to the newest end with its full time, and doesn't take a second line.
    std::erase_if(lNotices, [&](const SystemNoticeCell& notice) { return notice.sNotice == text; });  // once is enough
    lNotices.push_back({text, key, secondsOfNotice});
    Refresh();
}

void UI_SystemNotice::RemoveNotices(std::string_view key) {
    std::erase_if(lNotices, [&](const SystemNoticeCell& notice) { return notice.key == key; });
    Refresh();
}

void UI_SystemNotice::SetDelayShow(bool isDelayed) {
    delayShow = isDelayed;
    Refresh();
}

void UI_SystemNotice::Refresh() {
    // From the newest back, as far as the labels reach. Older lines stay unseen, though their time
    // runs as well.
    auto notice = lNotices.rbegin();
    for (const Ref<engine::Node>& line : labels) {
        const bool isShown = !delayShow && notice != lNotices.rend();
        line->SetActive(isShown);
        if (!isShown) continue;
        const Ref<UILabel> text = line->GetBelow<UILabel>();
        text->text = "[00ff00]" + notice++->sNotice + "[-]";
        line->Find("Back")->Get<UIWidget>()->width = text->PrintedSize().x + 32;  // it covers no more than it must
    }
}

void UI_SystemNotice::PerFrame() {
    ScrollAnnouncement();
    // The time of held back lines stands still, so none runs out unread.
    if (delayShow) return;
    for (SystemNoticeCell& notice : lNotices) notice.fTime -= engine::Time().realDelta;
    if (std::erase_if(lNotices, [](const SystemNoticeCell& notice) { return notice.fTime < 0; }) > 0) Refresh();
    if (isCounting) CountFightPower();
}

void UI_SystemNotice::ShowFightPower() { CountFrom(OnlineSubsystem::preFightPower); }

void UI_SystemNotice::CountFrom(double power) {
    curFightPower = Me().GetFightPower();
    preFightPower = power;
    fShowFightPowerDelta = 0;
    isCounting = curFightPower != preFightPower;
    Show("powerSprite", isCounting);
    ShowPowerText();
}

void UI_SystemNotice::CountFightPower() {
    const double minus = curFightPower - preFightPower;
    if (std::abs(minus) > 1) {
        // An eighth of the rest in each frame: from 100 to 180 it goes to 110, then to 118.75.
        // Once the rest is no more than 1, the final number stays for two seconds.
        preFightPower += minus / 8;
    } else {
        fShowFightPowerDelta += engine::Time().realDelta;
        isCounting = fShowFightPowerDelta <= secondsOfFightPower;
        Show("powerSprite", isCounting);
    }
    ShowPowerText();
}

void UI_SystemNotice::ShowPowerText() {
    const double minus = curFightPower - preFightPower;
    // On the way it reads "110[55ffff] +70[-]", and at the end just "180".
    SetText("labelPower", fShowFightPowerDelta > 0 ? fmt::format("{}", curFightPower)
                                                   : fmt::format("{}{}{}[-]", int(preFightPower),
                                                                 minus >= 0 ? "[55ffff] +" : "[ff6666] ", int(minus)));
}

/// The next one comes when the one before has left at the left, or has come to the end of its way.
void UI_SystemNotice::ScrollAnnouncement() {
    const Ref<engine::Node> line = Find("labelAnnounce"), back = Find("spriteAnnounce");
    const Ref<UILabel> label = line->Get<UILabel>();
    // Where the printed text ends, counted from the left edge of the label: at x = 0, a label 200
    // wide with a text of 500 gives -100 + 500 = 400.
    const float end = line->localPosition.x - label->width / 2 + label->PrintedSize().x;
    const Ref<UITweener> way = line->Get<UITweener>();
    if (back->IsActive() && way->IsEnabled() && end >= -back->Get<UIWidget>()->width / 2) return;
    const auto next = Me().OnPopOneAnnouncement();
    back->SetActive(next.has_value());
    if (!next) return;
    label->text = FormatText(GetText(next->content), next->args);
    way->Replay();
}
