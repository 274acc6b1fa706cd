// The activities that begin at fixed times, by the clock of data/Activities.h.
#pragma once

#include "Player.h"
#include "data/Activities.h"

namespace Timetable {

ActivityMoment Now(EActivity activity);
inline bool IsRunning(EActivity activity) { return Now(activity).section == EActivitySection::Running; }

/// Tells him what is running.
void Enter(Player& player);
/// Tells everybody what has begun or is over.
void Tick();

}  // namespace Timetable
