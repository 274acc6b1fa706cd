#include "ui/screens/Screens.h"

#include "engine/Declaration.h"
#include "ui/screens/character/UI_ItemTip.h"
#include "ui/screens/character/UI_Tooltip_Equip.h"
#include "ui/screens/levels/UI_Choujiang.h"
#include "ui/screens/levels/UI_Level.h"
#include "ui/screens/levels/UI_Level_Normal.h"
#include "ui/screens/levels/UI_Level_Points.h"
#include "ui/screens/settings/UI_Account.h"
#include "ui/screens/settings/UI_SystemSet.h"

void RegisterScreens() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<UI_Account>(), &TypeOf<UI_Choujiang>(), &TypeOf<UI_ItemTip>(),
                                &TypeOf<UI_Level>(), &TypeOf<UI_Level_Normal>(), &TypeOf<UI_Level_Points>(),
                                &TypeOf<UI_Level_VIP>(), &TypeOf<UI_Preview>(), &TypeOf<UI_SystemSet>(),
                                &TypeOf<UI_Tooltip_Equip>()});
}
