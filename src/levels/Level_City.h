// The city: brings the player in, shows the other players and the marks of the townsmen, and answers what leads from
// here into a fight.
#pragma once

#include "core/Events.h"
#include "engine/Node.h"
#include "model/AMissionComponent.h"
#include "protocol/melee.h"

class Level_City : public engine::Behaviour {
public:
    void Created() override;

private:
    void EnterCity();
    void OnComeInCity(const ComeInCityEvent& event);
    void ShowOthers();
    void NpcTaskStateUpdate();
    void OnTaskAccept(int mission);
    void OnTaskSubmit(int mission);
    void OnPvPResult(const GCPvpBehaviorSessionNotify& duel);
    void GoTo(const std::string& scene);
    void OnRealTimePvP();
    void OnMultiPvP(GCMultiPKResult::EResult result);
    void DressPlayer();

    std::map<std::int64_t, engine::Ref<engine::Node>> others;  // by avatar
};
