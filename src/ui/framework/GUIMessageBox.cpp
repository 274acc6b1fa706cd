#include "ui/framework/GUIMessageBox.h"

#include "core/Factory_UI.h"

namespace {

constexpr const char* buttons[] = {"ButtonOK", "ButtonYES", "ButtonNO"};

}  // namespace

void GUIMessageBox::Create(const std::string& content, MBType type, Callback ok, Callback no) {
    const engine::Ref<engine::Node> node = Factory_UI::CreateUI(UIMESSAGEBOX);
    if (!node) return;
    const engine::Ref<GUIMessageBox> box = node->Get<GUIMessageBox>();
    box->SetText("Content", content);
    const bool isOk = type == MBType::OK;
    box->Show("ButtonOK", isOk);
    box->Show("ButtonYES", !isOk);
    box->Show("ButtonNO", !isOk);
    box->callbacks[isOk ? 0 : 1] = std::move(ok);
    box->callbacks[2] = std::move(no);
}

void GUIMessageBox::FirstFrame() {
    for (int button = 0; button < 3; ++button) OnClick(buttons[button], &GUIMessageBox::Answer, button);
}

void GUIMessageBox::Answer(int button) {
    OnCloseUI();
    if (const Callback callback = callbacks[button]) callback.Call("message box");
}
