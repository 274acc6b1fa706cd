// What lies over the screens while the player has to wait.
#pragma once

#include "ui/framework/UI_Base.h"

/// With a text, while the game signs in and travels; see core/Util_Plugins.h.
class UI_CommonCover : public UI_Base {
public:
    void Begin(const std::string& text, bool isHeld);
    void End();
    void PerFrame() override;

private:
    float deltaTime = 0;  // left
    bool bDontAutoDestroy = false;
};

/// While a store or a server is asked.
class UUIWaiting : public UI_Base {
public:
    static engine::Ref<UUIWaiting> Create();
    static void Close();

    /// Ends by itself after the time that the configuration allows.
    bool AutoDestroy = false;

    void PerFrame() override;

private:
    float elipseTime = 0;
};
