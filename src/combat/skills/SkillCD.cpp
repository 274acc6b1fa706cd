/*
 * Shrinks a square cover in proportion to the time left and shows the seconds, rounded up.
 */
#include "combat/skills/SkillCD.h"

#include "toolkit/UIWidget.h"

using engine::Ref;

void SkillCD::Created() { size = node.Get<UISprite>()->width; }

void SkillCD::StartCD(float seconds) {
    end = engine::Time().time + seconds;
    // StopCD passes 0, which would otherwise make PerFrame divide by zero.
    whole = std::max(seconds, 0.001f);
    PerFrame();
}

void SkillCD::PerFrame() {
    const Ref<UISprite> cover = node.Get<UISprite>();
    cover->width = cover->height = size * leftTime() / whole;
    if (const auto seconds = node.GetBelow<UILabel>()) {
        seconds->text = run() ? std::to_string(int(std::ceil(leftTime()))) : "";
    }
}
