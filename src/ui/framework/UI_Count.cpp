#include "ui/framework/UI_Count.h"

#include "core/typeParser.h"
#include "toolkit/UIInput.h"

void UI_Count::FirstFrame() {
    OnClick("Buttonsunadd", &UI_Count::Add, -1);
    OnClick("Buttonsadd", &UI_Count::Add, 1);
    OnClick("ButtonsMax", &UI_Count::TakeMost);
    OnChange<UIInput>("InputSaleNum", &UI_Count::Typed);
    if (Find<UIInput>("InputSaleNum")->Value().empty()) SetValue(1);
}

int UI_Count::Value() const {
    const auto typed = typeParser::Parse<std::int64_t>(Find<UIInput>("InputSaleNum")->Value());
    return int(std::clamp<std::int64_t>(typed.value_or(1), 1, limit));
}

void UI_Count::SetValue(int count) {
    Find<UIInput>("InputSaleNum")->SetValue(std::to_string(std::clamp(count, 1, limit)));
}

void UI_Count::Typed() {
    // A field that was just cleared waits for another number.
    if (!Find<UIInput>("InputSaleNum")->Value().empty()) SetValue(Value());
    engine::CallAll(onChange, "count");
}
