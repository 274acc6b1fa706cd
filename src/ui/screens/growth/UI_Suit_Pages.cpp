#include "ui/screens/growth/UI_Suit_Pages.h"

#include <algorithm>

#include "engine/World.h"

using engine::Node;

void UIPageManager::Created() {
    constexpr float edgeDistance = 0.35f, edgeScale = 0.3f;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        pages[i] = node.Child(int(i));
        spots[i] = {pages[i]->localPosition, pages[i]->localScale};
    }
    for (const std::size_t side : {0, 2}) {
        const engine::Vector3 middle = spots[1].position, place = spots[side].position;
        edges[side] = {place + (place - middle) * edgeDistance, {edgeScale, edgeScale, edgeScale}};
    }
}

void UIPageManager::Turn(int by) {
    if (IsTurning()) return;
    way = by;
    turned = 0;
}

void UIPageManager::Move(Node& page, const Spot& from, const Spot& to, float part) {
    page.localPosition = Lerp(from.position, to.position, part);
    page.localScale = Lerp(from.scale, to.scale, part);
}

void UIPageManager::PerFrame() {
    constexpr float seconds = 0.5f;
    if (!IsTurning()) return;
    const float before = turned;
    turned = std::min(turned + engine::Time().realDelta / seconds, 1.0f);
    const std::size_t side = way > 0 ? 0 : 2, other = 2 - side;
    Move(*pages[1], spots[1], spots[side], turned);
    Move(*pages[other], spots[other], spots[1], turned);
    if (turned < 0.5f) {
        Move(*pages[side], spots[side], edges[side], 2 * turned);
    } else {
        Move(*pages[side], edges[other], spots[other], 2 * turned - 1);
        if (before < 0.5f) onEnter.Call("onEnter", *pages[side]);
    }
    if (turned < 1) return;
    std::rotate(pages.begin(), pages.begin() + (way > 0 ? 1 : 2), pages.end());
    way = 0;
}
