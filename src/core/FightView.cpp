/*
 * Looks the fight screen up anew on every call and falls back to one shared view whose methods do
 * nothing, so callers need no null check.
 */
#include "core/FightView.h"

#include "core/Factory_UI.h"

IFightView& StaticFuns::GetFightUIView() {
    static IFightView nobody;
    const engine::Ref<engine::Node> screen = Factory_UI::GetUI(E_UIFIGHTUI);
    const engine::Ref<IFightView> view = screen ? screen->Get<IFightView>() : nullptr;
    return view ? *view : nobody;
}
