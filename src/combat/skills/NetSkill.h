// Another player in a fight between players: his character does here what the server tells of him.
#pragma once

#include <deque>

#include "engine/Node.h"
#include "protocol/common.h"

/// On his character. It plays one action after another, each as soon as the last one of its kind is through.
class NetSkill : public engine::Behaviour {
public:
    /// A skill, a strike, a roll or a volley of his. False, and it won't be played, when he is dead or can't do that:
    /// what other clients send may be anything.
    bool SaveData(const CGCombatActionRequest& action);
    void ClearSkill() { SkillNormal.clear(); }

    void PerFrame() override;
    void Disabled() override;

private:
    bool IsPossible(const CGCombatActionRequest& action) const;
    bool NetPlayerAttack(const CGCombatActionRequest& action);
    void RealtimePvpDodge(engine::Vector3 point);

    std::deque<CGCombatActionRequest> SkillNormal;
};

namespace StaticFuns {

/// The server says that this fireball has hit.
void NetPlayerDestroyBullet(std::int64_t attackerID, int bulletId);

}  // namespace StaticFuns
