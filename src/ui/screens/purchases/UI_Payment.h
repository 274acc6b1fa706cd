// Diamonds for real money.
#pragma once

#include "core/Factory_UI.h"
#include "ui/framework/UI_Base.h"

class UI_Payment : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void ShowProducts();
    void ShowWaiting(std::string_view button, int count);
    void OnSelectedChanged(int productID);
    engine::Ref<engine::Node> GoTo(ENUM_UI screen);
    void GoToGifts(int tab);
};
