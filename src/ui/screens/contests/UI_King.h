// The contest for the throne: the present king, who fights to be the next one, and what the player can do about both.
#pragma once

#include <optional>

#include "protocol/king.h"
#include "ui/framework/UI_Base.h"

class UI_King : public UI_Base {
public:
    void FirstFrame() override;

private:
    void AskForContest();
    void FollowRounds();
    void OnKingResult(const GCKingGameResult& contest);
    void ShowKing(const GCKingGameResult& contest);
    void ShowAward();
    static const KingGameData& WinnerOf(const KingGameData& one, const KingGameData& other);
    void ShowBracket(const GCKingGameResult& contest);
    void SetInfo(int round, int place, const KingGameData& contestant);
    void StateBaoMing(const char* key);

    void Check(CGKingGameCheckRequest::EType gift);
    void OnKingFlowerAndEgg(const GCKingGameCheckResult& gifts);
    void Baoming();
    void OnKingHandUp(const GCKingGamePrepareResult& result);
    void OnKingAward(bool isTaken);
    void CuanWei();
    void GoCuanWei();

    std::optional<GCKingGameResult> shown;
    bool HasAward = false;
};
