// Levels by chapter, or all that are for the strong.
#pragma once

#include "ui/screens/levels/UI_LevelChoice.h"

class UI_Level : public UI_LevelChoice {
public:
    void FirstFrame() override;

protected:
    virtual void ShowFirst();
    void ShowLevels(const Levels& levels);
    void Choose(int levelID) override;

private:
    LvSubType Style() const;
    void ShowPage(int page) override;

    Levels shown;
};

/// Without chapters, by the level that they ask for.
class UI_Level_VIP : public UI_Level {
    void ShowFirst() override;
    void InitLevels();
};
