// Over the fight with the world boss: who has hit him hardest, what makes the player stronger for diamonds, and how he
// gets up again.
#pragma once

#include "protocol/worldboss.h"
#include "ui/framework/UI_Base.h"

class UI_WorldBoss : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;
    /// Says something else of the buffs.
    void SeDes(const std::string& text) { SetText("BuffState", text); }

private:
    void WorldBossCallBack(const GCWorldBossRankNotify& ranks);
    void AwardItem(const std::vector<ItemInfo>& rewards);

    void RefreshBuffView();
    void OnBuffRequest();

    void ShowFailUI();
    void TimeUpdate();
    void OnFuhuo();
    void ReviveCb();
    void ShowTimeUp();

    // For controls that this layout does without.

    void OnExit();
    void OnAwardConfirm();

    GCWorldBossRankNotify curRank;
    bool isOver = false;
    std::int64_t upSince = 0;  // on the server's clock
};

/// The end: the first seven, and what the player has won.
class UI_WorldBossReward : public UI_Base {
public:
    void FirstFrame() override;

    /// Whoever opens the screen tells it in the same call.
    void SetRewardData(const std::vector<ItemInfo>& rewards, const GCWorldBossRankNotify& ranks);

private:
    void OnClose();
    void OnGetReward();
};
