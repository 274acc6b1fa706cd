// How monsters fight, take hits and die.
#pragma once

#include "combat/monsters/Monster_Base.h"

class Monster_Near : public Monster_Base {
public:
    void GoAttack() override;
    void GoHitCallBack(int type, int para) override;
    /// False while nothing can hurt it.
    bool HitBloodReduce(int skillID, int skillPara, engine::Node& sender, ACreatureBase& attacker, NetHurtType,
                        const std::vector<int>&) override;
    void GoDead() override;
    /// Slides back as far as its data say.
    void HitPro() { StartRoutine(&Monster_Near::SlideBack); }

protected:
    bool isDead = false;

private:
    void ShowLife();
    engine::Routine SlideBack();
    engine::Routine GoDeadMovePro();
    void DelayDestroy();
};

/// Stands for a player, where a model asks for it: it reels and stops once a second at most, and dies however it lost
/// its life.
class Monster_PvP : public Monster_Near {
public:
    void GoHitCallBack(int type, int para) override;
    void GoDead() override;

    void FirstFrame() override;

private:
    void ListenBlood();

    double safeUntil = 0;  // in game time
};

namespace StaticFuns {

/// Any of these, by its number in the table.
void PlayMonsterSound(const std::vector<int>& sounds);

}  // namespace StaticFuns
