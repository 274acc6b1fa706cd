// The activities that begin at fixed times, by the clock of data/Activities.h.
#pragma once

#include "Player.h"
#include "data/Activities.h"

namespace Timetable {

ActivityMoment Now(EActivity activity);
inline bool IsRunning(EActivity activity) { return Now(activity).section == EActivitySection::Running; }

/// He has heard of nothing yet.
void Enter(const Player& player);
/// Tells everybody who is strong enough what begins and ends.
void Tick();

}  // namespace Timetable
