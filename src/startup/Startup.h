// From boot to the city: the boot object and the login screens.
#pragma once

/// Makes the components of this folder known to scenes and the screen factory.
void RegisterStartup();
