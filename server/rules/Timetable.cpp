#include "rules/Timetable.h"

#include "Client.h"
#include "Clock.h"

using Inform = GCActivityInform::EGCActivityInform;

namespace {

constexpr int minute = 60, shift = 2 * minute, whole = 10 * minute;
constexpr std::pair<EActivitySection, int> sections[] = {{EActivitySection::Preparing, 2 * minute},
                                                         {EActivitySection::Running, 7 * minute},
                                                         {EActivitySection::Wait, minute}};

/// The contest for the throne has a calendar of its own, which its screen shows.
constexpr EActivity told[] = {EActivity::GuessWhat, EActivity::WorldBoss, EActivity::MultiPvp, EActivity::RobPvp,
                              EActivity::PVP1V1};

/// Who may take part.
void Tell(Player& player, EActivity activity, Inform what) {
    const AActivityData* const data = AActivityDataLoader::Instance().Find(activity);
    if (data && player.avatar.GetLevel() >= data->m_iLevel) player.Push(GCActivityInform{int(activity), int(what)});
}

}  // namespace

Timetable::Moment Timetable::Now(EActivity activity) {
    const auto now = ::Now() - shift * (int(activity) - 1);
    Moment moment{EActivitySection::Wait, 0, now / whole};
    int passed = int(now % whole);
    for (const auto& [section, length] : sections) {
        moment.section = section;
        moment.left = length - passed;
        if (moment.left > 0) break;
        passed -= length;
    }
    return moment;
}

void Timetable::Enter(Player& player) {
    for (const EActivity activity : told) {
        if (IsRunning(activity)) Tell(player, activity, Inform::Start);
    }
}

void Timetable::Tick() {
    static std::map<EActivity, bool> before;
    for (const EActivity activity : told) {
        const bool isRunning = IsRunning(activity);
        const auto [was, isNew] = before.try_emplace(activity, isRunning);
        if (isNew || std::exchange(was->second, isRunning) == isRunning) continue;
        for (const auto& [id, player] : Player::All()) Tell(*player, activity, isRunning ? Inform::Start : Inform::End);
    }
}
