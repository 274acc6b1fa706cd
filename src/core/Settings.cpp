/*
 * Reads each setting straight from the preferences and saves each change at once, with no copy in
 * memory that could fall behind. Switches are kept as 0 or 1, and their defaults stand in the
 * getters.
 */
#include "core/Settings.h"

#include <string>

#include "engine/Preferences.h"

namespace {

void Store(const std::string& key, int value) {
    engine::Preferences::SetInt(key, value);
    engine::Preferences::Save();
}

}  // namespace

bool Settings::SoundEfx() { return engine::Preferences::GetInt("SoundEfx", 1) != 0; }
void Settings::SetSoundEfx(bool isOn) { Store("SoundEfx", isOn); }
bool Settings::Music() { return engine::Preferences::GetInt("Music", 1) != 0; }
void Settings::SetMusic(bool isOn) { Store("Music", isOn); }
float Settings::SoundVolume() { return engine::Preferences::GetFloat("Sound", 1); }
void Settings::SetSoundVolume(float volume) {
    // An unchanged volume costs no save. Setting 1 before anything was stored writes nothing
    // either, as the default already reads 1.
    if (volume == SoundVolume()) return;
    engine::Preferences::SetFloat("Sound", volume);
    engine::Preferences::Save();
}
bool Settings::HideOthers() { return engine::Preferences::GetInt("HideOthers", 0) != 0; }
void Settings::SetHideOthers(bool isOn) { Store("HideOthers", isOn); }
// The avatar's id is part of the key, so avatars on one machine don't share it: 42 gives
// "JoyStick42", while the screen level puts the id first, as "42GraphyLevel". Getter and setter
// must build it alike.
bool Settings::JoyStick(std::int64_t avatarID) {
    return engine::Preferences::GetInt("JoyStick" + std::to_string(avatarID), 1) != 0;
}
void Settings::SetJoyStick(std::int64_t avatarID, bool isOn) { Store("JoyStick" + std::to_string(avatarID), isOn); }
int Settings::ScreenLevel(std::int64_t avatarID) {
    return engine::Preferences::GetInt(std::to_string(avatarID) + "GraphyLevel");
}
void Settings::SetScreenLevel(std::int64_t avatarID, int level) {
    Store(std::to_string(avatarID) + "GraphyLevel", level);
}
