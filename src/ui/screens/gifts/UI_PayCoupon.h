// The month cards. The player has one of them at a time, and takes its diamonds day by day.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PayCoupon : public UI_Page {
public:
    void FirstFrame() override;
    void Enabled() override;

private:
    enum class CardState { Cardlimit, CanBuy, CanLingqu, HadLingqu, VipnotEnough };
    static CardState GetCardState(int cardID);

    void RefreshCard();
    void OnBuyCard(int productID);
};
