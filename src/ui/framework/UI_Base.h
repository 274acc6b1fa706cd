// The base of all screens. A screen binds the names in its layout, listens to events and writes into its widgets:
//
//     void FirstFrame() override {
//         OnClick("01Table_qianghua", &UI_Refinery::OnClickQH);
//         Listen(EventDefs::GoldUpdateEvent, &UI_Refinery::RefreshGold);
//         SetText("Label_jinbi", Utils_MoneyFormate::GetFormatedGold());
//     }
#pragma once

#include <string>
#include <string_view>

#include "core/EventListener.h"
#include "engine/Node.h"
#include "toolkit/UIEvents.h"
#include "ui/framework/Cell.h"

/// What screens share with their pages, which have code of their own.
class UI_Page : public engine::Behaviour, protected Cell {
protected:
    UI_Page() : Cell(node) {}

    /// Screens go on while a fight's clock is slowed.
    bool CallsOnRealTime() const override { return true; }

    /// The function takes the values, then the clicked node if it wants it. A control does one thing for a screen: this
    /// replaces what the same screen has bound to it before, and nobody else's.
    template <class U, class R, class... P, class... Values>
    void OnClick(std::string_view name, R (U::*method)(P...), Values... values) {
        Bind(*Find(name), ClickBinding(static_cast<U&>(*this), method, values...));
    }
    /// The whole cell is a button.
    template <class U, class R, class... P, class... Values>
    void OnClick(const Cell& cell, R (U::*method)(P...), Values... values) {
        Bind(cell.Root(), ClickBinding(static_cast<U&>(*this), method, values...));
    }
    /// One button of the cell.
    template <class U, class R, class... P, class... Values>
    void OnClick(const Cell& cell, std::string_view name, R (U::*method)(P...), Values... values) {
        Bind(*cell.Find(name), ClickBinding(static_cast<U&>(*this), method, values...));
    }
    /// A toggle, a text field, a slider or a list there was changed.
    template <class Widget, class U, class R>
    void OnChange(std::string_view name, R (U::*method)()) {
        Find<Widget>(name)->onChange.emplace_back(static_cast<U&>(*this), method);
    }

    /// Until the screen is gone. The function takes what the event brings, or nothing: then it is called once a frame.
    template <class Value, class U, class R, class... P>
    requires HearsOf<Value, P...>
    void Listen(EventName<Value> name, R (U::*method)(P...)) {
        EventListener::Instance().RegistEventListener(name, static_cast<U&>(*this), method);
    }

    /// Gives the list a row for each of these, and lets the function fill it: FillList("Mails", mails, [this](const
    /// Cell& row, const AMail& mail) { … }). A row that fails costs itself only.
    template <class Those, class Fill>
    void FillList(std::string_view list, const Those& those, Fill&& fill) {
        const std::vector<Cell> rows = Rows(list, std::size(those));
        auto row = rows.begin();
        for (const auto& one : those) engine::Guard(*this, list, [&] { fill(*row++, one); });
    }

    /// The server takes the same question only twice a second: one that came too soon is asked again.
    template <class U>
    void AskAgainUnless(bool isSent, void (U::*ask)()) {
        constexpr float seconds = 0.5f;
        Cancel(ask);
        if (!isSent) After(seconds, ask);
    }

private:
    static void Bind(engine::Node& control, ClickBinding click);
};

class UI_Base : public UI_Page {
public:
    int UITage = 0;  // the kind of screen

    void OnCloseUI();
    /// The close button closes the screen, unless its code has something else in mind, or failed before it said so.
    void BindClose();

    /// Puts the screen above all others of that priority, and those above all of lower ones.
    void SetPriority(int priority);

private:
    int priority = 1;
};

/// On the root of all screens, "UIParent". There, keys press buttons: Escape the uppermost one that closes a screen,
/// Return the one that answers a question with yes. Layouts say which these are: tag="close", tag="answer", and
/// tag="only" for one that is alone.
class UI_ParentObj : public engine::Behaviour {
public:
    static engine::Ref<UI_ParentObj> Instance();

    void Created() override;
    void PerFrame() override;
};

/// The code of the open screen of that class, if there is one.
template <class Screen>
engine::Ref<Screen> OpenScreen() {
    const engine::Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    return root ? root->node.GetBelow<Screen>(true) : nullptr;
}
