#include "ui/framework/UI_CommonTip.h"

#include "data/Texts.h"

void UI_CommonTip::ShowContent(const std::string& content) {
    constexpr std::pair<std::string_view, const char*> texts[] = {
        {"auto01", "AutoFighting"}, {"auto02", "AutoNaving"}, {"auto03", "jieshourenwu"}, {"auto04", "wanchengrenwu"}};
    for (const auto& [known, key] : texts) {
        if (content == known) SetText("Custem_Task", GetText(key));
    }
}
