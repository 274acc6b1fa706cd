// The story's levels as points on a drawn map, a chapter a page, with the way between them.
#pragma once

#include "ui/screens/levels/UI_LevelChoice.h"

class UI_Level_Normal : public UI_LevelChoice {
public:
    void FirstFrame() override;

private:
    void ShowPage(int page) override;
    void ShowPoint(engine::Node& point, const LevelAStruct& level);
    void Choose(int levelID) override;
    void ClosePopup() { Hide("Normalevel_about"); }
    /// Here nobody is asked.
    void OnEnterLevel() override { Enter(); }
};
