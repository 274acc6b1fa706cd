#include "core/Settings.h"

#include "engine/Preferences.h"

namespace {

void Store(const char* key, bool isOn) {
    engine::Preferences::SetInt(key, isOn);
    engine::Preferences::Save();
}

}  // namespace

bool Settings::SoundEfx() { return engine::Preferences::GetInt("SoundEfx", 1) != 0; }
void Settings::SetSoundEfx(bool isOn) { Store("SoundEfx", isOn); }
bool Settings::Music() { return engine::Preferences::GetInt("Music", 1) != 0; }
void Settings::SetMusic(bool isOn) { Store("Music", isOn); }
