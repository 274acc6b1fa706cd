// Levels by chapter, those for which the screen is there before others; or all that are for the strong.
#pragma once

#include "ui/screens/levels/UI_LevelChoice.h"

class UI_Level : public UI_LevelChoice {
public:
    void FirstFrame() override;

protected:
    virtual void ShowFirst();
    /// Chooses the one to which the player was led, or else his mission leads, or else that one, or else the newest
    /// that he is old enough for.
    void ShowLevels(const Levels& levels, int otherwise = 0);
    void Choose(int levelID) override;

private:
    LvSubType Style() const;
    bool IsOwn(const LevelAStruct& level) const;
    void ShowPage(int page) override;

    Levels shown;
};

/// Without chapters, by the level that they ask for.
class UI_Level_VIP : public UI_Level {
    void ShowFirst() override;
    void InitLevels();
};
