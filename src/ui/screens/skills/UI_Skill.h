// The skills of the player's profession: what each does, and how it grows.
#pragma once

#include "protocol/skills.h"
#include "ui/framework/UI_Base.h"

struct ASkill;

class UI_Skill : public UI_Base {
public:
    void FirstFrame() override;

private:
    void FindSkills();
    void OnSkillListButton(int skillID);
    void Refresh();
    void ShowRow(const Cell& row, const ASkill& skill);
    void ShowDetails(const Cell& panel, const ASkill& skill);
    void ShowNextStep(const Cell& panel, const ASkill& skill);

    void OnButton_Update();
    void OnButton_Update10();
    void OnSkillUpdateEvent(GCSkillStrengthenResult::EResult result);

    std::vector<int> skillList;  // those that he has first
    int sID = 0;                 // the chosen one
    int utmostLv = 0;            // how many steps it could take now
    int refusedID = 0;           // the server says that its owner's level is too low
};
