// Sweeps a level that was won before: run after run without a fight, each in its time, or all at once for diamonds.
#pragma once

#include <deque>

#include "data/Levels.h"
#include "protocol/sweep.h"
#include "ui/framework/UI_Base.h"

class UI_SystemTip;

class UI_Rush : public UI_Base {
public:
    void FirstFrame() override;
    void Removed() override;

private:
    /// What is shown of a reply.
    struct Entry {
        int number;  // of the last run that it tells of
        GCRushLevelResult result;
    };

    void FindRushTime();
    void Init();
    int MissionTimes() const;

    int GetInputTimes() const;
    void SetTimes(int times);
    void OnTyped();
    void OnAdd(int by);
    void OnMaxBtn();
    int CalcMaxTimes() const;

    void OnRushBtn();
    void SetRushing(bool isOn);
    void OnRepeat();
    void OnRushCB(const GCRushLevelResult& result);
    void OnSpeedUp();
    void DoSpeedUp(int agreed);
    /// Planned, and neither done nor asked for.
    int RunsLeft() const;

    void ShowEnergy();
    void ShowNeed(int times);
    void ShowProgress();
    void ShowEntries();

    const LevelAStruct* levelAData = nullptr;
    int rushSpecTime = 0;  // seconds a run
    int elapseTime = 0;    // of the run at hand
    int maxRushTimes = 0, rushedTimes = 0;
    bool isRushing = false;
    std::deque<int> asked;  // runs whose rewards are on their way, by request
    std::vector<Entry> entries;
    engine::Ref<UI_SystemTip> question;  // while it is open, no time passes
};
