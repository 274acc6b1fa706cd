// The screens of the game.
#pragma once

/// Makes them known to the screen factory.
void RegisterScreens();
