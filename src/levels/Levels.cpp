#include "levels/Levels.h"

#include "engine/Declaration.h"
#include "levels/Level_City.h"

void RegisterLevels() { engine::RegisterComponents({&engine::TypeOf<Level_City>()}); }
