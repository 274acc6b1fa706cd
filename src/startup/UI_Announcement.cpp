#include "startup/UI_Announcement.h"

#include "core/GameConfig.h"
#include "engine/Download.h"
#include "engine/Log.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"

void UI_Announcement::FirstFrame() {
    hadShow = true;
    StartRoutine(&UI_Announcement::LoadAnnouncement);
}

engine::Routine UI_Announcement::LoadAnnouncement() {
    static std::string announce;  // fetched once
    if (announce.empty()) {
        const engine::Download download(GameConfig::GetCDNPath() + "announce.txt");
        while (!download.IsDone()) co_await engine::NextFrame{};
        if (!download.Error().empty()) engine::log::Info("no announcement: {}", download.Error());
        announce = download.Bytes();
    }
    const engine::Ref<UILabel> label = Find<UILabel>("announcement");
    label->text = announce;
    label->height = std::max(label->height, label->PrintedSize().y);
    OnTabChanged();
}

/// What is new is read from its beginning.
void UI_Announcement::OnTabChanged() { Find<UIScrollView>("scrollView")->ResetPosition(); }
