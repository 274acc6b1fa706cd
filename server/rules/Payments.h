// What players pay for with real money.
#pragma once

namespace Payments {

/// Gives what was paid through a channel, also to those who aren't here.
void Tick();

}  // namespace Payments
