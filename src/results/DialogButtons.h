// What the buttons of dialogs do that a result has opened.
#pragma once

#include "core/MonoInstancePool.h"
#include "engine/Binding.h"
#include "engine/Component.h"

class DialogButtons : public engine::Behaviour {
public:
    static engine::Binding<> To(void (DialogButtons::*button)()) {
        return {*MonoInstancePool::getInstance<DialogButtons>(true), button};
    }

    void ReturnToLogin();
    void EnterGameServer();  // once more
    void LeaveGameServer();  // for another one
    void OnDownLink();       // where the new client lies
};
