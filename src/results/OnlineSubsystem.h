// What every reply and push does: first to the model, then tips and events.
#pragma once

#include "protocol/login.h"

namespace OnlineSubsystem {

/// Takes the replies from now on.
void Init();

void resultCmdGameServerList(const LCGameServerListResultData& result);

}  // namespace OnlineSubsystem
