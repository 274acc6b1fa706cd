// What the player has set, as the preferences keep it.
#pragma once

namespace Settings {

bool SoundEfx();
void SetSoundEfx(bool isOn);
bool Music();
void SetMusic(bool isOn);

}  // namespace Settings
