/*
 * Works out from the clock alone where the repeating rounds of the activities stand, and builds
 * sessions and check-in lists from table data. MomentOf and OpeningOf share the offset of
 * SinceFirstRound and keep no state between calls. The lengths in sectionsOfRound must add up to
 * wholeRound, or the two no longer agree.
 */
#include "data/Activities.h"

#include <stdexcept>

#include "core/typeParser.h"

namespace {

std::chrono::sys_seconds TimeOf(const std::vector<std::string>& parts) {
    const auto part = [&](std::size_t index) { return typeParser::intParse(parts.at(index), -1); };
    // An empty or zero month or day becomes 1, while an empty hour or minute stays -1 and is
    // refused below.
    const int month = std::max(1, part(0)), day = std::max(1, part(1)), hour = part(2), minute = part(3);
    const std::chrono::year_month_day date{std::chrono::year(1970), std::chrono::month(unsigned(month)),
                                           std::chrono::day(unsigned(day))};
    // The ints are checked besides date.ok(), since the chrono types needn't keep values above
    // 255. 29 February is refused, as 1970 is no leap year.
    if (month > 12 || day > 31 || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59) {
        throw std::invalid_argument("there is no such time");
    }
    return std::chrono::sys_days(date) + std::chrono::hours(hour) + std::chrono::minutes(minute);
}

constexpr int aMinute = 60, beforeRunning = 2 * aMinute, wholeRound = 10 * aMinute;
constexpr std::pair<EActivitySection, int> sectionsOfRound[] = {{EActivitySection::Preparing, beforeRunning},
                                                                {EActivitySection::Running, 7 * aMinute},
                                                                {EActivitySection::Wait, aMinute}};

/// Each activity begins two minutes after the one before.
std::int64_t SinceFirstRound(EActivity activity, std::int64_t now) { return now - 2 * aMinute * (int(activity) - 1); }

}  // namespace

ActivityMoment MomentOf(EActivity activity, std::int64_t now) {
    const std::int64_t since = SinceFirstRound(activity, now);
    ActivityMoment moment{EActivitySection::Wait, 0, since / wholeRound};
    // For WorldBoss at 1000, since is 880, so round is 1 and passed 280. Preparing leaves -160,
    // passed becomes 160, and Running has 260 left.
    int passed = int(since % wholeRound);
    for (const auto& [section, length] : sectionsOfRound) {
        moment.section = section;
        moment.left = length - passed;
        if (moment.left > 0) break;
        passed -= length;
    }
    return moment;
}

std::int64_t OpeningOf(EActivity activity, std::int64_t now) {
    // WorldBoss at 1000 gives 1000 - 280 + 120 = 840, when Running began. At 1290 it is in Wait,
    // so the next opening counts: 1440.
    const std::int64_t opening = now - SinceFirstRound(activity, now) % wholeRound + beforeRunning;
    return MomentOf(activity, now).section == EActivitySection::Wait ? opening + wholeRound : opening;
}

void AActivityData::OnReceiveATimeSession(const std::vector<std::string>& sArrayStart,
                                          const std::vector<std::string>& sArrayEnd, int iLastMinutes, int intArg) {
    if (sArrayStart.size() < 4) throw std::invalid_argument("a start needs four parts");
    const auto start = TimeOf(sArrayStart);
    // Both times are ready before the session is added, so a throw leaves the list unchanged.
    const auto end = sArrayEnd.size() > 3 ? TimeOf(sArrayEnd) : start + std::chrono::minutes(iLastMinutes);
    m_lTimeSession.push_back({start, end, intArg});
}

std::vector<const ADailyCheckData*> ADailyCheckDataLoader::FindCheckData(int iDay, int iVip) const {
    std::vector<const ADailyCheckData*> found;
    const auto* const day = Find(iDay);
    for (int level = iVip; day && level >= 0; --level) {
        const ADailyCheckData* const check = FindIn(*day, level);
        if (!check) break;
        found.push_back(check);
    }
    return found;
}
