// The effects that fighters show: rows of the table "EffectConfig", made once for each body and shown as often as they
// are asked for.
#pragma once

#include <map>
#include <span>
#include <string>
#include <vector>

#include "actors/HitVisuals.h"
#include "engine/Declaration.h"
#include "engine/Node.h"

/// On each effect: shows it for as long as its row says.
class EffectTimer : public engine::Behaviour {
public:
    float destroyTime = 0;
    bool isTrace = false;   // goes along with its target
    std::string TracePara;  // the part of the target that it hangs on, a point "(x,y,z)", or "null"
    bool isOfBuff = false;

    void TimerOn();
    void DoStop();
};

namespace Factory_Effect {

/// A hidden one, for the caller to attach or to place; nothing without such a row or file.
engine::Ref<engine::Node> CreateEffect(int effectID);
/// The one that the body brought with its model, or has kept from an earlier life, made ready again.
engine::Ref<engine::Node> FindEffect(const engine::Node& body, int effectID);

}  // namespace Factory_Effect

class EffectPlay_Base : public engine::Behaviour {
public:
    static constexpr int beaten = 10;

    static void Declare(engine::Declaration& declare);

    /// Shows or hides all that the body has under that number.
    void EffectPlay(int id, bool isOn);
    /// The same for one that has a place of its own in the world, and stays there.
    void PlayEffect(int id, engine::Vector3 place);

    void Removed() override;

protected:
    enum class On { Body, Ground };  // the second stays behind where it began
    struct Row {
        int id, effect;  // the number that it is asked for by, and its row in the table
        float tilt = 0;
        On on = On::Body;
        engine::Vector3 offset;
        const char* bone = nullptr;
    };
    void Make(std::span<const Row> rows);
    virtual engine::Ref<engine::Node> CreateEffect(int effectID) { return Factory_Effect::CreateEffect(effectID); }

private:
    void ShowHit() { EffectPlay(beaten, true); }
    void ShowDamage(const Damage& damage);

    struct Made {
        Row row;
        engine::Ref<EffectTimer> timer;
    };
    std::vector<Made> all;
};

// A table each, by the four strikes, the skills, and being hit.

class EffectPlay_Soldier : public EffectPlay_Base {
public:
    void Created() override;
};
class EffectPlay_Gunner : public EffectPlay_Base {
public:
    void Created() override;
};
class EffectPlay_Wizard : public EffectPlay_Base {
public:
    void Created() override;
};
class EffectPlay_Monster_Near : public EffectPlay_Base {
public:
    void FirstFrame() override;
    void Removed() override {}  // its body may be used again, with them

private:
    engine::Ref<engine::Node> CreateEffect(int effectID) override;
};

/// Those of a monster's skills and buffs, made when they are first needed.
class EffectPlay_Monster_Skill : public engine::Behaviour {
public:
    void PlayEffect(int skillEffectID, bool isOn);
    /// For so long, that far from where it hangs.
    void PlayEffect(int skillEffectID, float seconds, engine::Vector3 offset);
    /// What a buff shows goes on.
    void StopAllSkillEffect();
    /// Nothing before it was first played.
    engine::Ref<engine::Node> GetEffectObj(int skillEffectID) const;

    void Removed() override;

private:
    engine::Ref<EffectTimer> Take(int skillEffectID, bool isOfBuff = false);
    engine::Ref<EffectTimer> Make(int skillEffectID, bool isOfBuff);

    std::map<int, engine::Ref<EffectTimer>> skillDic;
};

/// Flashes on the side of a tower from which it is hit.
class EffectPlay_Tower : public engine::Behaviour {
public:
    void EffectPlay(engine::Vector3 attacker, bool isHurt);
};

/// Brings its object back to the pool so many seconds after it is shown.
class EffectPlay_Split : public engine::Behaviour {
public:
    float seconds = 1;

    void FirstFrame() override { After(seconds, &EffectPlay_Split::Attach); }

private:
    void Attach();
};
