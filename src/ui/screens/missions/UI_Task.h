// The story's missions, one at a time: those that the player works on, and those that wait for him.
#pragma once

#include "model/AMissionComponent.h"
#include "ui/framework/UI_Base.h"

class UI_Task : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    void OnAcceptableBtn() { Refresh(true); }
    /// Only to read: without colours, and nothing can be given up.
    void OnAcceptedBtn() { Refresh(false); }
    void Refresh(bool isForChange);
    void Turn(int by);
    void FillTask();
    void OnAutoPath();
    void OnAdapt();
    void Adapt(int mission);
    void OnAdaptMissionCb();
    void OnDailyMission();

    AMissionComponent::Missions allList;
    int index = 0;
    bool canChange = true;
};
