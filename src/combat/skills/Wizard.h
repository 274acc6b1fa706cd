// The wizard's four skills. They hurt nobody themselves: each sends out something that does.
#pragma once

#include "combat/skills/Skill_Steps.h"

/// What differs by skill.
struct MagicRow {
    Sounds sounds;
    float castAt;           // seconds after it begins
    int recorded;           // how many blows a recorded fight counts for it
    float secondSound = 0;  // after the first; 0: only one of all is heard
};

class Skill_Wizard : public Skill_Base {
public:
    void FirstFrame() override;

protected:
    explicit Skill_Wizard(const MagicRow& row) : row(row) {}

    virtual void Tell();
    /// He raises his arms, and out it comes.
    virtual engine::Routine Use();
    virtual void Cast() = 0;

    float Length(const char* clip) const;
    /// A fight that was recorded goes on by what its fighters seem to hit.
    void TellRecord() const;
    void End();
    void PutOut() override { sound.Stop(); }

private:
    void PlaySounds();

    const MagicRow row;
    SkillSound sound;
};

/// On fighters of a recorded fight: their magic is a show.
class Ack_StepCall : public engine::Behaviour {};

class Skill_Wizard_Ball : public Skill_Wizard {
public:
    Skill_Wizard_Ball() : Skill_Wizard({SkillSounds<0>, 0.3f, 3}) {}

private:
    void Cast() override;
};

/// Three at once, each after somebody of its own.
class Skill_Wizard_Fire : public Skill_Wizard {
public:
    static constexpr int id = 12;
    Skill_Wizard_Fire() : Skill_Wizard({SkillSounds<1>, 0, 9}) {}

    // Between players in real time: whom each goes for, and the number by which all know it.
    Nodes Aim;
    std::vector<int> bulletIds;

private:
    void Tell() override {}  // of the volley instead
    void Cast() override;
    void TakeAims();
};

/// A cage ahead. Whoever is caught in it is hurt again and again.
class Skill_Wizard_Ice : public Skill_Wizard {
public:
    Skill_Wizard_Ice() : Skill_Wizard({SkillSounds<2>, 0.3f, 4, 0.5f}) {}

private:
    void Cast() override;
};

/// He vanishes, leaves a blast behind, and comes back further ahead.
class Skill_Wizard_FlashBlast : public Skill_Wizard {
public:
    Skill_Wizard_FlashBlast() : Skill_Wizard({SkillSounds<3>, 0, 1, 1.1f}) {}

private:
    engine::Routine Use() override;
    void Cast() override;
    void PutOut() override;
    void SetAway(bool isAway);

    bool isAway = false;
};
