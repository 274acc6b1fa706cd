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

private:
    void ShowLife();
    engine::Routine GoDeadMovePro();
    void DelayDestroy();

    bool isDead = false;
};

namespace StaticFuns {

/// Any of these, by its number in the table.
void PlayMonsterSound(const std::vector<int>& sounds);

}  // namespace StaticFuns
