// What the buttons of screens do while the server hasn't answered yet.
#include "ListeningServer.h"
#include "ScreenStage.h"
#include "net/AClientApis.h"

#include "protocol/arena.h"
#include "protocol/astral.h"
#include "protocol/bag.h"
#include "protocol/duels.h"
#include "protocol/endlesstower.h"
#include "protocol/king.h"
#include "protocol/shops.h"

namespace {

// Presses buttons that cost something, leaves the calls unanswered and counts the requests that
// went out. Ask presses a button and confirms the question if one comes up, and Told gives the
// recorded frames to count. The first test expects a second tap to add no request; the second
// follows a question whose confirmation is held back while an earlier call is still waiting.
class LateAnswers : public ScreenStage, protected ListeningServer {
protected:
    // A button turned down for want of gold, money or level would send nothing, and the count of 1
    // below would fail.
    LateAnswers() {
        for (const ParamName name : {ParamNameDefs::Gold, ParamNameDefs::Money}) me.SetParamValue(name, 1'000'000);
        me.SetParamValue(ParamNameDefs::Level, 30);
        me.SetParamValue(ParamNameDefs::VIPLevel, 6);
    }
    /// With the question that may follow.
    void Ask(const char* button) {
        Click(button);
        // GetUI gives an empty node when no question is open, so a button that sends at once can
        // go through here as well.
        if (const Node question = Factory_UI::GetUI(E_UISYSTEMTIP)) SendClick(*question->Find("Buttons_quip01"));
        Run(0.5f);  // else the second one would be too soon
    }
};

TEST_F(LateAnswers, AreWaitedForBeforeAnythingIsPaidForAgain) {
    constexpr struct {
        ENUM_UI screen;
        const char *button, *service;
    } cases[] = {{E_UIMAINUI, "Button_Energy", CGBuyEnergyRequest::service},
                 {E_UIEXCHANGE, "exchangeBtn", CGExchangeGoldRequest::service},
                 {E_UIEXCHANGE, "Buttons02_new", CGGoldMineRequest::service},
                 {E_UIBAG, "locked", CGBagUnlockCellRequestData::service},
                 {E_UIASTRAL, "Button01_normal", CGAstralCreateGoldRequest::service},
                 {E_UIASTRAL, "Button01_zuanshi", CGAstralCreateDiamondRequest::service},
                 {E_UIEMOCHENG, "resetBtn", CGResetTowerRequest::service},
                 {E_UIEMOCHENG, "doubleRewardBtn", CGDoubleTowerRewardRequest::service},
                 {E_UIDARENA, "Buttons_LeftNum", BuyArenaNumRequest::service},
                 {E_UIPVPRealMatch, "Buttons_LeftNum", CGPVPBuyHonorFightTimesRequest::service},
                 {E_UIKING, "Buttons_Cuanwei", CGKingGameBetrayRequest::service}};
    for (const auto& [kind, button, service] : cases) {
        Open(kind);
        for (int tap = 0; tap < 2; ++tap) Ask(button);
        Factory_UI::CloseUI(kind);
        const auto told = Told();
        // Zero would mean that the button did not reach its request, two that the second tap paid
        // again.
        EXPECT_EQ(std::ranges::count(told, service, &net::Frame::service), 1) << service;
    }
}

TEST_F(LateAnswers, KeepTheQuestionOpenUntilItsCallCanGoOut) {
    Open(E_UIMAINUI);
    AClientApis::BuyEnergyRequest();
    Ask("Button_Energy");
    const Node question = Factory_UI::GetUI(E_UISYSTEMTIP);
    ASSERT_TRUE(question);
    net::GameServer().ExcuseAnswers();
    SendClick(*question->Find("Buttons_quip01"));
    EXPECT_FALSE(question);
    // One is the direct call, the other the confirmation after ExcuseAnswers; the confirmation
    // inside Ask sent none.
    EXPECT_EQ(Told<CGBuyEnergyRequest>().size(), 2u);
}

}  // namespace
