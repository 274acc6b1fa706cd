// The titles that the player has earned: what each is for, and which one he wears.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Title : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void ToggleTitle(int id);
    void ChangeTitle(int id);
};
