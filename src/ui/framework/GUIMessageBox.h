// The plain box of a message: one button to go on, or two to choose from.
#pragma once

#include "core/Events.h"
#include "ui/framework/UI_Base.h"

class GUIMessageBox : public UI_Base {
public:
    using Callback = engine::Binding<>;

    /// In place of the one that is open. The text is shown as it stands; of MBType::OK the first callback counts.
    static void Create(const std::string& content, MBType type, Callback ok = {}, Callback no = {});

    void FirstFrame() override;

private:
    void Answer(int button);

    Callback callbacks[3];  // of the buttons in their order
};
