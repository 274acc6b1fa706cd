#include "levels/Levels.h"

#include "engine/Declaration.h"
#include "levels/Level_City.h"
#include "levels/Level_Duplicate.h"
#include "levels/Level_PvP.h"
#include "levels/Level_PvPRealTime.h"
#include "levels/Level_PvPTower.h"

void RegisterLevels() {
    engine::RegisterComponents({&engine::TypeOf<Level_City>(), &engine::TypeOf<Level_Duplicate>(),
                                &engine::TypeOf<Level_PvP>(), &engine::TypeOf<Level_PvPRealTime>(),
                                &engine::TypeOf<Level_PvPRealTime_Pass>(), &engine::TypeOf<Level_PvPTower>()});
}
