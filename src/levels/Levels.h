// What controls each kind of scene.
#pragma once

/// Makes the controllers known to the scenes.
void RegisterLevels();
