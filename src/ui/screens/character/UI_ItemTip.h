// What there is to know of an item that isn't worn, and one thing to do with it. Whoever opens it adds a Data_Item in
// the same call.
#pragma once

#include "ui/screens/character/UI_Tip.h"

class UI_ItemTip : public UI_Tip {
public:
    void FirstFrame() override;

private:
    std::string MainText(const AContentBase& item);
    std::string Recipe(const AContentBase& item);
    void ShowButton(const AContentBase& item, const Data_Item& data);
    void OnBtnClick();
    bool Use(const Data_Item& data);

    BTNTEXT mBtnText = BTNTEXT::None;
    int compositeID = 0;  // the recipe that makes it
};

/// The player's figure with the wing of the tip.
class UI_Preview : public UI_Base {
public:
    engine::Ref<engine::Node> model;  // set by whoever opens it

    void FirstFrame() override;
};
