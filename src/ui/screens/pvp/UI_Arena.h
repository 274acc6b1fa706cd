// The arena's lobby: where the player stands, whom he can challenge, what the day brings him, and who has fought him.
#pragma once

#include "protocol/arena.h"
#include "ui/framework/UI_Base.h"

class UI_Arena : public UI_Base {
public:
    void FirstFrame() override;

private:
    void ShowMe();
    void TimeUpdate();
    void Refresh();

    void PvPUIClose();
    void OpenPaihang();
    void OnChallenge(std::int64_t avatarID);
    void OnCheckAvatarInfo(std::int64_t avatarID);
    void ClearTime();
    void OnBuyTime();
    void BuyArenaNum();

    void ShowAward(bool isShown);
    void ReceiveAward();
    void PvPAward(const GCFetchArenaRewardResult& award);
    void PvPBroadcast(const std::vector<SelectArenaChallengeLogResult::ArenaChallengeLog>& log);

    std::uint64_t rewardDay = 0;  // for which it was asked last
};
