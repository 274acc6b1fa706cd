// The battle's screen: the player's skills and his life, the boss, the team, the time that is left.
#pragma once

#include <map>
#include <span>

#include "combat/skills/SkillCD.h"
#include "core/FightView.h"
#include "scene/Data_SceneObjs.h"
#include "ui/framework/UI_Base.h"

class AAvatarClient;

/// A line of the panel that a team sees.
struct TeamMember {
    std::string name;
    engine::Color color;
    float life = 1;               // a part of the whole
    float damage = 0, share = 0;  // his own, and as a part of all
};

class UI_Fight : public UI_Base, public IFightView {
public:
    static engine::Ref<UI_Fight> Instance() { return OpenScreen<UI_Fight>(); }

    // What the scenes set.

    void SetLevelName(const std::string& name) { SetText("levelName", name); }
    /// "Time left 1:05", or another text before it; at the end it calls that function.
    void SetCountDown(int seconds, engine::Binding<> onEnd, const char* key = "shengyushijian");
    void StopCountDown() { Hide("Label_Time"); }
    /// In the middle of the upper edge, where whoever has fallen looks for it.
    void MoveCountDownToTop();
    void ShowTeam(std::span<const TeamMember> members);
    /// How the player does against the robbers, and how the towers stand.
    void RefreshRobber(const std::string& content);
    void TowerScore(const std::string& content) { SetText("Label_Countdown", "\n" + content); }
    void SetBloodVialButton(bool isShown) { Show("Skill06_HMP", isShown); }
    void SetAutoBattleButton(bool isShown) { Show("Buttons_Autobattle", isShown); }
    void OnJoyStickChange(bool isShown) { Show("TouchJoystick", isShown); }
    void GoBackCity();
    /// For a button that the player gets in that level: before, he hasn't got it, and there the tutorial brings it in.
    /// True when it is hidden for good.
    bool ForGuideTemp(const std::string& button, int levelID);

    // What the fight tells.

    void SetPlayerBlood(float part) override;
    void SetMP() override;
    void Hits() override;
    void StopAutoBattle() override;
    bool OnUseSkill(int skillID, engine::Node& player) override;
    void ShowBoss(const std::string& name, float left, float whole) override;
    void SetBossBlood(float left, float whole) override;
    void ShowAutoGo(engine::Vector3 to) override;
    void HideAutoGo() override { Hide("AutoGo"); }

    void Created() override;
    void FirstFrame() override;
    void PerFrame() override;

private:
    struct SkillButton {
        int skillID;
        engine::Ref<SkillCD> cover;
    };

    static engine::Ref<engine::Node> Player() { return StaticFuns::GetSelfObject(); }

    void HideIconForGuideTemp(const std::string& button);
    void ShowPlayer();
    void SkillIconShow();
    void PressKeys();

    void OnSystemSet();
    void ExitLevel();
    /// Whether a tap on the attack button would do anything now.
    static bool TakesAttack();
    void OnAttack();
    void OnSkill(const std::string& button);
    void Roll();
    void OnBtnHideWing();
    void OnAutoGo();
    void OnAutoBattle();
    void ShowAutoBattle(bool isOn);

    void OnRestoreBattle();
    void RestoreInBattleCb(bool isAccepted);
    void RefreshRestore();

    void EndCombo();
    void WatchConnection();

    std::map<std::string, SkillButton> skills;  // by the name of their button
    engine::Ref<SkillCD> restoreCover;
    int restoredLife = 0;  // the last time; the server may refuse it
    int combo = 0;
    engine::Vector3 goTo;
};
