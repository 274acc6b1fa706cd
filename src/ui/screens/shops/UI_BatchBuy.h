// Buys several at once of something that is paid in diamonds.
#pragma once

#include "data/Shops.h"
#include "ui/framework/UI_Base.h"

class UI_BatchBuy : public UI_Base {
public:
    static void Open(const ANormalGoodsData& goods);

    void FirstFrame() override;

private:
    /// As many as his diamonds pay for.
    int CalcMaxNum() const;
    void OnNumChange();
    void OnMakeSure();

    ANormalGoodsData Data;
};
