// A fight between players in real time: shows whom the server shows, lets them do what it tells, and leads back to the
// city. A match, a duel and the melee, in which one of all is the robber, differ by little.
#pragma once

#include <map>

#include "core/Events.h"
#include "core/Factory_UI.h"
#include "levels/Level_Fight.h"
#include "protocol/melee.h"

class AAvatarClient;

class Level_PvPRealTime : public Level_Fight {
public:
    void Created() override;
    void PerFrame() override;

protected:
    // What the fight for the towers does in its own way.

    virtual void BeginTime();
    /// Asks to be brought back to the city.
    virtual void ExitPVPScene();

    static engine::Ref<engine::Node> OpenResult(ENUM_UI kind);
    /// The player's own character, or another one in sight, alive or not.
    engine::Ref<engine::Node> FindPlayer(std::int64_t avatarID) const;

private:
    void BringPlayer();
    void ShowLife();

    void OnComeInLevel(const ComeInCityEvent& event);
    void ShowOthers();
    void CreateOther(const AAvatarClient& seen, const std::shared_ptr<AAvatarClient>& fighter);

    void OnNetUseSkill(const CGCombatActionRequest& action);
    void TakeHit(const CGCombatActionRequest& hit);

    void AwaitReturn();
    void TimeLabelRobEnd();
    void LuandouRecome();
    void OnChangeCurRobber();
    void MarkRobber();
    void RobberWinLoseCb();

    void GoBackcity();
    void PvPRealResult(const GCPVPRewardInform& result);
    void LuanDouOver(const GCRobberRewardInform& result);

    engine::Ref<engine::Node> self, robberTag;
    std::map<std::int64_t, engine::Ref<engine::Node>> others;  // by avatar
    double startTime = 0;                                      // of the present robber
};

/// Between two rounds of the melee: leads whoever has fallen back into it, or else to the city.
class Level_PvPRealTime_Pass : public engine::Behaviour {
public:
    void Created() override;

private:
    void Ask();
    void OnMultiPVP(GCMultiPKResult::EResult result);
    void GiveUp();
    void WatchConnection();
};
