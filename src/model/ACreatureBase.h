// Whoever can fight: players' avatars and monsters. The server reckons with the same rules, so every step is done in
// 32-bit floats and in this order.
#pragma once

#include <map>
#include <memory>

#include "data/Effects.h"
#include "data/Monsters.h"
#include "engine/Binding.h"
#include "engine/Component.h"
#include "model/AGameObj.h"

class AAvatarCommon;
class ACreatureBase;

/// Changes a parameter of its owner in steps, or all at once and holds it.
class ABuff {
public:
    ABuff(std::shared_ptr<const ABuffData> data, ACreatureBase& owner);

    const ABuffData& buffData() const { return *data; }
    /// False when it is over.
    bool OnTick(float fDeltaSecond);
    /// Takes back what it has added, if its record says so.
    void OnDestroy();
    /// Seconds.
    float TimeLeft() const { return float(iLastTime) * fSepTime - pastTime; }

private:
    float GetTotalValue() const;
    void Apply(float value);

    std::shared_ptr<const ABuffData> data;
    ACreatureBase& owner;
    int iEffectedValue = 0;  // all that it has added so far
    int iLastTime = 0;       // steps to come
    float fSepTime = 0;      // seconds between them
    float pastTime = 0;
};

/// Of each type a creature has one buff at most, that with the highest level.
class ABuffComponent {
public:
    explicit ABuffComponent(ACreatureBase& owner);

    /// False for an unknown buff, or when one of that type and at least that level is there.
    bool AddBuff(int buffID);
    void OnTick(float fDeltaSecond);
    /// Ends all of them, without a word to those who watch.
    void ClearBuff();

    const std::map<int, ABuff>& buffs() const { return dBuffs; }

    /// Who watches gets the id of each buff that is asked for, whether it holds or not, and of each that ends.
    void RegistAddAndRemoveBuffDelegate(engine::Binding<int> add, engine::Binding<int> remove) {
        delAddBuff = std::move(add);
        delRemoveBuff = std::move(remove);
    }

private:
    ACreatureBase& owner;
    std::map<int, ABuff> dBuffs;  // by type
    engine::Binding<int> delAddBuff, delRemoveBuff;
};

/// One hit, as the rule of damage sees it.
struct Hit {
    float damage = 0, trudam = 0, cri = 0, critdam = 0;  // of the attacker
    float defense = 0, damred = 0, crires = 0;           // of the target
    int rdm = 0;                                         // 0 to 9999
    float percent = 0;                                   // not 0: the damage counts so many times
    float perDamage = 0;                                 // not 0: the hit takes so many per cent
    int targetHp = 0;                                    // of this
};

class ACreatureBase : public AGameObj, public std::enable_shared_from_this<ACreatureBase> {
public:
    explicit ACreatureBase(const ParamTable& table);
    ACreatureBase(const ACreatureBase&) = delete;

    /// Never below 1.
    static int GetHurt(const Hit& hit, bool& bCrit);

    /// What this creature takes from the target's life; below 0 when the two can't fight. `skillArgs` only travels
    /// along to the server.
    virtual int HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs);
    /// What it takes from this one.
    virtual int HitBy(ACreatureBase& attacker, bool& bCrit, int skillID, const std::vector<int>& skillArgs);
    /// How buffs change it. Those of avatars change nothing here: the server counts them.
    virtual int BuffAddParamValue(ParamName, int) { return 0; }

    /// The avatar that it belongs to: an avatar to itself, its double to it, and any other monster to nobody.
    std::shared_ptr<AAvatarCommon> masterAvatar();
    std::int64_t instanceID() const { return mInstanceID ? mInstanceID : AvatarID; }
    int ContentID() const { return GetIntParamValue(ParamNameDefs::ContentID); }
    int CurHp() const { return GetIntParamValue(ParamNameDefs::CurHp); }
    int GetLevel() const { return GetIntParamValue(ParamNameDefs::Level); }

    std::int64_t AvatarID = 0;
    std::shared_ptr<const AMonsterDataClient> creatureData;  // of monsters only
    GCCheckAvatarParamNotify::ECamp eCamp = GCCheckAvatarParamNotify::ECamp::Monster;
    ABuffComponent buffComponent{*this};

protected:
    std::int64_t mInstanceID = 0;
    std::weak_ptr<ACreatureBase> mMasterAvatar;
};

class AMonster : public ACreatureBase {
public:
    /// A monster of that record and level. Without an id it gets the next one. Nothing when the tables don't know its
    /// stats.
    static std::shared_ptr<AMonster> Born(std::shared_ptr<const AMonsterDataClient> d, int level,
                                          std::int64_t instanceID = 0);
    /// A double of the avatar, as strong as it is now.
    static std::shared_ptr<AMonster> Born(AAvatarCommon& avatar);

    int BuffAddParamValue(ParamName name, int value) override { return AddParamValue(name, value, true); }

private:
    AMonster();
};
