#include "engine/Layers.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Log.h"

namespace engine {

int Layer(std::string_view name) {
    static std::vector<std::string> names{"Default"};
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return int(found - names.begin());
    if (names.size() == 32) {
        log::Error("no room for layer \"{}\"", name);
        return 0;
    }
    names.emplace_back(name);
    return int(names.size()) - 1;
}

}  // namespace engine
