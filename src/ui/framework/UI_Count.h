// Chooses how many: less, more, all that can be had, or typed in. It stands in the layout, on the node that holds the
// field "InputSaleNum" and its buttons (the element "Count").
//
//     Find<UI_Count>("Count")->SetMost(itemNum);
//     OnChange<UI_Count>("Count", &UI_Sale::ShowPrice);
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Count : public UI_Page {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("onChange", &UI_Count::onChange); }

    std::vector<engine::Binding<>> onChange;

    /// From 1 to the limit, whatever the field says; an empty one means 1.
    int Value() const;
    void SetValue(int count);
    /// What the last button takes; below 1 counts as 1. There is no more to choose, unless the limit is higher.
    void SetMost(int count, int highest = 1) {
        most = std::max(count, 1);
        limit = std::max(most, highest);
    }

    void FirstFrame() override;

private:
    void Add(int count) { SetValue(Value() + count); }
    void TakeMost() { SetValue(most); }
    void Typed();

    int most = 1, limit = 1;
};
