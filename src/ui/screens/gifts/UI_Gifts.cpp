#include "ui/screens/gifts/UI_Gifts.h"

#include "ui/screens/gifts/UI_FirstCharge.h"

void UI_Gifts::FirstFrame() {
    UI_GiftHub::FirstFrame();
    AddBadge("Button01_shouchong", BtnStateType::FirstRecharge);
    Find("FirstGift")->Add<UI_FirstGift>();
}
