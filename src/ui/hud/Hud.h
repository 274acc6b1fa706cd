// What lies over the city and over fights.
#pragma once

/// Makes the screens of this folder known to the screen factory.
void RegisterHud();
