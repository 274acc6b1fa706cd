#include "ui/screens/shops/UI_DiamondNotEnough.h"

#include "core/Factory_UI.h"

/// In place of all screens but those that the player is in the middle of.
void UI_DiamondNotEnough::OnOpenCharge() {
    constexpr int kept[] = {E_UIMAINUI, E_UILEVELPOINTS, E_UIFIGHTUI, E_UIWORLDBOSS, E_UISYSTEMNOTICE};
    for (const engine::Ref<UI_Base>& screen : UI_ParentObj::Instance()->node.GetAllBelow<UI_Base>()) {
        if (std::ranges::find(kept, screen->UITage) == std::end(kept)) screen->OnCloseUI();
    }
    Factory_UI::CreateUI(E_UIPayment);
}
