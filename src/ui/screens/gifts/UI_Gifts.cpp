#include "ui/screens/gifts/UI_Gifts.h"

#include "toolkit/UIControls.h"
#include "ui/screens/gifts/UI_FirstCharge.h"
#include "ui/screens/gifts/UI_PayCoupon.h"
#include "ui/screens/gifts/UI_PayPlusReward.h"
#include "ui/screens/gifts/UI_Paylottery.h"

namespace {

constexpr struct {
    const char* button;
    BtnStateType badge;
} giftTabs[] = {{"Button01_shouchong", BtnStateType::FirstRecharge},
                {"Button02_choujiang", BtnStateType::PayLottle},
                {"Button03_yueka", BtnStateType::PayCoupon},
                {"Button07_leiji", BtnStateType::PayPlusReward}};

}  // namespace

void UI_Gifts::Declare(engine::Declaration& declare) { declare.Answer("defaultIndex", &UI_Gifts::SetTab); }

void UI_Gifts::FirstFrame() {
    UI_GiftHub::FirstFrame();
    for (const auto& [button, badge] : giftTabs) AddBadge(button, badge);
    Find("FirstGift")->Add<UI_FirstGift>();
    Find("Lottery")->Add<UI_Paylottery>();
    Find("MonthCards")->Add<UI_PayCoupon>();
    Find("Recharge")->Add<UI_PayPlusReward>();
    if (tab < 0 || tab >= int(std::size(giftTabs))) tab = 0;
    Find<UIToggle>(giftTabs[tab].button)->SetValue(true);
}
