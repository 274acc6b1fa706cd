#include "rules/Towers.h"

#include "Allowance.h"
#include "Rules.h"
#include "Trouble.h"
#include "core/InitValueDefs.h"
#include "core/LibUtils.h"
#include "data/Monsters.h"
#include "protocol/levels.h"
#include "protocol/towers.h"
#include "rules/Battles.h"
#include "rules/Friends.h"
#include "rules/People.h"

using namespace ParamNameDefs;
using namespace std::chrono_literals;
using engine::Vector3;
using Clock = Battle::Clock;

namespace {

constexpr int towerKind = 20013, firstTower = 2'000'000'000;
constexpr std::size_t campSize = 3;

/// The first camp stands at the left, and the second one as in a mirror.
constexpr Vector3 towerPlaces[] = {{-7, 0, 5}, {-13, 0, -5}, {-20, 0, 6}};
constexpr Vector3 home{-25, 0, 0};
Vector3 OnSide(int camp, Vector3 place) { return camp == 1 ? place : Vector3{-place.x, place.y, -place.z}; }

struct Tower {
    int id, camp, priority;
    Vector3 place;
    Trail trail;  // it has always been there
    std::shared_ptr<AMonster> creature;
    int life = creature->GetIntParamValue(Hp);
    Clock::time_point nextShot{};
};

class TowerFight : public Battle {
public:
    explicit TowerFight(int level) : Battle(towerField, 9) {
        const AMonsterDataClient* const kind = TemplateMonster::Instance().GetMonsterByID(towerKind);
        for (const int camp : {1, 2}) {
            for (const Vector3 place : towerPlaces) {
                const int id = firstTower + int(towers.size());
                towers.push_back({.id = id,
                                  .camp = camp,
                                  .priority = int(towers.size() % std::size(towerPlaces)) + 1,
                                  .place = OnSide(camp, place),
                                  .trail = Trail(OnSide(camp, place)),
                                  .creature = AMonster::Born(DataSet::Keep(kind), level, id)});
            }
        }
        towerLevel = level;
        detour = 6;  // all this is for him
    }

    template <class Who>
    void Join(Who& who, int camp) {
        const Fighter& fighter = Enter(who, HomeOf(camp, fighters.end()), camp);
        scores[camp].push_back({.avatarID = fighter.ID()});
    }

    /// When everybody is there.
    void Begin() {
        GCMultiPkStartInform start;
        for (const Tower& tower : towers) {
            const int angle = tower.camp == 1 ? 90 : -90;  // they look at each other
            start.monsters.push_back({tower.id, towerKind, towerLevel, tower.camp,
                                      fmt::format("{},0,{},0", LibUtils::ToString(tower.place), angle),
                                      tower.priority});
        }
        TellAll(start);
        TellScores();
    }

    /// A player's blow, as his client tells it: comes back as it has hit, or without damage.
    CGCombatWithMonsterRequest Hit(Fighter& fighter, CGCombatWithMonsterRequest blow) {
        constexpr std::size_t fireball = 2;  // by its number
        constexpr float sight = 20;          // magic flies farther, but nobody pulls a tower down from his home
        const auto tower = std::ranges::find(towers, blow.targetID, &Tower::id);
        blow.attackerID = fighter.ID();
        blow.hurt = 0;
        blow.intArgs.resize(std::min(blow.intArgs.size(), fireball));
        blow.floatArgs.clear();
        if (tower == towers.end()) return blow;
        blow.curHp = tower->life;
        if (fighter.life <= 0 || &*tower != NextOf(3 - fighter.camp) || isOver) return blow;
        const int skillID = blow.skillID == 0 ? NormalAttackOf(*fighter.avatar) : blow.skillID;
        if (fighter.player && fighter.trail.DistanceFrom(tower->place, 0) > sight) return blow;
        if (fighter.player && !(LetsHit(fighter, skillID, tower->id, tower->trail) && Told(fighter))) return blow;
        bool isCritical = false;
        const int damage = fighter.avatar->HitTarget(tower->creature.get(), isCritical, blow.skillID, blow.intArgs);
        blow.hurt = std::clamp(damage, 1, tower->life);
        blow.bCrit = isCritical;
        blow.curHp = tower->life -= blow.hurt;
        TellAll(blow, fighter.player ? fighter.ID() : 0);
        Reward(fighter, tower->life > 0 ? 1 : 50);
        if (tower->life <= 0 && !NextOf(tower->camp)) End(fighter.camp);
        return blow;
    }

    bool Pick(Fighter& fighter, std::int64_t dropID) {
        constexpr float reach = 4;
        const auto drop = drops.find(dropID);
        if (drop == drops.end() || fighter.life <= 0 || Distance(drop->second, fighter.place) > reach) return false;
        drops.erase(drop);
        const int whole = fighter.avatar->GetHp();
        fighter.life = std::min(fighter.life + whole / 3, whole);
        TellAll(GCAvatarPickDropInform{dropID, fighter.ID(), fighter.life, fighter.avatar->GetCurMp()});
        return true;
    }

protected:
    /// He comes back after a while. What he has lost gives life to whoever picks it up.
    void Fell(Fighter& loser, Fighter* winner) override {
        constexpr int delay = InitValueDefs::cAvatarDeathReviveDelaySec;
        ++ScoreOf(loser).loseNum;
        if (winner) {
            ++ScoreOf(*winner).killNum;
            Reward(*winner, 10);
        }
        isScoreNew = true;
        revivals[loser.ID()] = Clock::now() + std::chrono::seconds(delay);
        if (loser.player) loser.player->Push(GCAvatarDeathInform{delay});
        const std::int64_t dropID = ++lastDrop;
        drops[dropID] = loser.place;
        TellAll(GCDropResultInform{.iDropResultID = dropID,
                                   .drops = {{InitValueDefs::id_curhp, 1}},
                                   .dropX = loser.place.x,
                                   .dropY = loser.place.y,
                                   .dropZ = loser.place.z});
    }

    /// Whoever leaves before the end has lost.
    void Left(Fighter& who) override {
        if (isOver) return;
        if (who.player) {
            Count(who.player->avatar, false);
            who.player->avatar.AddParamValue(PvpTowerEscapeCount, 1, true);
        }
        if (std::ranges::count(fighters, who.camp, &Fighter::camp) == 0) End(3 - who.camp);
    }

    void EveryTick() override {
        if (isOver) return;
        for (Tower& tower : towers) {
            if (tower.life > 0 && Clock::now() >= tower.nextShot) Shoot(tower);
        }
        for (Fighter& each : fighters) {
            const auto revival = revivals.find(each.ID());
            if (revival == revivals.end() || Clock::now() < revival->second) continue;
            revivals.erase(revival);
            Revive(each);
        }
        if (std::exchange(isScoreNew, false)) TellScores();
        if (Clock::now() >= latestEnd) End(CampScore(1) >= CampScore(2) ? 1 : 2);
    }

    Goal GoalOf(const Fighter& opponent) override {
        const Tower* const tower = NextOf(3 - opponent.camp);
        return tower ? Goal{tower->place, tower->id} : Goal{opponent.place};
    }
    void Struck(Fighter& opponent, std::int64_t targetID) override {
        Hit(opponent, {.targetID = targetID, .skillID = 0});
    }

private:
    /// Beside his mates who came before him.
    Vector3 HomeOf(int camp, std::list<Fighter>::const_iterator who) const {
        constexpr float apart = 3;
        const auto mates = std::count_if(fighters.begin(), who, [&](const Fighter& each) { return each.camp == camp; });
        return OnSide(camp, home) + Vector3{0, 0, apart * float(mates - 1)};
    }

    /// Clients tell of no more than two blows on towers a second.
    bool Told(const Fighter& fighter) {
        constexpr std::chrono::milliseconds pause{450};
        return told[fighter.ID()].Use(3, pause);
    }

    /// The only one of the camp that can be hurt; nothing when all have fallen.
    const Tower* NextOf(int camp) const {
        const auto next =
            std::ranges::find_if(towers, [&](const Tower& each) { return each.camp == camp && each.life > 0; });
        return next == towers.end() ? nullptr : &*next;
    }

    void Shoot(Tower& tower) {
        constexpr float reach = 9;
        constexpr int share = 12;  // of a whole life
        for (Fighter& each : fighters) {
            const bool isSafe = each.life <= 0 || Clock::now() < each.safeUntil;
            if (each.camp == tower.camp || isSafe || Distance(each.place, tower.place) > reach) continue;
            tower.nextShot = Clock::now() + 2s;
            return Hurt(each, nullptr, each.avatar->GetHp() / share,
                        CGCombatWithMonsterRequest{.attackerID = tower.id, .targetID = each.ID()});
        }
    }

    void Revive(Fighter& fighter) {
        fighter.life = fighter.avatar->GetHp();
        fighter.StandAt(HomeOf(fighter.camp, std::ranges::find(fighters, fighter.ID(), &Fighter::ID)));
        fighter.safeUntil = Clock::now() + 3s;
        TellAll(GCPvpTowerAvatarRevive{fighter.ID(), fighter.life, fighter.place.x, fighter.place.y, fighter.place.z});
    }

    // What they have done.

    PvpTowerData& ScoreOf(const Fighter& fighter) {
        return *std::ranges::find(scores[fighter.camp], fighter.ID(), &PvpTowerData::avatarID);
    }
    void Reward(const Fighter& fighter, int points) {
        ScoreOf(fighter).score += points;
        isScoreNew = true;
    }
    int CampScore(int camp) {
        int all = 0;
        for (const PvpTowerData& each : scores[camp]) all += each.score;
        return all;
    }
    GCPvpTowerResultInform Scores() {
        return {.datas1 = scores[1], .datas2 = scores[2], .campScore1 = CampScore(1), .campScore2 = CampScore(2)};
    }
    void TellScores() { TellAll(Scores()); }

    /// False when the day has brought enough already.
    static bool Count(Avatar& avatar, bool isWon) {
        avatar.AddParamValue(PvpTowerBattleCount, 1, true);
        avatar.AddParamValue(PvpTowerWinCount, isWon, true);
        avatar.SetParamValue(PvpTowerContinuesWinCount, isWon ? avatar.GetPvpTowerContinuesWinCount() + 1 : 0);
        avatar.AddParamValue(TowerPvpDailyCount, 1, true);
        return avatar.GetTowerPvpDailyCount() <= InitValueDefs::cPvpTowerDailyCountDoubleReward;
    }

    void End(int winner) {
        isOver = true;
        for (Fighter& each : fighters) {
            if (!each.player) continue;
            Avatar& avatar = each.player->avatar;
            GCPvpTowerResultInform result = Scores();
            result.winCamp = winner;
            const bool isWon = each.camp == winner;
            if (Count(avatar, isWon)) {
                result.gold = avatar.GetLevel() * (isWon ? 200 : 100);
                result.prestige = isWon ? InitValueDefs::PVPWinRewardPrestige : InitValueDefs::PVPLoseRewardPrestige;
                result.honor = isWon ? InitValueDefs::PVPWinRewardHonor : InitValueDefs::PVPLoseRewardHonor;
            }
            avatar.AddParamValue(Gold, result.gold, true);
            avatar.AddParamValue(Prestige, result.prestige, true);
            avatar.AddParamValue(PVPHonorValue, result.honor, true);
            TellEnd(each, result);
        }
        Player::TellChanges();
    }

    std::vector<Tower> towers;  // of each camp in the order in which they fall
    int towerLevel;
    std::map<int, std::vector<PvpTowerData>> scores;     // by camp
    std::map<std::int64_t, Clock::time_point> revivals;  // by avatar
    std::map<std::int64_t, Allowance> told;
    std::map<std::int64_t, Vector3> drops;
    std::int64_t lastDrop = 0;
    const Clock::time_point latestEnd = Clock::now() + std::chrono::seconds(InitValueDefs::cPvpTowerMaxSecond);
    bool isScoreNew = false;
};

// ---- who fights

/// Two camps that have been told, and soon begin.
struct Camps {
    struct Member {
        std::shared_ptr<const Avatar> avatar;
        int camp;
        bool isPlayer;
    };
    std::vector<Member> members;
    Clock::time_point begin;
};
std::vector<std::int64_t> queue;  // players, in the order in which they came
Clock::time_point queueSince;     // of the first one
std::vector<Camps> soon;

void Forget(std::int64_t avatarID) {
    std::erase(queue, avatarID);
    for (Camps& camps : soon) {
        std::erase_if(camps.members, [&](const Camps::Member& each) { return each.avatar->AvatarID == avatarID; });
    }
}

/// One player after the other joins the smaller camp, with his friends; others who are as strong as the first one fill
/// both.
void MakeCamps() {
    constexpr std::size_t all = 2 * campSize;
    constexpr auto toLook = 2s;
    Camps camps{.begin = Clock::now() + toLook};
    const auto sizeOf = [&](int camp) {
        return std::size_t(std::ranges::count(camps.members, camp, &Camps::Member::camp));
    };
    const auto smaller = [&] { return sizeOf(1) <= sizeOf(2) ? 1 : 2; };
    const std::size_t players = std::min(queue.size(), all);
    std::vector<std::shared_ptr<const Avatar>> left;
    for (std::size_t i = 0; i < players; ++i) {
        left.push_back(std::make_shared<Avatar>(Player::Find(queue[i])->avatar.ToJson()));
    }
    queue.erase(queue.begin(), queue.begin() + std::ptrdiff_t(players));
    while (!left.empty()) {
        const std::shared_ptr<const Avatar> next = left.front();
        const int camp = smaller();
        for (auto each = left.begin(); each != left.end();) {
            const bool isFriend = Friends::AreFriends(*next, **each);
            const bool isJoining = *each == next || (isFriend && sizeOf(camp) < campSize);
            if (isJoining) camps.members.push_back({*each, camp, true});
            each = isJoining ? left.erase(each) : each + 1;
        }
    }
    const std::shared_ptr<const Avatar> first = camps.members.front().avatar;
    for (const People::Person& stranger : People::Nearest(*first, all - players)) {
        camps.members.push_back({stranger, smaller(), false});
    }

    GCMultiPkInform inform{.eOperation = GCMultiPkInform::EOperation::Add};
    for (const Camps::Member& each : camps.members) {
        (each.camp == 1 ? inform.avatarsCamp1 : inform.avatarsCamp2)
            .push_back(People::ToRecord(*Battle::ToFighter(*each.avatar)));
    }
    for (const Camps::Member& each : camps.members) {
        if (each.isPlayer) Player::Find(each.avatar->AvatarID)->Push(inform);
    }
    soon.push_back(std::move(camps));
}

void Begin(const Camps& camps) {
    constexpr int strongest = 40;  // that the tables know
    if (std::ranges::none_of(camps.members, &Camps::Member::isPlayer)) return;
    TowerFight& fight = Battle::Start<TowerFight>(std::min(camps.members.front().avatar->GetLevel(), strongest));
    for (const auto& [avatar, camp, isPlayer] : camps.members) {
        if (isPlayer) {
            fight.Join(*Player::Find(avatar->AvatarID), camp);
        } else {
            fight.Join(*avatar, camp);
        }
    }
    fight.Begin();
}

GCPvpTowerResult PvpTower(Player& player, const CGPvpTowerRequest&) {
    using enum GCPvpTowerResult::EResult;
    const AActivityData* const activity = AActivityDataLoader::Instance().Find(EActivity::MultiPvp);
    if (activity && player.avatar.GetLevel() < activity->m_iLevel) return {LowLevel};
    Forget(player.avatar.AvatarID);
    if (queue.empty()) queueSince = Clock::now();
    queue.push_back(player.avatar.AvatarID);
    return {Success};
}

TowerFight* FightOf(const Player& player) { return dynamic_cast<TowerFight*>(Battle::Of(player.avatar.AvatarID)); }

/// The fight may have begun while he closed the screen: then he will never see it.
GCQuitPvpTowerResult QuitPvpTower(Player& player, const CGQuitPvpTowerRequest&) {
    Forget(player.avatar.AvatarID);
    if (FightOf(player)) Battle::Quit(player);
    return {};
}

CGCombatWithMonsterRequest CombatWithMonster(Player& player, const CGCombatWithMonsterRequest& blow) {
    TowerFight* const fight = FightOf(player);
    return fight ? fight->Hit(*fight->Find(player.avatar.AvatarID), blow) : blow;
}

const Rules towersRules{PvpTower, QuitPvpTower, CombatWithMonster};

}  // namespace

bool Towers::Pick(const Player& player, std::int64_t dropID) {
    TowerFight* const fight = FightOf(player);
    return fight && fight->Pick(*fight->Find(player.avatar.AvatarID), dropID);
}

void Towers::Tick() {
    const auto isAway = [](std::int64_t id) {
        const Player* const player = Player::Find(id);
        return !player || Battle::IsBusy(*player);
    };
    std::erase_if(queue, isAway);
    for (Camps& camps : soon) {
        std::erase_if(camps.members,
                      [&](const Camps::Member& each) { return each.isPlayer && isAway(each.avatar->AvatarID); });
    }
    const bool areEnough = queue.size() >= (Trouble::Is("company") ? 2 : 1);
    if (queue.size() >= 2 * campSize || (areEnough && Clock::now() >= queueSince + Battle::Patience())) MakeCamps();
    if (!soon.empty() && Clock::now() >= soon.front().begin) {
        const Camps camps = std::exchange(soon.front(), {});
        soon.erase(soon.begin());
        Begin(camps);
    }
}
