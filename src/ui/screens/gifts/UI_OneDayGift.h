// The next gift for the time that the player is online today.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_OneDayGift : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void OnFetch();
    void ClickLinkCb(const std::string& link);
};
