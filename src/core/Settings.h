// What the player has set, as the preferences keep it.
#pragma once

#include <cstdint>

namespace Settings {

bool SoundEfx();
void SetSoundEfx(bool isOn);
bool Music();
void SetMusic(bool isOn);
/// Of the sounds of screens, from 0 to 1.
float SoundVolume();
void SetSoundVolume(float volume);
/// Whether other players are left out of the picture.
bool HideOthers();
void SetHideOthers(bool isOn);
/// Whether this avatar is moved with the stick, instead of by taps.
bool JoyStick(std::int64_t avatarID);
void SetJoyStick(std::int64_t avatarID, bool isOn);
/// How much is drawn for this avatar, as actors/ScreenLevel.h tells; 0 until it was set.
int ScreenLevel(std::int64_t avatarID);
void SetScreenLevel(std::int64_t avatarID, int level);

}  // namespace Settings
