#include "engine/Layers.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

int Layer(std::string_view name) {
    static std::vector<std::string> names{"Default"};
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return int(found - names.begin());
    if (names.size() == 32) throw std::length_error("no room for layer " + std::string(name));
    names.emplace_back(name);
    return int(names.size()) - 1;
}

}  // namespace engine
