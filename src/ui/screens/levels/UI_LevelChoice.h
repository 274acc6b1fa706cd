// What all screens share on which a level is chosen: what it brings and costs, and what can be done with it.
#pragma once

#include "data/Levels.h"
#include "ui/framework/UI_Base.h"

class UI_LevelChoice : public UI_Base {
public:
    static void Declare(engine::Declaration& declare) { declare.Answer("TargetLvId", &UI_LevelChoice::SetTarget); }

    /// Whoever opens the screen may lead to a level, also to one that isn't open yet.
    void SetTarget(int levelID) { TargetLvId = levelID; }
    int TargetLvId = 0;

    /// The player can enter it.
    static bool IsUnlocked(const LevelAStruct& level);

protected:
    using Levels = std::vector<const LevelAStruct*>;

    /// Binds the buttons; "ParamUpdateEvent" refreshes what is shown.
    void BindChoice();
    /// One to which his mission leads.
    static bool IsWanted(const LevelAStruct& level);
    /// A page for each chapter, as far as the first level that the player hasn't been through. It opens with the one to
    /// which whoever opened the screen leads, or else with his last choice, or else his mission.
    void BindPages(const std::vector<Levels>& chapters);
    virtual void ShowPage(int /*page*/) {}
    const LevelAStruct* Chosen() const { return TemplateLevelA::Instance().GetLevelAByID(chosenID); }

    virtual void Choose(int levelID);
    /// The player has tapped on it: it is chosen again whenever such a screen opens, until he follows another mission.
    void ChooseToStay(int levelID);
    /// Nothing when his mission leads on.
    int LastChosen() const;
    /// A weak player is asked first.
    virtual void OnEnterLevel();
    void Enter();

    int maxPage = 0;

private:
    void OnRushLevel();
    void OnTeam();
    void OnBuy();
    void RefreshChoice();
    void Turn(int by);
    void OpenPage();

    int chosenID = 0;
    int curPage = 0;
};
