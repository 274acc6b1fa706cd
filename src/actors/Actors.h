// Characters: their bodies and clips, how they move, and the townsmen.
#pragma once

/// Makes the components of this folder known to models and scenes.
void RegisterActors();
