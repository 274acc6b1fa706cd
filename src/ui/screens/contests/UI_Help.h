// The help: topics, and for each what it brings and the way there. A page of the active points' screen.
#pragma once

#include "ui/framework/UI_Base.h"

struct HelpData;

class UI_Help : public UI_Page {
public:
    void FirstFrame() override;

private:
    void RefreshList(int type);
    void ShowEntry(const Cell& entry, const HelpData& help);
    void OnGotoClick(int id);

    int last = 0;  // the topic that is shown
};
