// A fight between players in real time. Each client plays the whole fight; what the player does, and whom he hits, is
// told to the others through the server, which alone counts the lives.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/Node.h"
#include "scene/Data_Body.h"

/// In the scene for as long as such a fight goes on.
class PvPReal : public engine::Behaviour {
public:
    static engine::Ref<PvPReal> Instance();
    void Created() override;

    /// For the player's next fireball: 1, 2, 3 and so on.
    int GreateBulletId() { return ++BulletIndex; }

private:
    int BulletIndex = 0;
};

// What is told. All of it is for the player's own character in such a fight: of anybody else, and anywhere else, these
// tell nothing.

namespace StaticFuns {

inline constexpr int DodgeIdForRealtimePvp = 0;  // goes as a skill

/// It begins a skill, or that strike of its normal attack.
void NetUseSkill(const engine::Node& player, int skillID, int strike = 0);
/// It sends out fireballs of these numbers, each after one of these.
void NetUseSkill_Bullet(const engine::Node& player, const std::vector<int>& bulletIds,
                        const std::vector<std::int64_t>& aimIds);
/// It hits another player's character.
void NetSkillDamage(const engine::Node& player, const engine::Node& target, NetHurtType hurtType,
                    const std::vector<int>& attackPara);

/// The stick moves it, or lets it go.
void PvPSync(const engine::Node& player, bool isMoving);
/// The stick only turns it.
void PvPSyncOnlyRot(const engine::Node& player);
/// It stands where it is now.
void NetPosServer(const engine::Node& player);

}  // namespace StaticFuns
