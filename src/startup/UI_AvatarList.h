// The avatars of the account: the player looks at them, and enters the world with one.
#pragma once

#include "startup/EnterWorld.h"

class UI_AvatarList : public EnterWorld {
public:
    void FirstFrame() override;
    void Removed() override;

private:
    static std::int64_t FirstChoice();
    void ShowAvatars();
    void OnSelectAvatar(std::int64_t avatarID);
    void OnEnterGame();
    void OnDelete();
    void OnDeleteRequest();
    void OnDeleteAvatarCb(std::int64_t avatarID);
    void OnCreate();
    void OnReturn();
    void OnBtnSwitchServer();
    void OnSelectGameServer();

    std::int64_t curAvatarID = 0;
    engine::Ref<engine::Node> curAvatarModel;
    engine::Ref<engine::Node> models;  // of the professions, which stand there otherwise
};
