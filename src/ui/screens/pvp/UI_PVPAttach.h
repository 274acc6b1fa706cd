// A match for honour: what the player has done so far, the search for an opponent, and who it is.
#pragma once

#include <optional>

#include "ui/framework/UI_Base.h"

class UI_PVPAttach : public UI_Base {
public:
    void FirstFrame() override;
    void Removed() override;

private:
    void ShowMe();
    void ShowHistory();
    void ShowRecord(const char* who, const GCPVPAvatarInfo& info);

    void OnMatch();
    void OnLuanDou();
    void Search(bool (*ask)(), const char* tapped, const char* other);
    bool StopSearch();
    void ShowButtons();
    void MatchPlay();
    void GoRandomIamge();

    void OnOpponent(const std::optional<GCPVPAvatarInfo>& opponent);
    void ReadyGo();
    void OnRefused();

    void OnGouMai();
    void PvPNumBuy();
    void OnPvPCloseUI();
    void ExitPvP();

    static constexpr int countdown = 6;  // seconds

    std::string button, caption;  // that was tapped for the search, and what it said before
    int nMatchIndex = 0, nIndex = 0;
    int ReadyIndex = countdown;
    std::int64_t TarId = -1;
};
