// When the activities that begin at fixed times are open: six times an hour, all day long, one soon after the other. So
// nobody waits long for any of them.
#pragma once

#include "Player.h"
#include "data/Activities.h"

namespace Timetable {

struct Moment {
    EActivitySection section;  // Preparing for two minutes, then Running for seven, and Wait for one
    int left;                  // seconds until the next section
    std::int64_t round;        // all three sections of a round have the same number
};
Moment Now(EActivity activity);
inline bool IsRunning(EActivity activity) { return Now(activity).section == EActivitySection::Running; }

/// Tells him what is running.
void Enter(Player& player);
/// Tells everybody what has begun or is over.
void Tick();

}  // namespace Timetable
