// Players' skills as data: a plan has rows, each a clip with an effect, sounds and timed steps. One component runs all.
#pragma once

#include <span>
#include <vector>

#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/Impact.h"
#include "data/Maps.h"

enum class Shake { Never, WhenItHits, Always };  // of the picture

struct Blow {
    Reach reach;
    float pushBack = 0;
    Shake shake = Shake::WhenItHits;
    Reaction reaction = Reaction::Beaten;
    float hold = 0;  // seconds for which those who are hit can't get away
};

struct SkillStep {
    float seconds;
    float speed = 0;             // units a second ahead; below 0: back
    const Blow* blow = nullptr;  // as the step begins
};

using Sounds = const std::vector<int>& (*)(const PlayerMusicStruct&);
template <int i>
const std::vector<int>& StrikeSounds(const PlayerMusicStruct& all) {
    return all.NormalAttack[i];
}
template <int i>
const std::vector<int>& SkillSounds(const PlayerMusicStruct& all) {
    return all.Skill[i];
}

struct SkillRow {
    const char* clip;
    std::span<const SkillStep> steps;
    int effect = 0;  // of the profession's effects
    Sounds sounds = nullptr;
    Reach aim{}, next{};   // only strikes: whom he turns to first, and where somebody must stand for the next one
    bool hasGuns = false;  // a gunner's second pair of weapons
    float soundDelay = 0;
};

struct SkillPlan {
    std::span<const SkillRow> rows;
    bool canMove = false, canRotate = false;  // the player, meanwhile
    bool pullsCamera = true;
    bool effectGoesOn = false;   // when the skill is over
    bool beginsHard = false;     // clips don't fade in
    bool missGivesMana = false;  // as long as there is an enemy at all
};

/// What is heard of a skill: one at a time, and nothing when the skill is over.
class SkillSound {
public:
    /// Any of these, by its number in the table.
    void Play(const std::vector<int>& sounds, float delay = 0);
    void Stop();

private:
    std::string name;
};

class Skill_Steps : public Skill_Base {
public:
    const SkillPlan* plan = nullptr;

    bool CanMove() const override { return plan->canMove; }
    bool CanRotate() const override { return plan->canRotate; }

    void FirstFrame() override;

protected:
    virtual engine::Routine Use();
    /// The whole row. Each step begins at its time since the skill's beginning, however long the frames are.
    engine::Routine Run(const SkillRow& row);
    virtual void Strike(const Blow& blow);
    void ShakeCamera();
    void PutOut() override;

    int strike = 0;                        // of a normal attack: which one
    engine::Ref<engine::Node> aimMonster;  // whom the last blow met

private:
    void Light(const SkillRow& row, bool isOn);

    double until = 0;  // where the last step ends
    SkillSound sound;
};

/// On whom a blow holds: he stays where he is.
class Skill_Soldier_FiveAtk_Effect : public Tag_Base {
public:
    void PerFrame() override;
};

namespace StaticFuns {

/// How a player's skill hurts. Normal attacks count as plain blows, by their strike.
Shot ShotOf(engine::Node& player, int skillID, int strike = 0);
/// One that hits somebody gives mana.
void EndBlow(engine::Node& player, bool hasHit);

}  // namespace StaticFuns
