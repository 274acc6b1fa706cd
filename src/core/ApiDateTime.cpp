#include "core/ApiDateTime.h"

namespace ApiDateTime {
namespace {

std::tm LocalTime() {
    const std::time_t now = std::time_t(SecondsFromBeginUTC());
    std::tm local{};
    localtime_r(&now, &local);
    return local;
}

}  // namespace

std::uint64_t SecondsFromBegin(const std::tm& time) {
    std::tm copy = time;
    return std::uint64_t(timegm(&copy));
}
std::uint64_t SecondsFromBegin() { return SecondsFromBegin(LocalTime()); }
std::uint64_t SecondsFromBeginUTC() { return std::uint64_t(std::time(nullptr) + serverIsAhead); }

std::tm TimeFromSeconds(std::int64_t seconds) {
    const std::time_t time = seconds < 0 ? 0 : seconds;
    std::tm result{};
    gmtime_r(&time, &result);
    return result;
}

bool IsSameDay(std::uint64_t seconds) { return IsSameDay(seconds, SecondsFromBegin()); }

}  // namespace ApiDateTime
