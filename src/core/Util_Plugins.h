// The cover that keeps the player waiting. Whoever ends the wait only asks for its end; the cover sees to the rest.
#pragma once

namespace UI_CommonCover {

inline bool bDestroying = true;        // its end was asked for
inline bool bDontAutoDestroy = false;  // it stays until then, however long that takes

}  // namespace UI_CommonCover

namespace Util_Plugins {

inline void Util_WaitEnd() { UI_CommonCover::bDestroying = true; }

}  // namespace Util_Plugins
