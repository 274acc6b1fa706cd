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

/// What screens share with their pages, which have code of their own.
class UI_Page : public engine::Behaviour {
protected:
    /// Screens go on while a fight's clock is slowed.
    bool CallsOnRealTime() const override { return true; }

    /// The first node of that name from here down, an active one if there is any. One that the layout lacks is reported
    /// once.
    engine::Ref<engine::Node> Find(std::string_view name) const;
    /// The first component of that class there.
    template <class T>
    engine::Ref<T> Find(std::string_view name) const {
        const engine::Ref<engine::Node> found = Find(name);
        return found ? found->GetBelow<T>(true) : nullptr;
    }

    /// The function takes the values, then the clicked node if it wants it. Every binding adds one more.
    template <class U, class R, class... P, class... Values>
    void OnClick(std::string_view name, R (U::*method)(P...), Values... values) {
        if (const engine::Ref<engine::Node> button = Find(name)) OnClick(*button, method, values...);
    }
    template <class U, class R, class... P, class... Values>
    void OnClick(engine::Node& button, R (U::*method)(P...), Values... values) {
        button.Add<UIButtonMessage>()->message = ClickBinding(static_cast<U&>(*this), method, values...);
    }
    /// A toggle, a text field, a slider or a list there was changed.
    template <class Widget, class U, class R>
    void OnChange(std::string_view name, R (U::*method)()) {
        if (const engine::Ref<Widget> widget = Find<Widget>(name)) {
            widget->onChange.emplace_back(static_cast<U&>(*this), method);
        }
    }

    /// Until the screen is gone.
    template <class U, class R, class... P>
    void Listen(const std::string& eventName, R (U::*method)(P...)) {
        EventListener::Instance().RegistEventListener(eventName, BindEvent(static_cast<U&>(*this), method));
    }

    /// In the first label there.
    void SetText(std::string_view name, std::string text) const;
    void Show(std::string_view name, bool isShown = true) const;
    void Hide(std::string_view name) const { Show(name, false); }
};

class UI_Base : public UI_Page {
public:
    int UITage = 0;  // the kind of screen

    void OnCloseUI();

    /// Puts the screen above all others of that priority, and those above all of lower ones.
    void SetPriority(int priority);

private:
    int priority = 1;
};

/// On the root of all screens, "UIParent".
class UI_ParentObj : public engine::Behaviour {
public:
    static engine::Ref<UI_ParentObj> Instance();

    void Created() override;
};

/// The code of the open screen of that class, if there is one.
template <class Screen>
engine::Ref<Screen> OpenScreen() {
    const engine::Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    return root ? root->node.GetBelow<Screen>(true) : nullptr;
}
