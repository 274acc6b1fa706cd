#include "core/Core.h"

#include "core/SoundPlayer.h"

void RegisterCore() { engine::RegisterComponents({&engine::TypeOf<SoundPlayer>()}); }
