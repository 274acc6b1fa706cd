// Names and ids that code refers to.
#pragma once

namespace GameConstants {

inline constexpr char Facebook[] = "facebook";  // the kind of account that can be bound to this one

// Rows of the tutorial that open a function.
inline constexpr int NewGuideShengqi = 31;
inline constexpr int NewGuideZhanxing = 38;
inline constexpr int NewGuideVipLevel = 22;
inline constexpr int NewGuideDaily = 34;
inline constexpr int NewGuideDuihuanSW = 26;

}  // namespace GameConstants
