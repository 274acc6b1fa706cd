// The scenes that the code knows by name, and how the game goes from one to another.
#pragma once

#include <string>

namespace LevelCtrl {

inline constexpr char sceneInit[] = "LvInit";         // settings from the content server, and the version gate
inline constexpr char login_scene[] = "LV_Login_01";  // sign-in
inline constexpr char main_city[] = "LV_City_03";
inline constexpr char newguide_scene[] = "LV_Tutorial";
inline constexpr char pvp_level[] = "LV_PVP_02";  // against a recorded opponent
inline constexpr char pvp_realtime[] = "LV_PVP_03";
inline constexpr char pvp_tower[] = "LV_PVP_05";
inline constexpr char temp_scene[] = "Temp";  // empty, between two others

/// For the next time in the login scene: the player stays signed in and only wants another avatar.
inline bool bDirectGoToAvatarList = false;

}  // namespace LevelCtrl

namespace Level_Change {

/// Shows the loading screen, and loads the scene after this frame.
void LevelGo(const std::string& scene);

}  // namespace Level_Change
