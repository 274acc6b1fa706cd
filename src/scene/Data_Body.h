// What is known of a body of the scene besides its looks: an id, and for those that fight their strength, their side,
// and how the next hit moves them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Declaration.h"
#include "engine/Node.h"
#include "model/ACreatureBase.h"

/// Whose side a body is on. The player and his friends are Friend, monsters Enemy, what only breaks is Party3.
enum class PARTY { Invalid, Friend, Enemy, Party3, Party4, Party5, Party6 };
const char* NameOf(PARTY party);

class Data_Base : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) {
        declare.Field("id", &Data_Base::Id);
        declare.Field("instance", &Data_Base::instanceId);
    }

    int Id = 0;                   // of its row in the tables
    std::int64_t instanceId = 0;  // its own
};

class Data_Body : public Data_Base {
public:
    PARTY Party = PARTY::Invalid;
    std::shared_ptr<ACreatureBase> creatureInstance;
    float Volume = 0;           // its radius
    bool IsBeatingBack = true;  // a hit may push it back
    bool IsAttackBack = true;   // the last hit may end its attack
    bool IsPlayBeatingAction = true;
    float AttackBloodTotal = 0;  // all damage that it has done

    virtual float HP() const { return hp; }
    virtual void SetHP(float value) { hp = value; }
    virtual float HPMax() const { return hpMax; }
    virtual void SetHPMax(float value) { hpMax = value; }
    virtual std::string ShowName() const { return {}; }

private:
    float hp = 0, hpMax = 0;
};

/// What a hit does to the one who takes it: whether it ends his run, his normal attack or anything he does, and
/// whether nothing can hit him for a while afterwards.
enum class HitTpye {
    InterruptRunNormalAttackWithoutProtect,
    InterruptRunWihtoutProtect,
    InterruptAllWithoutProtect,
    InterruptRunNormalAttackWithProtect,
    InterruptRunWithProtect,
    InterruptAllWihtProtect,
    InterruptNone,
    InterruptNoneWithProtect,
    InterruptRunNormalAttackProtectAuto,
    InterruptRunProtectAuto
};

/// The next hit, which the attacker writes here first.
class Data_Hit : public engine::Behaviour {
public:
    HitTpye HitType = HitTpye::InterruptRunNormalAttackWithoutProtect;
    float DistanceBack = 0;
    std::string BeatingActionName;  // a clip
    engine::Vector3 AttackPoint;    // where it comes from

    // On a bullet that hits several times: of each hit.
    std::vector<int> liHitType;
    std::vector<float> lfDistanceBack;
    std::vector<std::string> lsBeatingActionName;
};

enum class NetHurtType { NORMAL, FIRE };

/// What can be hit.
class Body_Base : public engine::Behaviour {
public:
    /// The bar of its life, if it has one.
    engine::Ref<engine::Node> SliderBloodObj;

    /// Shows the hit: 0 beaten, 1 pulled, 3 swirled up. With a second number of 0 or more it may end an attack.
    virtual void GoHitCallBack(int, int) {}
    /// Takes the damage that the attacker's rule gives; false while nothing can hit it.
    virtual bool HitBloodReduce(int, int, engine::Node&, ACreatureBase&, NetHurtType, const std::vector<int>&) {
        return true;
    }
    /// Damage that somebody else has reckoned, and what is left.
    virtual void HitBloodReduceDirect(float, ACreatureBase&, int) {}
    /// It can do nothing for so many seconds.
    virtual void GoHit(float) {}
    virtual void GoDead() {}

    void BloodUpdate(float part) const;
};

namespace StaticFuns {

/// Ends what its scripts do, and keeps them from doing more.
void DisableScripts(const engine::Node& body);

/// Upright, however high the point lies.
void TurnTo(engine::Node& body, engine::Vector3 point);

}  // namespace StaticFuns
