// The activities that begin at fixed times, what each is about, and the way into it.
#pragma once

#include "core/EventDefs.h"
#include "data/Activities.h"
#include "ui/framework/UI_Base.h"

class UI_Activity : public UI_Base {
public:
    void FirstFrame() override;

    EActivity chosen = EActivity::Num;  // at first, the first one

private:
    void Choose(EActivity type);
    void OnActivitySelect();
    void WorldBossCallBack(const GCStartWorldBossResult& boss);
};
