// Sells some of what lies in one cell of the bag, or all of it.
#pragma once

#include "model/AInventoryComponent.h"
#include "ui/framework/UI_Base.h"

class UI_Sale : public UI_Base {
public:
    static void Open(const ABagCell& sold, const std::string& name, const std::string& content);

    void FirstFrame() override;

private:
    void ShowPrice();
    void OnMakeSure();

    ABagCell cell;  // as it was then
};
