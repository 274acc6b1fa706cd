#include "combat/skills/SkillCD.h"

#include "toolkit/UIWidget.h"

void SkillCD::StartCD(float seconds) {
    end = engine::Time().time + seconds;
    whole = std::max(seconds, 0.001f);
    PerFrame();
}

void SkillCD::PerFrame() {
    node.Get<UISprite>()->fill = leftTime() / whole;
    if (const auto seconds = node.GetBelow<UILabel>()) {
        seconds->text = run() ? std::to_string(int(std::ceil(leftTime()))) : "";
    }
}
