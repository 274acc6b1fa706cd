/*
 * Copies the stone when a drag begins, and on release hands the copy to UI_Astral::OnDrop if that
 * stone still lies unchanged in its place.
 */
#include "ui/screens/astral/UIDragDropItemEx.h"

#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/astral/UI_Astral.h"

using engine::Node;
using engine::Ref;

namespace {

const AAstral* StoneAt(int position) { return Me().astralComponentClient.LookupAstralByPosition(position); }

}  // namespace

bool IsStillThere(const AAstral& stone) {
    const AAstral* const there = StoneAt(stone.BagPosition);
    return there && there->AstralID == stone.AstralID && there->Level == stone.Level && there->Exp == stone.Exp;
}

void UIDragDropItemEx::OnDragStart() {
    const AAstral* const stone = StoneAt(Position());
    dragged = stone ? std::optional(*stone) : std::nullopt;
    // Above all other places.
    const int depth = node.GetAbove<UIPanel>()->depth + 1;
    // The depth is read before the panel is added, as the search upwards might otherwise find the
    // new one.
    node.Add<UIPanel>()->depth = depth;
}

void UIDragDropItemEx::OnDragRelease(const Ref<Node>& surface) {
    engine::Destroy(node.Get<UIPanel>());
    const Ref<UIDragDropTrigger> target = surface ? surface->GetAbove<UIDragDropTrigger>() : nullptr;
    // A release beside all places, on the stone's own place or after a change sends nothing.
    if (!target || target->astralPosition == Position() || !dragged || !IsStillThere(*dragged)) return;
    node.GetAbove<UI_Astral>()->OnDrop(*dragged, target->astralPosition);
}
