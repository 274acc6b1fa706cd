// The base of all screens. A screen binds the names in its layout, listens to events and writes into its widgets:
//
//     void FirstFrame() override {
//         OnClick("Button_Close", &UI_Refinery::OnCloseUI);
//         Listen(EventDefs::GoldUpdateEvent, &UI_Refinery::RefreshGold);
//         SetText("Label_jinbi", Utils_MoneyFormate::GetFormatedGold());
//     }
#pragma once

#include <string>
#include <string_view>

#include "core/EventListener.h"
#include "engine/Node.h"
#include "toolkit/UIEvents.h"

class UI_Base : public engine::Behaviour {
public:
    int UITage = 0;  // the kind of screen

    void OnCloseUI();

protected:
    /// Screens go on while a fight's clock is slowed.
    bool CallsOnRealTime() const override { return true; }

    /// The first active node of that name in the screen. One that the layout lacks is reported once.
    engine::Ref<engine::Node> Find(std::string_view name) const;

    /// The function takes the values, then the clicked node if it wants it. Every binding adds one more.
    template <class U, class R, class... P, class... Values>
    void OnClick(std::string_view name, R (U::*method)(P...), Values... values) {
        if (const engine::Ref<engine::Node> button = Find(name)) {
            button->Add<UIButtonMessage>()->message = ClickBinding(static_cast<U&>(*this), method, values...);
        }
    }

    /// Until the screen is gone.
    template <class U, class R, class... P>
    void Listen(const std::string& eventName, R (U::*method)(P...)) {
        EventListener::Instance().RegistEventListener(eventName, BindEvent(static_cast<U&>(*this), method));
    }

    void SetText(std::string_view name, std::string text) const;
};

/// On the root of all screens, "UIParent".
class UI_ParentObj : public engine::Behaviour {
public:
    static engine::Ref<UI_ParentObj> Instance();

    void Created() override;

    /// The open screen of that kind, also a hidden one.
    engine::Ref<engine::Node> GetUI(int kind) const;
};
