// Plays a row of the monsters' skills: its clip, and what happens at each of the clip's blows.
#pragma once

#include "data/Skills.h"
#include "engine/Node.h"

class MonsterSkill : public engine::Behaviour {
public:
    void Use(int skillID);

    void PerFrame() override;

    /// At each blow of the clip.
    void SkillAttackPro();

private:
    const MonsterSkillStruct* Row() const { return TemplateMonsterSkill::Instance().GetMonsterSkillByID(id); }
    void Begin(const MonsterSkillStruct& skill);
    void Strike(const MonsterSkillStruct& skill);
    void Shoot(const MonsterSkillStruct& skill, const char* muzzle);
    void Call(const MonsterSkillStruct& skill);
    void Lunge(const MonsterSkillStruct& skill);
    void Leap(const MonsterSkillStruct& skill);
    void Land();

    int id = 0, blow = 0;  // how many have fallen
    int lungeStep = -1;    // of its way ahead; below 0 it stays where it is
    float lungeTime = 0;
};

namespace StaticFuns {

// For whoever tries out skills: a mark at a point, for three seconds, and the edges of an area that a blow reaches.

void PointTest(engine::Vector3 place);
void PointTest1(engine::Vector3 place);  // a smaller one
void LengthAngelTest(float length, float angle, float forward, float left, const engine::Node& monster);

}  // namespace StaticFuns

/// On a monster's figure, which hears of the blows in its clips.
class Ani_CallBack : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    void SkillAttackPro();
};
