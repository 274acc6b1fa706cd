// The accounts of the platforms on which the game is distributed. Which of them signs the player in is the setting
// "sdk". On the desktop there is none: what is asked of them here does nothing, or fails at once.
#pragma once

#include <cstdint>
#include <string>

#include "engine/Component.h"

/// A player as a channel knows him.
struct ChannelUser {
    std::string uid, userName, token;
};

namespace DataManager {

/// Who is signed in at the channels; without an id, nobody.
inline ChannelUser QkUserInfo, PDUserInfo, KorvuUserInfo;
/// The social account that this one is bound to; 0 without one.
inline std::int64_t FbId = 0;

}  // namespace DataManager

/// Many channels behind one interface.
namespace ChannelSdkHelper {

void Init();
void Login();  // answered by "QKLoginSuccess"
void Logout();
bool IsQkLogin();
int GetQkChannelType();
bool HasExitDialog();
void Exit();

/// What the channel is told of the player's avatar, and when.
enum class RoleStep { Created = 1, Entered = 2, Changed = 3 };
void UploadRoleInfo(RoleStep step);

}  // namespace ChannelSdkHelper

namespace PondraHelper {

void Init(bool hasTables);
void PDLogin();  // answered by "PDLoginSuccess"
bool IsPDLogin();
void PDShowUserCenter();

}  // namespace PondraHelper

namespace KorvuSdkHelper {

void Init(bool hasTables);

}  // namespace KorvuSdkHelper

/// The social account.
namespace FacebookHelper {

/// Gets whether it went well and then {"user_id": …}. Only the newest one that waits is called.
using Callback = engine::Binding<bool, const std::string&>;

void Init();
bool IsLoggedIn();
void LogOut();
void Login(const Callback& callback);
void Bind(const Callback& callback);
void Switch(const Callback& callback);

}  // namespace FacebookHelper
