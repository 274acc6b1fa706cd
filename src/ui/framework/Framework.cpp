#include "ui/framework/Framework.h"

#include "core/Factory_UI.h"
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
    engine::RegisterComponents({&TypeOf<I18NUtils>(), &TypeOf<LabelClickLink>(), &TypeOf<TweenPositionEx>(),
                                &TypeOf<TweenStarter>(), &TypeOf<UIArrowBtnSleep>(), &TypeOf<UI_AutoBack>(),
                                &TypeOf<UI_Count>(), &TypeOf<UI_Countdown>(), &TypeOf<UI_Pager>(),
                                &TypeOf<UI_Prop_Cell>(), &TypeOf<UI_Purse>(), &TypeOf<UI_Tooltip_Label>(),
                                &TypeOf<UI_Update>()});
    Factory_UI::Register({
        {E_UISYSTEMTIP, "11Tips_TY", &TypeOf<UI_SystemTip>(), 9},
        {E_UICOMMONTIP, "Custem_systemtips", &TypeOf<UI_CommonTip>()},
        {E_UILOADING, "13Loading", &TypeOf<UI_Loading>(), 10},
        {E_UISYSTEMNOTICE, "27SystemNotice", &TypeOf<UI_SystemNotice>(), 8},
        {E_UICommonCover, "36_Restart", &TypeOf<UI_CommonCover>(), 100},
        {UIMESSAGEBOX, "MessageBox", &TypeOf<GUIMessageBox>(), 101},  // what is waited for may need its answer
        {E_UIWaiting, "UUIWaiting", &TypeOf<UUIWaiting>(), 110},
    });
}
