// Layers sort nodes for cameras, hits and collisions. They go by name in content and by number in code; a mask has the
// bit of each layer in it.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

/// The layer of that name; a new name gets the next free number. There are 32; what is beyond them
/// counts as "Default".
int Layer(std::string_view name);

inline std::uint32_t LayerMask(int layer) { return 1u << layer; }
inline std::uint32_t LayerMask(std::string_view name) { return LayerMask(Layer(name)); }

}  // namespace engine
