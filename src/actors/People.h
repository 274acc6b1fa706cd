// The bodies of players' characters: how hits, death and revival change them.
#pragma once

#include "actors/Action_Base.h"
#include "model/AMissionComponent.h"
#include "scene/Data_Body.h"

class People_Base : public Body_Base {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<engine::Node> NameObj;  // its name plate

    void PeopleMoveTo(engine::Vector3 point);
    void StopMove();

    void GoHitCallBack(int va, int para) override;
    bool HitBloodReduce(int skillID, int skillPara, engine::Node& sender, ACreatureBase& attacker, NetHurtType hurtType,
                        const std::vector<int>& attackPara) override;
    /// Only shows the damage: somebody else tells what it leaves.
    void HitBloodReduceDirect(float bloodReduce, ACreatureBase& attacker, int curHp) override;
    void GoDead() override;
    bool IsDead() const { return isDead; }  // it lies there; its life may have ended before
    void Revive();
    /// On the battle's screen, or over his head.
    void RefreshBloodShow();
    /// Nothing can hit it for so many seconds.
    void DoProtect(float seconds);
    void EndProtection();

private:
    void GoBeaten();
    /// Whatever it does.
    void EndStates();
    void PlayBeatingSound(const std::string& clip) const;
    engine::Routine HitProMove();
    void HideProtection();

    engine::Ref<engine::Node> ProtectObj;
    bool isDead = false;
};

/// The player's own.
class People_Self : public People_Base {
public:
    static void Declare(engine::Declaration& declare);
    /// The wing was spread, or folded.
    void AttachWing(bool isSpread);

    // The marks on the screen while it walks or fights by itself.

    void ShowAutoPath(bool isShown);
    void ShowAutoFight(bool isShown);
};

class People_Other : public People_Base {};

/// On the player's own while it walks to the townsman of a mission by itself.
class People_AutoPath : public engine::Behaviour {
public:
    int Source = 0, Id = 0, targetNpcID = 0;  // who has sent it, and where to

    void SetMission(const std::shared_ptr<AMission>& mission);
    /// Turns the needle on the button of the mission that is followed.
    void TraceAni(bool isTurning);
    /// Faces the townsman.
    void GotoTask();

    void FirstFrame() override;
    void Removed() override;

private:
    std::shared_ptr<AMission> Mission;
};
