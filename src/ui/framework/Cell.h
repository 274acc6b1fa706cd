// A piece of a layout whose nodes go by names: a cell of a list, a group of labels, or the whole screen.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Node.h"

class Cell {
public:
    Cell(engine::Node& root) : root(root) {}

    /// The first node of that name from here down, an active one if there is any. A name that the layout lacks is told
    /// once, and gets a node that shows nothing: so it costs its own part of the screen and no other.
    engine::Ref<engine::Node> Find(std::string_view name) const;
    /// The first component of that class there.
    template <class T>
    engine::Ref<T> Find(std::string_view name) const {
        const engine::Ref<engine::Node> found = Find(name);
        if (const engine::Ref<T> component = found->GetBelow<T>(true)) return component;
        ReportMissing(name, engine::TypeOf<T>().name);
        return found->Add<T>();
    }
    bool Has(std::string_view name) const { return bool(root->Find(name, true)); }

    void SetText(std::string_view label, std::string text) const;
    void SetSprite(std::string_view sprite, std::string picture) const;
    void Show(std::string_view name, bool isShown = true) const { Find(name)->SetActive(isShown); }
    void Hide(std::string_view name) const { Show(name, false); }
    /// Of a row or tab that the player can choose.
    void SetChosen(bool isChosen) const;

    /// So many copies of the list's first child, which stays hidden. Those that are there already stay, with what is
    /// bound to them.
    std::vector<Cell> Rows(std::string_view list, std::size_t count) const;

    engine::Node& Root() const { return *root; }

private:
    void ReportMissing(std::string_view name, std::string_view what) const;

    engine::Ref<engine::Node> root;
};
