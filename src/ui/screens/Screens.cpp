#include "ui/screens/Screens.h"

#include "engine/Declaration.h"
#include "ui/screens/character/UI_ItemTip.h"
#include "ui/screens/character/UI_Tooltip_Equip.h"
#include "ui/screens/settings/UI_Account.h"
#include "ui/screens/settings/UI_SystemSet.h"

void RegisterScreens() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<UI_Account>(), &TypeOf<UI_ItemTip>(), &TypeOf<UI_Preview>(),
                                &TypeOf<UI_SystemSet>(), &TypeOf<UI_Tooltip_Equip>()});
}
