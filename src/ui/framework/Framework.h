// The dialogs, notices and covers that every part of the game opens.
#pragma once

/// Makes the components of this folder known to layouts and the screen factory.
void RegisterFramework();
