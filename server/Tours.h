// What tours make the server do, by files beside the accounts; Trouble.h tells of those that make it fail.
//
//     clock.txt          how many seconds the clock on its wall is ahead of the whole world's
//     give-AVATAR.txt    what that avatar gets, so that the tour needn't play for it; it goes when all is given:
//
//         level 20, item 100005 30, mission 1003, Gold 50000
//
//     That mission and all before it are finished then. Everything else is set by the name of its parameter. Also:
//
//         item 100005 -30     takes them away again
//         worn 410011 5       he has it on, whatever his level, and strengthened to that one
//         beaten 10076        that level and all before it, with three stars
//         letter 100005 2     somebody sends him so many of them
//         gamemaster          the server obeys his orders
//         news                others write to him and invite him, and activities begin
#pragma once

namespace Tours {

void Obey();
/// What waited while answers were late is answered as soon as they aren't any more.
void EndDelays();

}  // namespace Tours
