#include "ui/hud/Hud.h"

#include "engine/Declaration.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/UI_Fight.h"
#include "ui/hud/UI_Main.h"
#include "ui/hud/UI_Main_ChatThumb.h"
#include "ui/hud/UI_NewGuide.h"
#include "ui/hud/UI_Slider_Custom.h"

void RegisterHud() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<NewGuideMgr>(), &TypeOf<NewGuide_Fly>(), &TypeOf<UI_Fight>(),
                                &TypeOf<UI_Main>(), &TypeOf<UI_Main_ChatThumb>(), &TypeOf<UI_NewGuide>(),
                                &TypeOf<UI_Slider_Custom>()});
}
