// The contest for the throne. One follows the other: two minutes to sign up, then as many for each round, until one of
// eight is king.
#include <fmt/format.h>

#include "Accounts.h"
#include "Clock.h"
#include "Rules.h"
#include "core/InitValueDefs.h"
#include "data/Honours.h"
#include "protocol/king.h"
#include "rules/Mail.h"
#include "rules/People.h"
#include "rules/Titles.h"

using namespace ParamNameDefs;
using enum GCKingGameResult::ESection;
using Stage = GCKingGameResult::ESection;
using nlohmann::json;

namespace {

constexpr std::int64_t stageSeconds = 120, stages = 5, restSeconds = 60;
constexpr std::size_t contestants = 8;

bool Has(const json& ids, std::int64_t avatarID) { return std::find(ids.begin(), ids.end(), avatarID) != ids.end(); }

std::int64_t KingOf(const json& contest) { return contest.at("king").value("id", std::int64_t(0)); }

/// Nothing for those without a player behind them, who may share their name with one.
std::shared_ptr<Avatar> PlayerOf(std::int64_t avatarID, const std::string& name) {
    const std::shared_ptr<Avatar> player = Accounts::Find(name);
    return player && player->AvatarID == avatarID ? player : nullptr;
}

/// Whoever signed up, the strongest first, and then those who are about as strong.
void ChooseContestants(json& contest) {
    std::vector<People::Person> all = People::All();
    std::erase_if(all, [&](const People::Person& each) {
        const bool isPlayer = bool(PlayerOf(each->AvatarID, each->AvatarName()));
        return each->AvatarID == KingOf(contest) || (isPlayer && !Has(contest.at("signed"), each->AvatarID));
    });
    int strongest = 0;
    for (const People::Person& each : all) {
        if (Has(contest.at("signed"), each->AvatarID)) strongest = std::max(strongest, each->GetFightPower());
    }
    std::ranges::sort(all, {}, [&](const People::Person& each) {
        const int power = each->GetFightPower();
        const bool isSigned = Has(contest.at("signed"), each->AvatarID);
        return std::pair(!isSigned, isSigned ? -power : std::abs(power - strongest));
    });
    all.resize(std::min(all.size(), contestants));
    for (const People::Person& each : all) {
        contest["entries"].push_back({{"id", each->AvatarID},
                                      {"name", each->AvatarName()},
                                      {"profession", each->GetContentID()},
                                      {"power", each->GetFightPower()},
                                      {"rank", 0}});
    }
}

/// He can take it when he comes for it.
void Reward(json& entry, int rank) {
    constexpr int goldOfKing = 40000;
    entry["rank"] = rank;
    const std::shared_ptr<Avatar> player = PlayerOf(entry.at("id"), entry.at("name"));
    if (!player) return;
    json& gold = player->notes["kingReward"];
    gold = (gold.is_null() ? 0 : gold.get<int>()) + goldOfKing / rank;
}

void Crown(json& contest, const Avatar& avatar, bool isUsurper) {
    const ASuitComponent& suits = avatar.suitComponentClient;
    const int generation = contest.at("king").value("generation", 0) + 1;
    contest["king"] = {{"id", avatar.AvatarID},
                       {"name", avatar.AvatarName()},
                       {"profession", avatar.GetContentID()},
                       {"suits", {suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()}},
                       {"power", avatar.GetFightPower()},
                       {"generation", generation},
                       {"isUsurper", isUsurper},
                       {"defended", 0},
                       {"flowers", 0},
                       {"eggs", 0}};
    if (const auto player = PlayerOf(avatar.AvatarID, avatar.AvatarName())) {
        Titles::Grant(*player, InitValueDefs::cTitleConfigKingID);
    }
}

/// The stronger one of each pair goes on; the last one is king.
void Fight(json& contest) {
    std::vector<json*> left;
    for (json& entry : contest["entries"]) {
        if (entry.at("rank") == 0) left.push_back(&entry);
    }
    for (std::size_t i = 0; i + 1 < left.size(); i += 2) {
        const bool isFirstStronger = left[i]->at("power") >= left[i + 1]->at("power");
        Reward(*left[isFirstStronger ? i + 1 : i], int(left.size()));
        if (left.size() > 2) continue;
        json& winner = *left[isFirstStronger ? i : i + 1];
        Reward(winner, 1);
        if (const People::Person king = People::Find(winner.at("id").get<std::int64_t>())) {
            Crown(contest, *king, false);
        }
    }
}

void PlayTo(json& contest, Stage stage) {
    if (stage > Prepare && contest.at("entries").empty()) ChooseContestants(contest);
    int fought = contest.at("fought");
    for (; fought < int(stage) - int(Eight); ++fought) Fight(contest);
    contest["fought"] = fought;
}

/// As it stands now. Whoever signed up has had his contest, also when nobody looked.
json& Contest() {
    json& contest = Accounts::World()["king"];
    if (contest.is_null()) contest = {{"number", 0}, {"signed", json::array()}, {"king", json::object()}};
    const std::int64_t stage = Now() / stageSeconds, number = stage / stages;
    if (contest.at("number") != number) {
        if (!contest.at("signed").empty()) PlayTo(contest, Final);
        contest["number"] = number;
        contest["signed"] = contest["entries"] = json::array();
        contest["fought"] = 0;
    }
    PlayTo(contest, Stage(stage % stages + 1));
    return contest;
}

/// The gifts for flowers and eggs begin anew with each king.
void FollowKing(Avatar& avatar, const json& contest) {
    const int generation = contest.at("king").value("generation", 0);
    if (avatar.GetIntParamValue(KingGameCheckGen) == generation) return;
    avatar.SetParamValue(KingGameCheckGen, generation);
    avatar.SetParamValue(KingGameCheck, 1);
}

GCKingGameResult KingGame(Player& player, const CGKingGameRequest&) {
    const json& contest = Contest();
    FollowKing(player.avatar, contest);
    const std::int64_t me = player.avatar.AvatarID;
    GCKingGameResult result{.eSection = Stage(Now() / stageSeconds % stages + 1),
                            .bPrepared = Has(contest.at("signed"), me),
                            .myRank = 0,
                            .bHasReward = player.avatar.notes.contains("kingReward")};
    for (const json& entry : contest.at("entries")) {
        const int rank = entry.at("rank");
        result.lData.push_back({entry.at("id"), entry.at("name"), entry.at("profession"), rank, rank > 1});
        if (entry.at("id") == me) result.myRank = rank;
    }
    const json& king = contest.at("king");
    if (king.empty()) return result;
    result.flowerNum = king.at("flowers");
    result.eggNum = king.at("eggs");
    result.kingID = king.at("id");
    result.kingContentID = king.at("profession");
    result.kingName = king.at("name");
    result.kingSuit1 = king.at("suits").at(0);
    result.kingSuit2 = king.at("suits").at(1);
    result.kingWing = king.at("suits").at(2);
    result.kingDefensed = king.at("defended");
    result.isBetrayedKing = king.at("isUsurper");
    result.kingGeneration = king.at("generation");
    return result;
}

GCKingGamePrepareResult SignUp(Player& player, const CGKingGamePrepareRequest&) {
    using enum GCKingGamePrepareResult::EResult;
    json& contest = Contest();
    json& others = contest["signed"];
    const std::int64_t me = player.avatar.AvatarID;
    if (me == KingOf(contest)) return {YouAreKing};
    if (player.avatar.GetLevel() < InitValueDefs::cKingGameMinLevel) return {LowLevel};
    if (!contest.at("entries").empty()) return {TimeOut};
    if (!Has(others, me)) others.push_back(me);
    return {Success, int(others.size())};
}

GCKingGameFetchRewardResult FetchReward(Player& player, const CGKingGameFetchRewardRequest&) {
    json& notes = player.avatar.notes;
    if (!notes.contains("kingReward")) return {false};
    const int gold = notes["kingReward"].get<int>();
    notes.erase("kingReward");
    player.avatar.AddParamValue(Gold, gold, true);
    player.Push(GCGameMessage{"king_reward", {std::to_string(gold)}});
    return {true};
}

/// A flower or an egg a day. The giver's own reward grows with each one under the same king.
GCKingGameCheckResult Check(Player& player, const CGKingGameCheckRequest& request) {
    json& contest = Contest();
    json& king = contest["king"];
    if (king.empty()) return {false, 0, 0};
    Avatar& avatar = player.avatar;
    FollowKing(avatar, contest);
    const bool isFirst = avatar.StartsDay("kingDay");
    if (isFirst) {
        json& count = king[request.eType == CGKingGameCheckRequest::EType::Flower ? "flowers" : "eggs"];
        count = count.get<int>() + 1;
        const int next = std::max(avatar.GetIntParamValue(KingGameCheck), 1);
        const TemplateKingAward& awards = TemplateKingAward::Instance();
        if (const AKingGameCheckData* const award = awards.GetKingAward(next)) {
            const std::vector<std::pair<int, int>> gift{{award->rewardID, award->rewardNum}};
            const Mail::Letter letter{"king_thanks", "king_thanks_text", "", king.at("name")};
            if (Mail::Hand(player, gift, letter)) player.TellItems(gift);
        }
        avatar.SetParamValue(KingGameCheck, awards.GetKingAward(next + 1) ? next + 1 : next);
    }
    return {isFirst, king.at("flowers"), king.at("eggs")};
}

/// Whoever is stronger than the king takes his place; the attempt is paid for all the same.
GCKingGameBetrayResult Usurp(Player& player, const CGKingGameBetrayRequest&) {
    using enum GCKingGameBetrayResult::EResult;
    json& contest = Contest();
    const std::int64_t king = KingOf(contest);
    if (king == 0 || king == player.avatar.AvatarID) return {NoKing};
    if (player.avatar.GetVipLevel() < InitValueDefs::cKingGameBetrayVipLevel) return {LowVipLevel};
    if (SecondsSince(contest.value("shaken", std::int64_t(0))) < restSeconds) return {InCold};
    if (!player.Pay(Money, InitValueDefs::cKingGameBetrayCost)) return {NotEnoughMoney};
    contest["shaken"] = Now();
    const bool isStronger = player.avatar.GetFightPower() > contest.at("king").at("power");
    player.Push(GCGameMessage{isStronger ? "king_seized" : "king_held", {contest.at("king").at("name")}});
    if (isStronger) {
        Crown(contest, player.avatar, true);
    } else {
        json& defended = contest["king"]["defended"];
        defended = defended.get<int>() + 1;
    }
    return {Success};
}

const Rules kingRules{KingGame, SignUp, FetchReward, Check, Usurp};

}  // namespace
