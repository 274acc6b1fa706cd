// The arena: who stands above whom, and duels that are decided here and only shown to their player.
#include "rules/Arena.h"
#include "protocol/arena.h"

#include "Accounts.h"
#include "Clock.h"
#include "Rules.h"
#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "rules/Missions.h"

using namespace ParamNameDefs;
using Arena::Ladder;
using nlohmann::json;

namespace {

constexpr std::size_t longestLog = 20;

// ---- who stands above whom

/// The place that he has won, and a number that grows with each victory: {"rank": 5, "since": 1042}. Nothing before his
/// first one.
json PlaceOf(const Avatar& avatar) { return avatar.notes.is_object() ? avatar.notes.value("arena", json()) : json(); }

/// From 1 on.
int RankIn(const std::vector<People::Person>& ladder, std::int64_t avatarID) {
    return int(std::ranges::find(ladder, avatarID, [](const People::Person& each) { return each->AvatarID; }) -
               ladder.begin()) +
           1;
}

/// Those right above him; for the first ones also those below.
SelectArenaResult SelectArena(Player& player, const SelectArenaRequest& request) {
    constexpr int most = 10;
    const std::vector<People::Person> ladder = Ladder();
    const int mine = RankIn(ladder, player.avatar.AvatarID), count = std::clamp(request.iCount, 0, most);
    player.avatar.SetParamValue(ArenaRank, mine);
    SelectArenaResult result;
    for (int rank = std::max(mine - count, 1); rank <= int(ladder.size()) && int(result.vRankInfos.size()) < count;
         ++rank) {
        if (rank == mine) continue;
        const Avatar& each = *ladder[std::size_t(rank - 1)];
        const ASuitComponent& suits = each.suitComponentClient;
        result.vRankInfos.push_back({.iAvatarID = each.AvatarID,
                                     .sNickName = each.AvatarName(),
                                     .iContentID = each.GetContentID(),
                                     .iAvatarLvl = each.GetLevel(),
                                     .iTotalWinNum = each.GetIntParamValue(ArenaContinueWinNum),
                                     .iRank = rank,
                                     .iFightPower = each.GetFightPower(),
                                     .iSuitID1 = suits.curSuitID1(),
                                     .iSuitID2 = suits.curSuitID2(),
                                     .iSuitID3 = suits.curSuitID3()});
    }
    return result;
}

// ---- a duel

/// How many blows a skill shows.
int BlowsOf(int skillID) {
    static const std::map<int, int> blows = {{1, 4}, {2, 7}, {3, 6},  {4, 13}, {6, 4},  {7, 10},
                                             {8, 5}, {9, 4}, {11, 3}, {12, 9}, {13, 4}, {14, 1}};
    return std::max(ValueIn(blows, skillID), 1);
}

struct Fighter {
    explicit Fighter(const Avatar& person) : avatar(std::make_shared<Avatar>(person.ToJson())), life(avatar->GetHp()) {
        for (const ASkill& skill : avatar->skillComponentClient.AllSkills()) skills.push_back(skill.contentID);
    }
    std::shared_ptr<Avatar> avatar;  // as he is now; nothing here changes the real one
    std::vector<int> skills;
    int life;
};

PvpAvatarInfo ToRecord(const Fighter& fighter) {
    const Avatar& avatar = *fighter.avatar;
    const ASuitComponent& suits = avatar.suitComponentClient;
    return {.avatarID = avatar.AvatarID,
            .avatarContentID = avatar.GetContentID(),
            .avatarMaxHp = fighter.life,
            .avatarName = avatar.AvatarName(),
            .avatarLevel = avatar.GetLevel(),
            .avatarSuitID1 = suits.curSuitID1(),
            .avatarSuitID2 = suits.curSuitID2(),
            .avatarSuitID3 = suits.curSuitID3(),
            .avatarHornor = avatar.PVPComponentClient.GetHonorValue()};
}

/// Uses his next skill, which shares its damage among its blows.
PvpBehaviorInfo Strike(const Fighter& attacker, Fighter& target, std::size_t round) {
    constexpr std::size_t longEnough = 10, steepest = 20;  // then each round counts twice as much as the last one
    const int skillID = attacker.skills.at(round % attacker.skills.size()), blows = BlowsOf(skillID);
    const std::size_t hurry = std::min(std::max(round, longEnough) - longEnough, steepest);
    PvpBehaviorInfo behavior{
        .skillID = skillID, .attackerID = attacker.avatar->AvatarID, .targetID = target.avatar->AvatarID};
    for (int blow = 0; blow < blows && target.life > 0; ++blow) {
        bool isCritical = false;
        const int whole =
            attacker.avatar->HitTarget(&*target.avatar->ToCreatureBase(), isCritical, skillID, {skillID, blow});
        const std::int64_t damage = std::int64_t(std::max(whole / blows, 1)) << hurry;
        behavior.hurtResult.push_back(int(std::min<std::int64_t>(damage, target.life)));
        behavior.bCrit.push_back(isCritical);
        target.life -= behavior.hurtResult.back();
    }
    return behavior;
}

GCPvpBehaviorSessionNotify Decide(const Avatar& challenger, const Avatar& challenged) {
    constexpr int arenaMap = 2;
    Fighter fighters[] = {Fighter(challenger), Fighter(challenged)};
    GCPvpBehaviorSessionNotify duel{.mapID = arenaMap, .avatars = {ToRecord(fighters[0]), ToRecord(fighters[1])}};
    for (std::size_t turn = 0;; ++turn) {
        const Fighter& attacker = fighters[turn % 2];
        Fighter& target = fighters[(turn + 1) % 2];
        duel.behaviorSession.push_back(Strike(attacker, target, turn / 2));
        duel.winnerID = attacker.avatar->AvatarID;
        if (target.life <= 0) return duel;
    }
}

/// Both can read it, also when the other one isn't here.
void Log(const Avatar& challenger, const Avatar& challenged, bool isWon) {
    using enum ArenaChallengeNotify::ECombatResult;
    const json line = {challenger.AvatarID,     challenger.AvatarName(), challenged.AvatarID,
                       challenged.AvatarName(), int(isWon ? Win : Fail), Now()};
    for (const Avatar* const fighter : {&challenger, &challenged}) {
        const std::shared_ptr<Avatar> player = Accounts::Find(fighter->AvatarName());
        if (!player) continue;
        json& log = player->notes["arenaLog"];
        log.push_back(line);
        if (log.size() > longestLog) log.erase(0);
    }
}

ArenaChallengeResult ArenaChallenge(Player& player, const ArenaChallengeRequest& request) {
    using enum ArenaChallengeResult::EChallengeResult;
    Avatar& avatar = player.avatar;
    const People::Person other = People::Find(request.targetID);
    if (!other || other->AvatarID == avatar.AvatarID) return {ForbidChallenge};
    if (avatar.GetIntParamValue(ArenaChallengeNum) >=
        InitValueDefs::ARENA_VALID_CHALLENGE_NUM + avatar.GetIntParamValue(ArenaBuyNum)) {
        return {HasnotChallengeNum};
    }
    if (SecondsSince(avatar.GetInt64ParamValue(ArenaCoolDown)) < InitValueDefs::ARENA_CHALLENGE_COOLDOWN_TIME) {
        return {InCoolDown};
    }
    const GCPvpBehaviorSessionNotify duel = Decide(avatar, *other);
    const bool isWon = duel.winnerID == avatar.AvatarID;
    const std::vector<People::Person> ladder = Ladder();
    const int rank = RankIn(ladder, other->AvatarID);
    if (isWon && rank < RankIn(ladder, avatar.AvatarID)) {
        avatar.notes["arena"] = {{"rank", rank}, {"since", Accounts::NewID()}};
        avatar.SetParamValue(ArenaRank, rank);
    }
    avatar.AddParamValue(ArenaChallengeNum, 1, true);
    avatar.SetParamValue(ArenaCoolDown, Now());
    avatar.SetParamValue(ArenaContinueWinNum, isWon ? avatar.GetIntParamValue(ArenaContinueWinNum) + 1 : 0);
    int gold = 0, prestige = 0;
    InitValueDefs::ArenaChallangeReward(avatar.GetLevel(), isWon, gold, prestige);
    avatar.AddParamValue(Gold, gold, true);
    avatar.AddParamValue(Prestige, prestige, true);
    Log(avatar, *other, isWon);
    Missions::Done(player, EMissionConditionType::DailyArena);
    player.Push(duel);
    return {Succ};
}

SelectArenaChallengeLogResult SelectArenaChallengeLog(Player& player, const SelectArenaChallengeLogRequest&) {
    SelectArenaChallengeLogResult result;
    for (const json& line : player.avatar.notes["arenaLog"]) {
        result.vChallengeLog.push_back({line.at(0), line.at(1).get<std::string>(), line.at(2),
                                        line.at(3).get<std::string>(), line.at(4), line.at(5)});
    }
    return result;
}

// ---- what it costs and brings

BuyArenaCoolDownResult BuyArenaCoolDown(Player& player, const BuyArenaCoolDownRequest&) {
    using enum BuyArenaCoolDownResult::ECoolDownResult;
    Avatar& avatar = player.avatar;
    if (SecondsSince(avatar.GetInt64ParamValue(ArenaCoolDown)) >= InitValueDefs::ARENA_CHALLENGE_COOLDOWN_TIME) {
        return {int(CoolDownOver)};
    }
    if (!player.Pay(Money, InitValueDefs::ARENA_BUY_ARENACOOLDOWN_COST)) return {int(GoldNotEnough)};
    avatar.SetParamValue(ArenaCoolDown, std::int64_t(0));
    return {int(Succ)};
}

BuyArenaNumResult BuyArenaNum(Player& player, const BuyArenaNumRequest&) {
    using enum BuyArenaNumResult::ENumResult;
    Avatar& avatar = player.avatar;
    const int most = AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), EVipWelfare::ArenaBuyCount);
    if (avatar.GetIntParamValue(ArenaBuyNum) >= most) return {int(VIPLimit)};
    if (!player.Pay(Money, avatar.GetArenaBuyNumCost())) return {int(GoldNotEnough)};
    avatar.AddParamValue(ArenaBuyNum, 1, true);
    return {int(Succ)};
}

/// What waits for him: once a day, and more for those who stand higher.
GCFetchArenaRewardResult FetchArenaReward(Player& player, const CGFetchArenaRewardRequest& request) {
    Avatar& avatar = player.avatar;
    const auto last = std::uint64_t(avatar.GetInt64ParamValue(LastArenaRewardTime));
    if (ApiDateTime::WasToday(last)) return {};
    const int rank = RankIn(Ladder(), avatar.AvatarID);
    const GCFetchArenaRewardResult reward{.goldNum = 2000 + 20000 / rank, .prestigeNum = 20 + 200 / rank};
    if (!request.bFetch) return reward;
    avatar.AddParamValue(Gold, reward.goldNum, true);
    avatar.AddParamValue(Prestige, reward.prestigeNum, true);
    avatar.SetParamValue(LastArenaRewardTime, Now());
    return {};
}

const Rules arenaRules{SelectArena,      ArenaChallenge, SelectArenaChallengeLog,
                       BuyArenaCoolDown, BuyArenaNum,    FetchArenaReward};

}  // namespace

std::vector<People::Person> Arena::Ladder() {
    std::vector<People::Person> ladder = People::All(), newcomers, winners;
    for (const People::Person& player : Accounts::All()) {
        (PlaceOf(*player).is_null() ? newcomers : winners).push_back(player);
        std::erase(ladder, player);
    }
    std::ranges::stable_sort(ladder, std::greater(), [](const People::Person& each) { return each->GetFightPower(); });
    ladder.insert(ladder.end(), newcomers.begin(), newcomers.end());
    std::ranges::sort(winners, {}, [](const People::Person& each) {
        const json place = PlaceOf(*each);
        return std::pair(place.at("rank").get<std::size_t>(), place.at("since").get<std::int64_t>());
    });
    for (const People::Person& winner : winners) {
        const std::size_t place = std::min(PlaceOf(*winner).at("rank").get<std::size_t>() - 1, ladder.size());
        ladder.insert(ladder.begin() + std::ptrdiff_t(place), winner);
    }
    return ladder;
}
