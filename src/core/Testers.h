// What testers may change from the console, and how they speak to the game server.
#pragma once

namespace Testers {

/// Every level can be chosen; whether it may be entered is up to the server.
inline bool bUnlockedAllLevel = false;

/// A chat line that begins so is an order to the server.
inline constexpr char orderPrefix[] = "!zcmd ";
/// This line is in the server's answer to "help", beside one for each order: its name, a tab, and what it does.
inline constexpr char helpMark[] = "控制台命令不区分大小写";

}  // namespace Testers
