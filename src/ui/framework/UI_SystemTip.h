// The dialog that asks before something is done, with a button for yes and one for no.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_SystemTip : public UI_Base {
public:
    using Function = engine::Binding<>;

    /// Opens one in place of the one that is there. The buttons go by the keys of their texts.
    static engine::Ref<UI_SystemTip> CreateTip(const std::string& content, Function confirm, Function cancel = {},
                                               const char* leftBtn = "queding", const char* rightBtn = "quxiao");

    /// Asks, also when something else was asked before.
    void Ask(const std::string& content, Function confirm, Function cancel, const char* leftBtn = "queding",
             const char* rightBtn = "quxiao");
    void OnHideConfirmBtn(bool isHidden) { Show("Buttons_quip01", !isHidden); }
    /// For a layout whose buttons move: its background ends below them.
    void SetBackHeight();

    void FirstFrame() override;

private:
    void OnMakeSure() { Answer(confirmFunc); }
    void OnCancel() { Answer(cancelFunc); }
    void Answer(const Function& function);

    Function confirmFunc, cancelFunc;
    engine::Ref<engine::Node> asker;  // the button whose tap brought the question
};
