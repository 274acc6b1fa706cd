#include "rules/Timetable.h"

#include "Client.h"
#include "Clock.h"
#include "protocol/activities.h"

using Inform = GCActivityInform::EGCActivityInform;

namespace {

/// The contest for the throne has a calendar of its own, which its screen shows.
constexpr EActivity told[] = {EActivity::GuessWhat, EActivity::WorldBoss, EActivity::MultiPvp, EActivity::RobPvp,
                              EActivity::PVP1V1};

/// Who may take part.
void Tell(Player& player, EActivity activity, Inform what) {
    const AActivityData* const data = AActivityDataLoader::Instance().Find(activity);
    if (data && player.avatar.GetLevel() >= data->m_iLevel) player.Push(GCActivityInform{int(activity), int(what)});
}

}  // namespace

ActivityMoment Timetable::Now(EActivity activity) { return MomentOf(activity, ::Now()); }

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
