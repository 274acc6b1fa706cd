// The social account. There is no way to it from the desktop, so every sign-in fails at once.
#include "core/Sdk.h"

void FacebookHelper::Init() {}
bool FacebookHelper::IsLoggedIn() { return false; }
void FacebookHelper::LogOut() {}
void FacebookHelper::Login(const Callback& callback) { callback.Call("social account", false, {}); }
void FacebookHelper::Bind(const Callback& callback) { callback.Call("social account", false, {}); }
void FacebookHelper::Switch(const Callback& callback) { callback.Call("social account", false, {}); }
