// All active components of a kind, in order of addition, whatever was switched off and on meanwhile. They enter their
// list when they are enabled, and leave it when they are disabled. Either costs the same however long the list is.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/Ref.h"

namespace engine {

template <class Kind>
class ActiveList {
public:
    void Add(Kind& one) {
        // Even if nobody ever asks for the list, what has left it doesn't pile up.
        if (all.size() > 2 * tidied + 16) Tidy();
        all.emplace_back(one);
        isTidy = false;
    }
    void Remove(const Kind&) { isTidy = false; }

    /// A loop whose steps may switch something on or off takes a copy.
    const std::vector<Ref<Kind>>& All() const {
        if (!isTidy) Tidy();
        return all;
    }

private:
    void Tidy() const {
        std::erase_if(all, [](const Ref<Kind>& one) { return !one || !one->IsActive(); });
        const auto isBefore = [](const Ref<Kind>& one, const Ref<Kind>& other) {
            return one->Serial() < other->Serial();
        };
        if (!std::is_sorted(all.begin(), all.end(), isBefore)) std::sort(all.begin(), all.end(), isBefore);
        all.erase(std::unique(all.begin(), all.end()), all.end());
        isTidy = true;
        tidied = all.size();
    }

    mutable std::vector<Ref<Kind>> all;
    mutable bool isTidy = true;
    mutable std::size_t tidied = 0;  // how many the last tidying left
};

}  // namespace engine
