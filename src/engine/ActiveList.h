// All active components of a kind, in order of activation. They enter their list when they are enabled, and leave it
// when they are disabled.
#pragma once

#include <vector>

#include "engine/Ref.h"

namespace engine {

template <class Kind>
class ActiveList {
public:
    void Add(Kind& one) { all.emplace_back(one); }
    void Remove(const Kind& one) {
        std::erase_if(all, [&](const Ref<Kind>& other) { return !other || other == one; });
    }
    const std::vector<Ref<Kind>>& All() const { return all; }

private:
    std::vector<Ref<Kind>> all;
};

}  // namespace engine
