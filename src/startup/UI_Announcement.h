// What the operators have to say, from the content server.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Announcement : public UI_Base {
public:
    /// In this run.
    static inline bool hadShow = false;

    void FirstFrame() override;

private:
    engine::Routine LoadAnnouncement();
    void OnTabChanged();
};
