// The engine's own components, for scenes and models.
#pragma once

namespace engine {

/// Makes them known to templates; once, before the first is read.
void RegisterEngine();

}  // namespace engine
