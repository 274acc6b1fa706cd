// The melee of the robbers: everybody against everybody, for as long as the timetable has it open. Whoever defeats the
// robber is the robber, and every half minute that he stays it brings him gold.
#include "protocol/melee.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "protocol/duels.h"
#include "rules/ActivePoints.h"
#include "rules/Battles.h"
#include "rules/People.h"
#include "rules/Timetable.h"

using namespace ParamNameDefs;
using namespace std::chrono_literals;
using engine::Vector3;

namespace {

constexpr int honorPerWin = 20, prestigePerWin = 10;

/// What stays with him when he goes and comes back.
struct Score {
    std::string name;
    int profession = 0, kills = 0, streak = 0, longestStreak = 0, losses = 0, gold = 0;
    int life = 0;  // that he went with; whoever has fallen comes back with all of it
    Referee referee{};
};
std::map<std::int64_t, Score> scores;
std::int64_t round = -1;

std::vector<GCRobberRewardInform::RankCell> Ranks() {
    std::vector<GCRobberRewardInform::RankCell> ranks;
    for (const auto& [id, score] : scores) {
        ranks.push_back({.nickName = score.name,
                         .contentID = score.profession,
                         .killNum = score.kills,
                         .continuousKillNum = score.longestStreak,
                         .loseNum = score.losses});
    }
    std::ranges::stable_sort(ranks, std::greater(),
                             [](const auto& each) { return std::pair(each.killNum, -each.loseNum); });
    for (std::size_t i = 0; i < ranks.size(); ++i) ranks[i].rank = int(i) + 1;
    return ranks;
}

class Melee : public Battle {
public:
    Melee() : Battle(meleeField) { current = this; }
    ~Melee() override {
        if (current == this) current = nullptr;
    }

    static inline Melee* current = nullptr;  // that players can still join

    /// The player is in it with his answer. The first one finds some of the server's own.
    void Join(Player& player) {
        if (fighters.empty()) AddStrangers(player.avatar);
        Fighter& newcomer = Enter(player, NextPlace());
        const Score& score = Count(newcomer);
        if (score.life > 0) newcomer.life = std::min(score.life, newcomer.life);
        newcomer.referee = score.referee;
        for (const Fighter& each : fighters) {
            if (&each == &newcomer) continue;
            player.Push(Introduction(each));
            if (each.player) each.player->Push(Introduction(newcomer));
        }
        if (robber == 0) robber = fighters.front().ID();
        player.Push(GCCurRobberNotify{robber});
    }

protected:
    void Fell(Fighter& loser, Fighter* winner) override {
        Score& lost = scores[loser.ID()];
        ++lost.losses;
        lost.streak = 0;
        TellScore(loser);
        if (!loser.player) loser.nextAct = Clock::now() + 5s;
        if (!winner) return;
        Score& won = scores[winner->ID()];
        ++won.kills;
        won.longestStreak = std::max(won.longestStreak, ++won.streak);
        if (winner->player) {
            winner->player->avatar.AddParamValue(PVPHonorValue, honorPerWin, true);
            winner->player->avatar.AddParamValue(Prestige, prestigePerWin, true);
        }
        TellScore(*winner);
        if (loser.ID() == robber) MakeRobber(winner->ID());
    }

    void Left(Fighter& who) override {
        Score& score = scores[who.ID()];
        score.life = who.life;
        score.referee = who.referee;
        score.referee.Leave();
        if (who.ID() != robber || isOver) return;
        const auto next = std::ranges::find_if(fighters, [](const Fighter& each) { return each.life > 0; });
        if (next != fighters.end()) MakeRobber(next->ID());
    }

    void EveryTick() override {
        if (isOver) return;
        if (Timetable::Now(EActivity::RobPvp).round != round || !Timetable::IsRunning(EActivity::RobPvp)) return End();
        PayRobber();
        const auto fallen = std::ranges::find_if(fighters, [](const Fighter& each) {
            return !each.player && each.life <= 0 && Clock::now() >= each.nextAct;
        });
        if (fallen != fighters.end()) BringBack(fallen->avatar);
    }

private:
    static GCRealPlayerKillNotify Introduction(const Fighter& fighter) {
        GCCheckAvatarParamNotify record = People::ToRecord(*fighter.avatar);
        record.curhp = fighter.life;  // without any he lies there, until he comes in again
        return {.cityID = 1,
                .mapID = meleeField.mapID,
                .paramNotify = record,
                .eType = GCRealPlayerKillNotify::EType::PvpRob};
    }

    static const Score& Count(const Fighter& fighter) {
        Score& score = scores[fighter.ID()];
        score.name = fighter.avatar->AvatarName();
        score.profession = fighter.avatar->GetContentID();
        return score;
    }

    /// One after the other around the middle.
    Vector3 NextPlace() {
        constexpr float radius = 7, apart = 77;
        return engine::Quaternion::Euler({0, apart * float(entries++), 0}) * Vector3{0, 0, radius};
    }

    void AddStrangers(const Avatar& player) {
        constexpr std::size_t count = 4;
        for (const People::Person& each : People::Nearest(player, count)) Count(Enter(*each, NextPlace()));
    }

    /// As a player would: out of it, and in again.
    void BringBack(std::shared_ptr<const Avatar> stranger) {
        Remove(stranger->AvatarID);
        const Fighter& back = Enter(*stranger, NextPlace());
        TellAll(Introduction(back));
    }

    void TellScore(const Fighter& fighter) {
        const Score& score = scores[fighter.ID()];
        if (fighter.player) {
            fighter.player->Push(GCRobberWinLose{score.kills, score.losses, score.kills * honorPerWin});
        }
    }

    void MakeRobber(std::int64_t avatarID) {
        robber = avatarID;
        robberSince = Clock::now();
        TellAll(GCCurRobberNotify{robber});
    }

    void PayRobber() {
        constexpr std::chrono::seconds period{InitValueDefs::cRobberRewardGiveTime};
        if (Clock::now() < robberSince + period) return;
        robberSince += period;
        const Fighter* const fighter = Find(robber);
        if (!fighter || !fighter->player || fighter->life <= 0) return;
        const int gold =
            fighter->avatar->GetLevel() * InitValueDefs::cRobberGoldBase * InitValueDefs::cRobberRewardGiveTime;
        scores[robber].gold += gold;
        fighter->player->avatar.AddParamValue(Gold, gold, true);
        Player::TellChanges();
    }

    /// What they have won is theirs already.
    void End() {
        isOver = true;
        current = nullptr;
        for (Fighter& each : fighters) {
            if (!each.player) continue;
            const Score& score = scores[each.ID()];
            TellEnd(each, GCRobberRewardInform{{{InitValueDefs::id_gold, score.gold},
                                                {InitValueDefs::id_honor, score.kills * honorPerWin},
                                                {InitValueDefs::id_prestige, score.kills * prestigePerWin}},
                                               Ranks()});
        }
    }

    std::int64_t robber = 0;
    Clock::time_point robberSince = Clock::now();
    int entries = 0;
};

GCMultiPKResult MultiPK(Player& player, const CGMultiPKRequest& request) {
    using enum GCMultiPKResult::EResult;
    const AActivityData* const activity = AActivityDataLoader::Instance().Find(EActivity::RobPvp);
    if (request.type != int(EActivity::RobPvp) || !activity || !Timetable::IsRunning(EActivity::RobPvp) ||
        Battle::Of(player.avatar.AvatarID)) {
        return {ActivityNotStart};
    }
    if (player.avatar.GetLevel() < activity->m_iLevel) return {LowLevel};
    const std::int64_t now = Timetable::Now(EActivity::RobPvp).round;
    if (std::exchange(round, now) != now) scores.clear();
    Melee& melee = Melee::current ? *Melee::current : Battle::Start<Melee>();
    melee.Join(player);
    ActivePoints::Done(player, EActivePointBehavior::Rob);
    const Score& score = scores[player.avatar.AvatarID];
    return {Success, score.kills, score.losses, score.kills * honorPerWin};
}

const Rules meleeRules{MultiPK};

}  // namespace
