// The list of game servers: twelve at a time, of which the player picks one.
#pragma once

#include "core/DataManager.h"
#include "ui/framework/UI_Base.h"

class UI_ShowAllServerList : public UI_Base {
public:
    void FirstFrame() override;

private:
    void SelectServerClick(int index);
};
