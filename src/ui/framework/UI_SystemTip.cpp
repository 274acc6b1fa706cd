/*
 * Asks a question and calls the binding of the button that is tapped. CreateTip opens the screen
 * and leaves the rest to Ask, which replaces bindings, texts and asker, so one dialog can serve
 * several questions in turn. Both buttons end in Answer, which closes the dialog unless the tap
 * was refused.
 */
#include "ui/framework/UI_SystemTip.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "ui/framework/Widgets.h"

engine::Ref<UI_SystemTip> UI_SystemTip::CreateTip(const std::string& content, Function confirm, Function cancel,
                                                  const char* leftBtn, const char* rightBtn) {
    const engine::Ref<engine::Node> node = Factory_UI::CreateUI(E_UISYSTEMTIP);
    const engine::Ref<UI_SystemTip> tip = node ? node->Get<UI_SystemTip>() : nullptr;
    if (tip) tip->Ask(content, std::move(confirm), std::move(cancel), leftBtn, rightBtn);
    return tip;
}

void UI_SystemTip::Ask(const std::string& content, Function confirm, Function cancel, const char* leftBtn,
                       const char* rightBtn) {
    confirmFunc = std::move(confirm);
    cancelFunc = std::move(cancel);
    asker = TappedFor::Node();
    SetText("Title", GetText("tishi"));
    SetText("Buttons_quip01", GetText(leftBtn));
    SetText("Buttons_quip02", GetText(rightBtn));
    // An earlier question may have hidden this button.
    OnHideConfirmBtn(false);
    // A new one for each question: the text of one that has started would come to the pointer.
    const engine::Ref<engine::Node> text = Find("Content");
    engine::Destroy(text->Get<UI_Tooltip_Label>());
    const engine::Ref<UI_Tooltip_Label> fading = text->Add<UI_Tooltip_Label>();
    fading->scalingTransitions = false;  // long ones would begin outside of the window
    fading->SetText(content);
}

void UI_SystemTip::SetBackHeight() { ::SetBackHeight(*this); }

void UI_SystemTip::FirstFrame() {
    OnClick("Buttons_quip01", &UI_SystemTip::OnMakeSure);
    OnClick("Buttons_quip02", &UI_SystemTip::OnCancel);
    Listen(EventDefs::SytemTipOperationEvent, &UI_SystemTip::OnCloseUI);
}

void UI_SystemTip::Answer(const Function& function) {
    // It has to exist before the function runs and is asked afterwards: after a refusal the dialog
    // stays open, and the player can answer again.
    const TappedFor tap(asker);
    // An empty binding, the default for cancel, does nothing but close.
    if (function) function.Call("dialog");
    if (!tap.IsRefused()) OnCloseUI();
}
