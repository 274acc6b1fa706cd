// The day's missions: the one that the player has now, and how many he has done.
#pragma once

#include "model/AMissionComponent.h"
#include "ui/framework/UI_Base.h"

class UI_DailyMission : public UI_Base {
public:
    void FirstFrame() override;

private:
    void OnRefresh();
    void OnXunlu();
    void OnAdapt();
    void OnCompleteDirectly();

    // The answer may come when the mission isn't there any more.
    void AdaptMission();
    void CompleteMissionDirectly();
    void OnRefreshDaily();

    std::shared_ptr<AMission> curTask;
};
