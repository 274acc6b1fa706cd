// What comes with payments.
#pragma once

#include "ui/screens/gifts/UI_GiftCell.h"

class UI_Gifts : public UI_GiftHub {
public:
    /// "defaultIndex" opens it on another tab.
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    void SetTab(int index) { tab = index; }

    int tab = 0;
};
