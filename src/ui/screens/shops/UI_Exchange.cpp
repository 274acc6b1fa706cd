#include "ui/screens/shops/UI_Exchange.h"

#include "core/InitValueDefs.h"
#include "data/Levels.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/shops.h"
#include "results/Tips.h"
#include "toolkit/UITweener.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Prices.h"

namespace {

int GoldExchangesLeft() { return Me().GetMaxExchangeGoldCount() - Me().GetExchangeCount(); }
Price InDiamonds(int amount) { return {int(EMoneyType::Diamond), amount}; }

}  // namespace

void UI_Exchange::FirstFrame() {
    OnClick("exchangeBtn", &UI_Exchange::OnExchange);
    OnClick("monsterBtn", &UI_Exchange::OnMonsterTreasury);
    OnClick("Buttons02_new", &UI_Exchange::OnMine);
    Listen(EventDefs::ParamUpdateEvent, &UI_Exchange::Refresh);
    Listen(EventDefs::ExchangeGoldEvent, &UI_Exchange::OnExchanged);
    Listen(EventDefs::GoldMine, &UI_Exchange::OnMined);
    Refresh();
}

void UI_Exchange::Refresh() {
    SetText("lastCount", std::to_string(GoldExchangesLeft()));
    SetText("lastResult", std::to_string(Me().GetExchangeGold()));
    ShowPrice(*this, "lastCost", InDiamonds(Me().GetExchangeCost()));
    Invite("exchangeBtn", GoldExchangesLeft() > 0);

    const int treasuries = Me().GetLastDevilTreasureCount();
    SetText("monsterLastCount", std::to_string(treasuries));
    SetText("maxGold", std::to_string(Me().GetLevel() * 2000 + 40000));
    StaticFuns::EnableObject(Find("monsterBtn"), treasuries > 0);

    const Price mine = InDiamonds(InitValueDefs::cGoldMineCost);
    SetText("Label_shengyu3", std::to_string(Me().GetLastGoldMinerCount()));
    SetText("Label_miaoshu3", std::to_string(InitValueDefs::cGoldMineValue));
    ShowPrice(*this, "Label_zuanshi3", mine);
    Invite("Buttons02_new", Me().GetLastGoldMinerCount() > 0 && mine.IsAffordable());
}

void UI_Exchange::Invite(std::string_view button, bool isWorthIt) {
    const auto tween = Find<TweenScale>(button);
    if (!isWorthIt) tween->ResetToBeginning();
    tween->SetEnabled(isWorthIt);
}

void UI_Exchange::Celebrate(const char* trade) {
    const auto tween = Cell(*Find(trade)).Find<TweenScale>("Picture");
    tween->Replay();
}

void UI_Exchange::OnExchanged() { Celebrate("GoldTrade"); }
void UI_Exchange::OnMined() { Celebrate("MineTrade"); }

void UI_Exchange::OnExchange() {
    if (GoldExchangesLeft() < 1) return CommonTip("notEnoughCount");
    AClientApis::ExchangeGoldRequest(CGExchangeGoldRequest::EType::Gold, 0);
}

/// The level begins when the server has let him in.
void UI_Exchange::OnMonsterTreasury() {
    if (Me().GetLastDevilTreasureCount() > 0) AClientApis::EnterLevelRequest(ConstPara::DevilTreasureID, false);
}

/// Whether he may is for the server to say.
void UI_Exchange::OnMine() { AClientApis::GoldMineRequest(CGGoldMineRequest::EType::Open); }
