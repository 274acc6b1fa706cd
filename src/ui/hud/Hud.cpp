/*
 * Makes the components and screens of the HUD known by their types, the components to the engine
 * and the screens to the factory under their ids.
 */
#include "ui/hud/Hud.h"

#include "core/Factory_UI.h"
#include "engine/Declaration.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/UI_Fight.h"
#include "ui/hud/UI_Main.h"
#include "ui/hud/UI_Main_ChatThumb.h"
#include "ui/hud/UI_NewGuide.h"
#include "ui/hud/UI_Slider_Custom.h"

void RegisterHud() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<NewGuideMgr>(), &TypeOf<UI_Main_ChatThumb>(), &TypeOf<UI_Slider_Custom>()});
    // Several ids share a layout and a type. They stay apart by id, so the flight over the city
    // can be closed by E_UINewGuidFlyCity alone.
    Factory_UI::Register({
        {E_UIMAINUI, "01Zhujiemian", &TypeOf<UI_Main>(), 0},
        {E_UIFIGHTUI, "09Zhandou", &TypeOf<UI_Fight>()},
        {E_UITEACHING, "32_Teaching", &TypeOf<UI_NewGuide>(), 7},
        {E_UINewGuidFly, "32_Teaching02", &TypeOf<NewGuide_Fly>(), 7},
        {E_UINewGuidFlyCity, "32_Teaching02", &TypeOf<NewGuide_Fly>(), 7},
        {E_UINewGuidDes, "32_Teaching", &TypeOf<UI_NewGuide>(), 7},
        {E_UINewGuidDesSe, "32_Teaching", &TypeOf<UI_NewGuide>(), 7},
    });
}
