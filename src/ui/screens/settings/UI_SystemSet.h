// The settings: sound, how the avatar is moved, how much is drawn, and the way to other avatars and accounts.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_SystemSet : public UI_Base {
public:
    void FirstFrame() override;

private:
    void OnEfxChange();
    void OnMugChange();
    void OnHideOthersChange();
    void OnJoystick(bool isOn);
    void SetScreenLevel(int level);
    void OnChangeAvatar();
    void ChangeAvatar();
    void OpenAccount(int option);
    void OnCommunicate();
    void OnQuit();
    void DoQuit();
    void OnLogout();
    void OnTimer();
};
