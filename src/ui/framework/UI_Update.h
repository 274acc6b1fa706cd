// The page of the update notes: a tab for each note, and what the chosen one says.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Update : public UI_Page {
public:
    void FirstFrame() override;

private:
    void RefreshList(int type);

    int last = 0;  // the note that is shown
};
