// Over a duel in the arena: the two fighters, the skills that they use, and in the end what it brings.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_ArenaPlay : public UI_Base {
public:
    void FirstFrame() override;

    void SetSelf(int profession, const std::string& name);
    void SetOther(int profession, const std::string& name);
    void ShowSelfSkill(const std::string& name) { ShowSkill("Skill_Me", name); }
    void ShowOtherSkill(const std::string& name) { ShowSkill("Skill_Di", name); }
    void UpdateSelfBlood(float part);
    void UpdateOtherBlood(float part);
    void ShowSucUI(int gold, int prestige) { ShowResult(true, gold, prestige); }
    void ShowFailUI(int gold, int prestige) { ShowResult(false, gold, prestige); }

    // For layouts that have a picture of the winner, or of the result.

    void SetSucImage(const std::string& picture) { SetSprite("TextureSelf", picture); }
    void SetResult(const std::string& picture) { SetSprite("TextureResult", picture); }

private:
    void ShowSkill(const char* banner, const std::string& name);
    void ShowResult(bool isWon, int gold, int prestige);
    void OnLeave();
};

/// For a panel of its own that tells of a defeat, where a layout has one.
class UI_ArenaPlay_Fail : public UI_Page {
public:
    void FirstFrame() override;

private:
    void OnLeave();
};
