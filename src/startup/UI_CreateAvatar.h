// A new avatar: the player chooses a profession, which the models on the stand show, and a name.
#pragma once

#include "startup/EnterWorld.h"

class UI_CreateAvatar : public EnterWorld {
public:
    void FirstFrame() override;
    void PerFrame() override;
    void Removed() override;

private:
    void SelectModel(int contentID);
    void OnRandName();
    void OnCreateAvatar();
    void OnCreateAvatarSuc(std::int64_t avatarID);
    void OnReturn();

    int curContent = 0;               // the profession; 0 for one that can't be chosen
    engine::Ref<engine::Node> stand;  // turns the chosen model to the player
};
