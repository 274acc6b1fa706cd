/*
 * Shows damage as pooled labels that start at the target's head and live for one and a half
 * seconds. CreateNum takes one, puts it below the shared "Numbers" node and hands label and place
 * to Begin; LateFrame then moves, scales and fades it, and returns it to the pool.
 */
#include "combat/effects/Factory_Num.h"

#include "combat/FightPool.h"
#include "engine/Camera.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

/// Below the screens, but not among them: whoever looks for a screen would meet hundreds of numbers.
Ref<Node> Numbers() {
    static Ref<Node> numbers;
    // Searched for only while there is no node yet; without "UIParent" the result is empty and the
    // next call tries again.
    const Ref<Node> screens = numbers ? nullptr : engine::FindNode("UIParent");
    if (!screens) return numbers;
    numbers = engine::CreateNode("Numbers", screens);
    numbers->layer = screens->layer;
    return numbers;
}

}  // namespace

Ref<Node> Factory_Num::CreateNum(const Node& target, const std::string& text, bool isCritical) {
    const Ref<Node> head = target.Find("Bip01 HeadNub"), numbers = Numbers();
    if (!head || !numbers) return {};
    const Ref<Node> number =
        FightPool::Instance().Take(isCritical ? "Prefabs/NamePanel/DamageLuck" : "Prefabs/NamePanel/Damage");
    if (!number) return {};
    // One that comes back from the pool may still hang here and needs no move.
    if (number->Parent() != numbers) {
        number->SetParent(numbers, false);
        number->SetLayerOfAll(numbers->layer);
    }
    const Ref<UILabel> label = number->GetBelow<UILabel>(true);
    label->text = text;
    number->Add<UI_Fight_Num>()->Begin(label, head->Position());
    number->SetActive(true);
    return number;
}

void UI_Fight_Num::Begin(const Ref<UILabel>& text, Vector3 from) {
    static int count = 0;  // the next one goes to another side
    label = text;
    place = from;
    // Steps of five around eight places: -0.87, 0.38, -0.37, 0.88 and so on, so neighbours in time
    // land far apart.
    aside = float(count++ * 5 % 8) / 4 - 0.87f;
}

void UI_Fight_Num::LateFrame() {
    constexpr float whole = 1.5f;
    age += engine::Time().delta;
    const Ref<engine::Camera> eye = engine::MainCamera();
    const Ref<UICamera> screens = UICamera::ForLayer(node.layer);
    if (age >= whole || !eye || !screens) return FightPool::Instance().ReceiveObj(node);
    // Large at once, its own size after a sixth of a second; then it rises ever slower.
    const float size =
        age < 0.06f ? engine::Lerp(0.4f, 1.5f, age / 0.06f) : engine::Lerp(1.5f, 1, (age - 0.06f) / 0.1f);
    // Half way, at 0.75 seconds, this is already 0.75, which lifts the number by 1.05 units.
    const float rise = 1 - (1 - age / whole) * (1 - age / whole);
    const Vector3 seen = eye->WorldToScreen(place + Vector3{aside * (0.3f + rise), rise * 1.4f, 0});
    node.SetPosition(screens->ScreenToWorld({seen.x, seen.y, 0}));
    node.localScale = {size, size, 1};
    // Full until one second has passed, 0.5 at 1.25. Setting it every frame also undoes the fading
    // of the label's last use.
    label->color.a = std::min((whole - age) / 0.5f, 1.f);
}
