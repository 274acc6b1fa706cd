// What fights throw about by the dozen is used again: bullets, numbers, bursts. Each fight scene has one pool, which
// ends with it.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/Node.h"

class FightPool : public engine::Behaviour {
public:
    /// Of this scene, made at the first question.
    static FightPool& Instance();

    /// An inactive copy of the template, used before or new: it has what the template gives it, and nothing else.
    /// Nothing when there is no such template.
    engine::Ref<engine::Node> Take(const std::string& path);
    /// Back to its kind, without the scripts that its user has put on it. Whoever isn't in use is left alone.
    void ReceiveObj(const engine::Ref<engine::Node>& object);

    std::vector<engine::Ref<engine::Node>> InUse(const std::string& path) const;

    void Created() override;

private:
    struct Copy {
        engine::Ref<engine::Node> object;
        std::uint64_t made = 0;  // all of its components that are younger were added since
    };
    struct Kind {
        std::vector<Copy> unused, used;
    };
    std::map<std::string, Kind> kinds;
};

/// Objects of one template, each driven by what its user puts on it.
class Factory_Single {
public:
    constexpr explicit Factory_Single(const char* path) : path(path) {}

    /// Inactive; nothing without a template.
    engine::Ref<engine::Node> Create() const { return FightPool::Instance().Take(path); }
    std::vector<engine::Ref<engine::Node>> GetAll() const { return FightPool::Instance().InUse(path); }

private:
    const char* path;
};

#define EFFECTS "Prefabs/Effect/monter_jineng/"
inline constexpr Factory_Single Factory_WizardBulletBall(EFFECTS "player_03_C_01_skill_a_3"),
    Factory_WizardBulletFire(EFFECTS "player_03_C_01_skill_c_huoyanzhu"),
    Factory_WizardBulletIce(EFFECTS "player_03_C_01_skill_d"),
    Factory_WizardBulletNormal(EFFECTS "player_03_C_01_attack_feixingqi"),
    Factory_WizardBulletFlashBlast(EFFECTS "player_03_C_01_attack_feixingqi"),
    Factory_WizardBulletFlashBlastEffect("Prefabs/Effect/jineng/player_03_C_01_attack_feixingqiTest"),
    Factory_Tower_EffectBeiji(EFFECTS "shizhu_beiji"), Factory_Tower_EffectBeijiNot(EFFECTS "shizhu_beiji_1"),
    Factory_TowerDead("Prefabs/Npc/PVP_05");
#undef EFFECTS
