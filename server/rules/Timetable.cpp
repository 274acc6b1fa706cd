#include "rules/Timetable.h"

#include "Client.h"
#include "Clock.h"
#include "protocol/activities.h"
#include "rules/Battles.h"
#include "rules/WorldBoss.h"

using Inform = GCActivityInform::EGCActivityInform;

namespace {

/// Neither matches for honour, which can be had at any time, nor the contest for the throne, whose screen shows a
/// calendar of its own.
constexpr EActivity announced[] = {EActivity::GuessWhat, EActivity::WorldBoss, EActivity::MultiPvp, EActivity::RobPvp};

/// What a player has been told of one of them since he came.
struct Told {
    Inform last = Inform::End;
    std::map<Inform, int> times;
};
std::map<std::int64_t, std::map<EActivity, Told>> toldTo;  // by avatar

Inform StateOf(const AActivityData& activity, EActivitySection section, int minutesLeft) {
    using enum GCActivityInform::EGCActivityInform;
    const bool isBeaten = activity.m_eType == EActivity::WorldBoss && WorldBoss::IsBeaten();
    if (section == EActivitySection::Running && !isBeaten) {
        return minutesLeft <= activity.m_iEndPrepareMinute ? EndPrepare : Start;
    }
    return section == EActivitySection::Preparing && minutesLeft <= activity.m_iPrepareMinute ? Prepare : End;
}

/// What is new to him. In a fight he hears only what ends soon, and the rest when he is back.
void Tell(Player& player, const AActivityData& activity) {
    using enum GCActivityInform::EGCActivityInform;
    const ActivityMoment now = Timetable::Now(activity.m_eType);
    const int minutesLeft = (now.left + 59) / 60;
    Told& told = toldTo[player.avatar.AvatarID][activity.m_eType];
    Inform state = StateOf(activity, now.section, minutesLeft);
    if (state == told.last) return;
    const auto isOld = [&](Inform notice, int most) { return state == notice && told.times[notice] >= most; };
    if (isOld(Prepare, activity.m_iPrepareAnnounceTime)) state = End;
    if (isOld(EndPrepare, activity.m_iEndPrepareAnnounceTime)) state = Start;
    if (state == EndPrepare && told.last != Start) state = Start;  // first that it goes on
    if (state == told.last || (state != EndPrepare && Battle::IsBusy(player))) return;
    told.last = state;
    ++told.times[state];
    player.Push(GCActivityInform{int(activity.m_eType), int(state), minutesLeft});
}

}  // namespace

ActivityMoment Timetable::Now(EActivity activity) { return MomentOf(activity, ::Now()); }

void Timetable::Enter(const Player& player) { toldTo.erase(player.avatar.AvatarID); }

void Timetable::Tick() {
    for (const EActivity type : announced) {
        const AActivityData* const activity = AActivityDataLoader::Instance().Find(type);
        if (!activity) continue;
        for (const auto& [id, player] : Player::All()) {
            if (player->avatar.GetLevel() >= activity->m_iLevel) Tell(*player, *activity);
        }
    }
}
