#include "ui/framework/Framework.h"

#include "ui/framework/Covers.h"
#include "ui/framework/GUIMessageBox.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_CommonTip.h"
#include "ui/framework/UI_Count.h"
#include "ui/framework/UI_Loading.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/framework/UI_Update.h"
#include "ui/framework/Widgets.h"

void RegisterFramework() {
    using engine::TypeOf;
    engine::RegisterComponents(
        {&TypeOf<GUIMessageBox>(), &TypeOf<I18NUtils>(),        &TypeOf<LabelClickLink>(), &TypeOf<TweenPositionEx>(),
         &TypeOf<TweenStarter>(),  &TypeOf<UIArrowBtnSleep>(),  &TypeOf<UI_AutoBack>(),    &TypeOf<UI_CommonCover>(),
         &TypeOf<UI_CommonTip>(),  &TypeOf<UI_Count>(),         &TypeOf<UI_Countdown>(),   &TypeOf<UI_Loading>(),
         &TypeOf<UI_Pager>(),      &TypeOf<UI_Prop_Cell>(),     &TypeOf<UI_Purse>(),       &TypeOf<UI_SystemNotice>(),
         &TypeOf<UI_SystemTip>(),  &TypeOf<UI_Tooltip_Label>(), &TypeOf<UI_Update>(),      &TypeOf<UUIWaiting>()});
}
