// What things hold that are opened or used up.
#pragma once

#include <utility>
#include <vector>

#include "data/Items.h"

namespace Bag {

struct Contents {
    std::vector<std::pair<int, int>> items;  // and counts
    bool isOne = false;                      // of them, as chests have it; otherwise all
};
/// For one of that profession; nothing for what can't be used from the bag. A hoard holds a piece of gear of its own
/// level and quality; a mixed one, of any quality.
Contents ContentsOf(const AContentBase& item, int profession);

}  // namespace Bag
