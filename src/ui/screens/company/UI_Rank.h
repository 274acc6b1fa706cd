// The ranks: ten players a page, or the first three as they look.
#pragma once

#include "protocol/ranks.h"
#include "ui/framework/UI_Base.h"

class UI_Rank : public UI_Base {
public:
    ETopType mChoice = ETopType::TopOfLevel;  // whoever opens the screen may choose others in the same call

    void FirstFrame() override;

private:
    using Players = std::vector<GCTopResult::TopItem>;

    void ShowMine();
    void Choose(ETopType ranks);
    void SetView(bool isPodium);
    void Turn(int by);
    void AskForRanks();
    void AskForMyRank();

    void OnRankCB(const GCTopResult& ranks);
    void OnMyRankCB(const GCTopMyRankResult& mine);
    void ProcessRankLists(const Players& players);
    void ProcessRankAvatars(const Players& players);
    void OnCheckAvatar(std::int64_t avatarID);

    int mPage = 1;        // the one that is shown
    int wantedPage = 1;   // the one that was asked for last
    bool isFull = false;  // so there may be a further one
    bool showAvatar = false;
};
