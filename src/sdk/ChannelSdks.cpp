// The accounts of distribution channels. None of them exists on the desktop.
#include "core/Sdk.h"

void ChannelSdkHelper::Init() {}
void ChannelSdkHelper::Login() {}
void ChannelSdkHelper::Logout() {}
// The uid alone decides: whoever has one in DataManager counts as signed in, even though Login and
// Logout above change nothing.
bool ChannelSdkHelper::IsQkLogin() { return !DataManager::QkUserInfo.uid.empty(); }
int ChannelSdkHelper::GetQkChannelType() { return 0; }
bool ChannelSdkHelper::HasExitDialog() { return false; }
void ChannelSdkHelper::Exit() {}
void ChannelSdkHelper::UploadRoleInfo(RoleStep) {}

void PondraHelper::Init(bool) {}
void PondraHelper::PDLogin() {}
// It goes by the uid as IsQkLogin does, but by its own record.
bool PondraHelper::IsPDLogin() { return !DataManager::PDUserInfo.uid.empty(); }
void PondraHelper::PDShowUserCenter() {}

void KorvuSdkHelper::Init(bool) {}
