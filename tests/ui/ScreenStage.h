// A soldier, and one screen that he opens.
#pragma once

#include "Stage.h"
#include "core/Factory_UI.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIWidget.h"

// Gives each test a new avatar and keeps the one screen it looks at. Open, or a test's own call of
// CreateUI, must set the screen before the helpers that search by name are used. Click runs frames
// after the event, so its effects can be read at once, and the avatar is destroyed with the
// fixture.
class ScreenStage : public Stage {
protected:
    ScreenStage() { me.reinit(7, "Gwen", 1); }
    ~ScreenStage() override { AGameClient::DestroyMyAvatar(); }

    void Open(int kind) {
        screen = Factory_UI::CreateUI(kind);
        Run(0.1f);
    }
    Node At(const std::string& name) const { return screen->Find(name, true); }
    std::string TextAt(const std::string& name) const { return TextAt(At(name)); }
    static std::string TextAt(const Node& node) { return node->GetBelow<UILabel>(true)->text; }
    /// All rows of a list, as the texts of one of their labels.
    std::vector<std::string> Texts(const std::string& list, const std::string& label) const {
        std::vector<std::string> texts;
        for (const Node& row : At(list)->Children()) {
            // Inactive rows don't count, such as the row that is copied.
            if (row->IsActive()) texts.push_back(TextAt(row->Find(label, true)));
        }
        return texts;
    }
    bool IsShown(const std::string& name) const { return At(name)->IsActiveInScene(); }
    void Click(const std::string& name) {
        SendClick(*At(name));
        Run(0.1f);
    }

    AAvatarClient& me = AGameClient::myAvatar();
    Node screen;
};
