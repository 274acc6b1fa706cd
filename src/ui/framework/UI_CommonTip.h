// A banner that tells what the game does by itself: it fights, it walks, a mission begins or ends.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_CommonTip : public UI_Base {
public:
    static void Declare(engine::Declaration& declare) { declare.Answer("ShowContent", &UI_CommonTip::ShowContent); }

    /// "auto01" to "auto04"; at any other the layout's own text stays.
    void ShowContent(const std::string& content);
    void FirstFrame() override { After(2.5f, &UI_CommonTip::OnCloseUI); }
};
