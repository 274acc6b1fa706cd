// A tower that players fight over: it stands, the server counts its life and decides whom it hits.
#pragma once

#include "scene/Data_Monster.h"

class Monster_Tower : public Body_Base {
public:
    /// Only shows the hit; and nothing can hurt it while one before it stands.
    bool HitBloodReduce(int skillID, int skillPara, engine::Node& sender, ACreatureBase& attacker, NetHurtType hurtType,
                        const std::vector<int>& attackPara) override;
    void HitBloodReduceDirect(float bloodReduce, ACreatureBase& attacker, int curHpOther) override;
    void GoDead() override;

    /// Shoots at somebody; what the hit does is told with it.
    void UseSkill(int skillID, const engine::Ref<engine::Node>& aim, float bloodReduce, int curHpOther);
    void Hide() { node.SetActive(false); }

private:
    bool IsHighPriorityTowerAlive() const;
    void TellOrder();

    double toldUntil = 0;  // in real time
};
