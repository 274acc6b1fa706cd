// What brings active points today and what they bring, with the way to each. Its help is a page of its own.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_ActivePoint : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    void ActivePointCB();
    void OnGotoClick(int behaviour);
    void OnRecharge();
    void OnVipCard();
    void OnGetClick(int reward);
    void UpdateStar(int current, int total);
};
