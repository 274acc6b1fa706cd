// The login screen.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Login : public UI_Base {
public:
    void FirstFrame() override;

private:
    void OnEnterGame();
    void OnConnected();
    void OnServerList();
};
