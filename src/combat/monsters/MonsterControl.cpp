/*
 * Ties each field of MonsterControl to a name in text, so that the values can be reached by that
 * name. It only lists them: the factory takes a monster's values from its table row and does not
 * read these fields.
 */
#include "combat/monsters/MonsterControl.h"

#include "engine/Declaration.h"

void MonsterControl::Declare(engine::Declaration& declare) {
    declare.Field("MonsterID", &MonsterControl::MonsterID);
    declare.Field("MonsterType", &MonsterControl::MonsterType);
    declare.Field("MonsterLevel", &MonsterControl::MonsterLevel);
    declare.Field("MonsterMoveSpeed", &MonsterControl::MonsterMoveSpeed);
    declare.Field("IfAttack", &MonsterControl::IfAttack);
    declare.Field("IfTurnRound", &MonsterControl::IfTurnRound);
    // A whole number here, whereas the factory compares the row's column of the same name as text.
    declare.Field("MonsterAttackDelay", &MonsterControl::MonsterAttackDelay);
    // The name in quotes is a key. It must stay as it is spelled, even if the field is renamed, or
    // values stored under it are no longer found.
    declare.Field("HurtDuartion", &MonsterControl::HurtDuartion);
    declare.Field("AttackSpeed", &MonsterControl::AttackSpeed);
    declare.Field("TraceType", &MonsterControl::TraceType);
    declare.Field("ViewRange", &MonsterControl::ViewRange);
    declare.Field("AttackRange", &MonsterControl::AttackRange);
    declare.Field("HurtType", &MonsterControl::HurtType);
    declare.Field("BulletType", &MonsterControl::BulletType);
    declare.Field("PhysicalAttack", &MonsterControl::PhysicalAttack);
    declare.Field("PhysicalDefine", &MonsterControl::PhysicalDefine);
    declare.Field("SkillAttack", &MonsterControl::SkillAttack);
    declare.Field("SkillDefine", &MonsterControl::SkillDefine);
    declare.Field("HP", &MonsterControl::HP);
    declare.Field("PenetrateDefineAttack", &MonsterControl::PenetrateDefineAttack);
    declare.Field("CriticalStrike", &MonsterControl::CriticalStrike);
    // From here on the fields are text; those above are whole numbers.
    declare.Field("MonsterName", &MonsterControl::MonsterName);
    declare.Field("MonsterShowName", &MonsterControl::MonsterShowName);
    declare.Field("MonsterModel", &MonsterControl::MonsterModel);
    declare.Field("BulletModel", &MonsterControl::BulletModel);
    declare.Field("AttackMusic", &MonsterControl::AttackMusic);
    declare.Field("DeathMusic", &MonsterControl::DeathMusic);
    declare.Field("IdleMusic", &MonsterControl::IdleMusic);
    declare.Field("SufferAttackMusic", &MonsterControl::SufferAttackMusic);
    // Text, as in the row, where the factory turns SkillA and SkillB into numbers itself.
    declare.Field("SkillA", &MonsterControl::SkillA);
    declare.Field("SkillB", &MonsterControl::SkillB);
    declare.Field("SkillC", &MonsterControl::SkillC);
    declare.Field("SkillD", &MonsterControl::SkillD);
    declare.Field("SkillE", &MonsterControl::SkillE);
}
