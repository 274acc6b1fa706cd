// Teams for a level: those that can be joined, the levels for which one can be made, and the player's own.
#pragma once

#include <optional>

#include "data/Levels.h"
#include "protocol/teams.h"
#include "ui/framework/UI_Base.h"

class UI_Team : public UI_Base {
public:
    void FirstFrame() override;

private:
    void MatchTarget();
    void ToggleLevelType(int type);
    void AskForTeams(int levelID);
    void SendTeamListRequest();
    void TeamListCb(const std::vector<TeamListData>& teams);
    void TeamCb();

    void OnCreate();
    void OnTeamSearch();
    void SetMode(bool isCreating, bool isSearching);
    void ChooseLevel(int levelID);
    void JoinTeam(int teamID);

    void OnStartDungeon();
    void OnTeamInvite();
    void OnInvite();
    void OnSlot(std::int64_t mate);
    void KickOut(std::int64_t mate);
    void OnLeaveTeam();
    void LeaveTeam();
    void OnDisbandTeam();
    void DisbandTeam();

    void Refresh();
    void ShowList();
    void ShowLevels();
    void ShowTeams();
    void RefreshMyTeam();
    void ShowMate(const Cell& slot, const GCTeammateData* mate, bool isLeader);

    int curLevelType = 1;  // of the levels or teams in the list
    int targetLevel = 0;   // with which the screen was opened
    int listedLevel = 0;   // only its teams are in the list
    bool isMatching = false;
    bool mCreating = false, bSearching = false;  // the list has levels, to make a team for one or to find some
    std::optional<std::vector<TeamListData>> lTeamList;
};
