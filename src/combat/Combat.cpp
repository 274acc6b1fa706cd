#include "combat/Combat.h"

#include "combat/battle/FightTriggers.h"
#include "combat/effects/Decorations.h"
#include "combat/effects/EffectPlay.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/MonsterControl.h"
#include "combat/monsters/Monster_Near.h"
#include "combat/skills/Action_Fight.h"
#include "engine/Declaration.h"
#include "engine/Template.h"

void RegisterCombat() {
    using engine::TypeOf;
    RegisterDecorations();
    engine::RegisterParts("Prefabs/Effect/Parts");
    engine::RegisterComponents({&TypeOf<AI_Manager>(), &TypeOf<AI_WalkStraightly>(), &TypeOf<GotoBattle>(),
                                &TypeOf<MonsterControl>(), &TypeOf<Monster_PvP>()});
    engine::RegisterComponents({&TypeOf<Action_Gunner>(), &TypeOf<Action_Soldier>(), &TypeOf<Action_Wizard>()});
    engine::RegisterComponents(
        {&TypeOf<EffectPlay_Gunner>(), &TypeOf<EffectPlay_Soldier>(), &TypeOf<EffectPlay_Wizard>()});
}
