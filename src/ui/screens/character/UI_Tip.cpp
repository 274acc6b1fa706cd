#include "ui/screens/character/UI_Tip.h"

#include "data/ItemRules.h"
#include "data/Texts.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Widgets.h"

using engine::Ref;

std::string UI_Tip::Text(const std::string& key) { return GetText(key); }

std::string UI_Tip::QualityOf(const AContentBase& item, EPropQuality quality) {
    const auto* const equip = dynamic_cast<const AEquipContent*>(&item);
    const int place = int(quality);
    if (!equip) return GetText(fmt::format("quality{}", place));
    const bool isOrdinary = !StaticFuns::IsShenqi(*equip);
    const int grade = !isOrdinary ? 1 : place < 3 ? place : (place + 1) % 4 + 1;
    const int word = isOrdinary ? StaticFuns::GetDetailedQuality(quality) - 1 : place;
    const engine::Color color = StaticFuns::GetQualityColor(quality, isOrdinary);
    const auto part = [](float value) { return int(std::lround(value * 255)); };
    return fmt::format("[{:02x}{:02x}{:02x}]{}{}[-]", part(color.r), part(color.g), part(color.b),
                       GetText(fmt::format("quality{}", word)), grade > 1 ? fmt::format(" {}", grade) : "");
}

void UI_Tip::Write(std::string_view section, std::string text, std::optional<engine::Color> color) const {
    const Ref<UILabel> label = Find<UILabel>(section);
    text.erase(text.find_last_not_of('\n') + 1);  // or the next section would be further away than others
    label->node.SetActive(!text.empty());
    label->text = std::move(text);
    if (color) label->color = *color;
    if (!label->isWrapped) return;
    label->height = label->PrintedSize().y;
    const Ref<UI_Tooltip_Label> fading = label->node.GetOrAdd<UI_Tooltip_Label>();
    fading->scalingTransitions = false;  // the others below would move, too
    fading->SetText(label->text);
}

void UI_Tip::Fit() const {
    constexpr float room = UICamera::design.y - 2 * UIAnchor::margin;
    SetBackHeight(*this);
    const Ref<UISprite> back = Find<UISprite>("BG");
    const float scale = std::min(room / back->height, 1.f);
    node.localScale = {scale, scale, 1};
    node.localPosition.y = -back->node.localPosition.y * scale;
}
