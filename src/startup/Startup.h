// From boot to the city: the boot object and the login screens.
#pragma once

/// Makes all components of the game known to scenes, layouts and the screen factory.
void RegisterGame();
