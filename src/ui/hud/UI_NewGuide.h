// What the tutorial shows besides its pointer: a text, and a new control that flies to its place.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_NewGuide : public UI_Base {
public:
    void SetDesText(const std::string& text);
    /// In the other half of the window.
    void KeepAwayFrom(const engine::Node& control);
    /// At its left: what the button is about stands above it.
    void StandBeside(const engine::Node& button);
    /// For steps that only tell something: a tap anywhere leads on.
    void WaitForTap(bool isLast);
    /// Nothing comes after it: its button says so.
    void SetLast();

    void FirstFrame() override;
    void PerFrame() override;
    void Disabled() override;

private:
    engine::Ref<class UI_Fight> WaitingFight() const;
    void OnNextGuide();
    void OnNewGuideClose();
};

class NewGuide_Fly : public UI_Base {
public:
    /// Lets the sprite at that path below the hidden control fly in, and shows the control where it ends. In the city,
    /// nothing can be tapped meanwhile. False, and nothing happens, when there is none.
    static bool Start(const engine::Ref<engine::Node>& control, const std::string& sprite, bool isInCity);
    static bool IsFlying();

    void FirstFrame() override;
    void Disabled() override;

private:
    engine::Ref<engine::Node> target;
};
