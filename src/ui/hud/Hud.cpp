#include "ui/hud/Hud.h"

#include "engine/Declaration.h"
#include "ui/hud/UI_Fight.h"
#include "ui/hud/UI_Main.h"

void RegisterHud() { engine::RegisterComponents({&engine::TypeOf<UI_Fight>(), &engine::TypeOf<UI_Main>()}); }
