// How a level went: the stars and what they bring, or how to go on after a defeat.
#pragma once

#include "core/Factory_UI.h"
#include "data/Levels.h"
#include "ui/framework/UI_Base.h"

class Data_LevelPoints;

class UI_Level_Points : public UI_Base {
public:
    void FirstFrame() override;
    void Removed() override;

private:
    void ShowSuccess(const Data_LevelPoints& result);
    void ShowFailure();
    void AddTowerExit(const char* beside);

    void OnMakeSure();
    void OnFuhuo();
    void OnOnceMore();
    void OnExit();
    void OnHint(ENUM_UI screen);
    void ReviveCb();
    void LevelEndCb();

    LvSubType style = LvSubType::INVALID;
    bool isAnswered = false, isConfirmed = false;  // the server has told of the rewards; the player wants to see them
};

/// Opens a screen as soon as the player is back in the city. There is one at a time.
class UI_Level_Points_Delay : public engine::Behaviour {
public:
    static void Open(ENUM_UI screen);

    void SceneLoaded() override;

private:
    void CreateUI();

    ENUM_UI screen = E_UIMAINUI;
};
