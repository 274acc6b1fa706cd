// What the player has set, as the preferences keep it.
#pragma once

#include <cstdint>

namespace Settings {

bool SoundEfx();
void SetSoundEfx(bool isOn);
bool Music();
void SetMusic(bool isOn);
/// Whether other players are left out of the picture.
bool HideOthers();
void SetHideOthers(bool isOn);
/// Whether this avatar is moved with the stick, instead of by taps.
bool JoyStick(std::int64_t avatarID);
void SetJoyStick(std::int64_t avatarID, bool isOn);

}  // namespace Settings
