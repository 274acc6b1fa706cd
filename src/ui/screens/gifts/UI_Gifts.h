// What comes with payments.
#pragma once

#include "ui/screens/gifts/UI_GiftCell.h"

class UI_Gifts : public UI_GiftHub {
public:
    void FirstFrame() override;
};
