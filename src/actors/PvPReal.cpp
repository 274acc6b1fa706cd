/*
 * Turns what the player's character does in a real-time fight into requests to the server. Skills,
 * fireballs and hits go through Tell, which adds a place and a heading; movement goes through
 * Input_Ctr::Report. Input_Ctr_Net on the acting character is the condition for sending, so
 * callers needn't ask what kind of fight it is.
 */
#include "actors/PvPReal.h"

#include "actors/Input_Ctr.h"
#include "results/AvatarRequests.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

Ref<PvPReal> theFight;

constexpr int fireSkill = 12;

void Tell(CGCombatActionRequest::EType type, int skillID, std::int64_t targetID, const std::vector<int>& iargs,
          const Node& who, const std::vector<std::int64_t>& i64args = {}) {
    const Vector3 place = who.Position(), way = who.Forward();
    AClientApis::CombatActionRequest(type, skillID, targetID, iargs, {place.x, place.y, place.z, way.x, way.y, way.z},
                                     i64args);
}

}  // namespace

Ref<PvPReal> PvPReal::Instance() { return theFight; }
void PvPReal::Created() { theFight = *this; }

void StaticFuns::NetUseSkill(const Node& player, int skillID, int strike) {
    if (player.Get<Input_Ctr_Net>()) Tell(CGCombatActionRequest::EType::EStart, skillID, 0, {skillID, strike}, player);
}

void StaticFuns::NetUseSkill_Bullet(const Node& player, const std::vector<int>& bulletIds,
                                    const std::vector<std::int64_t>& aimIds) {
    if (!player.Get<Input_Ctr_Net>()) return;
    Tell(CGCombatActionRequest::EType::Bullet, fireSkill, 0, bulletIds, player, aimIds);
}

void StaticFuns::NetSkillDamage(const Node& player, const Node& target, NetHurtType hurtType,
                                const std::vector<int>& attackPara) {
    const Ref<Data_Body> data = target.Get<Data_Body>();
    // The list must not be empty: its first number is sent as the skill of a hit that isn't fire.
    if (!player.Get<Input_Ctr_Net>() || !data || !data->creatureInstance || attackPara.empty()) return;
    const bool isFire = hurtType == NetHurtType::FIRE;
    // The place and heading sent are those of the one who was hit, not of the attacker.
    Tell(isFire ? CGCombatActionRequest::EType::BulletHit : CGCombatActionRequest::EType::EHit,
         isFire ? fireSkill : attackPara.front(), data->creatureInstance->AvatarID, attackPara, target);
}

void StaticFuns::PvPSync(const Node& player, bool isMoving) {
    const Ref<Input_Ctr_Net> control = player.Get<Input_Ctr_Net>();
    if (!control) return;
    control->Moving = isMoving;  // from now on it reports by itself
    // Letting go is reported at once, so that the others learn the place where he stopped.
    if (!isMoving) Input_Ctr::Report(player.Position(), player.EulerAngles(), false);
}

void StaticFuns::PvPSyncOnlyRot(const Node& player) {
    constexpr float nowhere = Input_Ctr::nowhere;
    // This place means "none given": PvPReal_Move::Take turns him and leaves his course as it was.
    if (player.Get<Input_Ctr_Net>()) Input_Ctr::Report({nowhere, nowhere, nowhere}, player.EulerAngles(), false);
}

void StaticFuns::NetPosServer(const Node& player) {
    // PvPReal_Move::Take passes over a report with this rotation.
    if (player.Get<Input_Ctr_Net>()) Input_Ctr::Report(player.Position(), Input_Ctr::noRotation);
}
