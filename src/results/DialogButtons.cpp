/*
 * Gives the buttons of dialogs their actions: the methods each pass a click on to a single call
 * and keep no state.
 */
#include "results/DialogButtons.h"

#include "core/GameConfig.h"
#include "engine/Application.h"
#include "net/AClientApis.h"
#include "results/Tips.h"

void DialogButtons::ReturnToLogin() { OnlineSubsystem::returnToLogin(); }
void DialogButtons::EnterGameServer() { AClientApis::EnterGameServerRequest(); }
void DialogButtons::LeaveGameServer() { AClientApis::GameServerDisconnect(); }
void DialogButtons::OnDownLink() { engine::OpenUrl(GameConfig::GetRemote("downlink")); }
