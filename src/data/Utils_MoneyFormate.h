// Amounts and durations as screens show them, in the language of the game.
#pragma once

#include <cstdint>
#include <string>

namespace Utils_MoneyFormate {

/// "15K"
std::string GetFormatedIntValue(std::int64_t value);
/// "1 h 5 min"; below a minute "just now", unless seconds are wanted.
std::string GetFormatedTimeValue(int seconds, bool withSeconds, bool isZero = false);
/// "1:05:07"
std::string GetFormatedTimeValueWith(int seconds, bool withSeconds, bool isZero, const std::string& separator);
/// "00:05:07", and "1.02:03:04" from a day on.
std::string Duration(int seconds);

}  // namespace Utils_MoneyFormate
