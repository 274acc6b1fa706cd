// Turns the pages of a list: an arrow back, "2/5", an arrow on. It stands in the layout, on the node that holds them.
//
//     OnChange<UI_Pager>("Pages", &UI_Mail::ShowList);
//     FillList("Mails", Find<UI_Pager>("Pages")->PageOf(mails, 8), …);
#pragma once

#include <span>

#include "ui/framework/UI_Base.h"

class UI_Pager : public UI_Page {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Binding<>> onChange;  // another page was chosen

    /// From 0 on.
    int Page() const { return page; }
    /// Told to nobody.
    void SetPage(int value) { page = value; }

    /// Those that belong on the page that is open; it stays the same while there are enough of them.
    template <class Those>
    auto PageOf(const Those& all, int perPage) {
        const std::span items(all);
        const std::size_t start = Show(int(items.size()), perPage);
        return items.subspan(start, std::min(items.size() - start, std::size_t(perPage)));
    }
    /// For lists that aren't at hand here: writes the number, and gives the place of the page's first row.
    std::size_t Show(int count, int perPage);

    void FirstFrame() override;

private:
    void Turn(int by);

    int page = 0, pages = 1;
    std::string empty = "1/1";  // shown when there are no rows
};
