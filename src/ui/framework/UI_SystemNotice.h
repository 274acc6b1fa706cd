// Over all ordinary screens: lines that tell what just happened, the change of the player's fight power, and the
// announcements of the server.
#pragma once

#include <deque>

#include "ui/framework/UI_Base.h"

class UI_SystemNotice : public UI_Base {
public:
    /// Opened at the first call; nothing without a root for screens.
    static engine::Ref<UI_SystemNotice> Instance();

    /// For five seconds, unless those of its key are removed before.
    void AddSystemNotice(const std::string& text, const std::string& key = {});
    void RemoveNotices(std::string_view key);
    /// Holds lines and fight power back while another screen has the player's attention.
    void SetDelayShow(bool isDelayed);
    /// Counts from the power before the last change to that of now.
    void ShowFightPower();

    void FirstFrame() override;
    void PerFrame() override;
    void Removed() override;

private:
    struct SystemNoticeCell {
        std::string sNotice, key;
        float fTime;  // seconds left
    };
    struct HeldBack {
        std::int64_t avatarID;  // to whom it was to be told
        std::deque<SystemNoticeCell> notices;
        bool isPowerNew;
        double preFightPower;
    };
    static inline HeldBack heldBack{};  // until the next scene

    void Refresh();
    void CountFrom(double power);
    void CountFightPower();
    void ShowPowerText();
    void ScrollAnnouncement();

    std::vector<engine::Ref<engine::Node>> labels;  // the newest line comes first
    std::deque<SystemNoticeCell> lNotices;          // the oldest comes first
    bool delayShow = false;

    double curFightPower = 0, preFightPower = 0;  // the second follows the first
    double fShowFightPowerDelta = 0;              // seconds since it got there
    bool isCounting = false;
};
