// Levels by chapter, those for which the screen is there before others; or all that are for the strong.
#pragma once

#include "ui/screens/levels/UI_LevelChoice.h"

class UI_Level : public UI_LevelChoice {
public:
    void FirstFrame() override;

protected:
    virtual void ShowFirst();
    /// Chooses the one to which the player was led, or else his last choice, or else the one to which his mission
    /// leads, or else that one, or else the newest that he is old enough for.
    void ShowLevels(const Levels& levels, int otherwise = 0);
    void Choose(int levelID) override;
    /// Those for which the screen is there, of all chapters.
    Levels AllOwn() const;

private:
    LvSubType Style() const;
    bool IsOwn(const LevelAStruct& level) const;
    bool IsShown(const LevelAStruct& level) const { return IsUnlocked(level) || level.levelAID == TargetLvId; }
    void ShowPage(int page) override;

    Levels shown;
    std::string goal;  // in words
};

/// Without chapters, by the level that they ask for.
class UI_Level_VIP : public UI_Level {
    void ShowFirst() override;
    void InitLevels();
};
