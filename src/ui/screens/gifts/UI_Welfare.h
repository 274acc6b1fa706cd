// What the player gets for nothing: for the time that he is online, for every day that he comes, and for codes.
#pragma once

#include "ui/screens/gifts/UI_GiftCell.h"

class UI_Welfare : public UI_GiftHub {
public:
    enum class Tab { Online, Code, DailyCheck, DailySignin };

    /// "defaultIndex" opens it on another tab.
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    void SetTab(int index) { tab = Tab(index); }
    void Open(Tab opened);
    void Refresh();
    void MovePosition();
    void ShowGift(const Cell& cell, const AOneDayGiftData& gift);
    void ShowCheckIn(const Cell& cell, const ADailyCheckData& day);
    void ShowSignIn(const Cell& cell, const ADailyCheckData& day);

    void OnFetchReward();
    void OnCheck();
    void OnSignin(int day);
    void OnFetchExternalActivation();

    Tab tab = Tab::Online;
};
