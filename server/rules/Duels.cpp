#include "rules/Duels.h"

#include <fmt/format.h>

#include "Clock.h"
#include "Rules.h"
#include "Trouble.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/duels.h"
#include "protocol/invitations.h"
#include "rules/Battles.h"
#include "rules/Chat.h"
#include "rules/City.h"
#include "rules/Friends.h"
#include "rules/Invitations.h"
#include "rules/Mail.h"
#include "rules/Missions.h"
#include "rules/People.h"

using namespace ParamNameDefs;
using engine::Vector3;

namespace {

// ---- what a duel brings

void TellNames(Player& player) {
    GCPVPHistoryNickName names;
    for (const HistoryItem& item : player.avatar.PVPComponentClient.GetHistoryItems()) {
        const People::Person opponent = People::Find(item.m_iOpponentID);
        if (opponent) names.names.push_back({opponent->AvatarID, opponent->AvatarName()});
    }
    if (!names.names.empty()) player.Push(names);
}

void Remember(Player& player, std::int64_t opponentID, bool isWon) {
    std::vector<HistoryItem> items = player.avatar.PVPComponentClient.GetHistoryItems();
    items.insert(items.begin(), {.m_iFightTime = Now(), .m_iOpponentID = opponentID, .m_bWin = isWon});
    items.resize(std::min<std::size_t>(items.size(), InitValueDefs::PVPHistoryItemCount));
    std::string history;
    for (const HistoryItem& item : items) history += item.ToDBString() + ";";
    player.avatar.SetParamValue(PVPHistory, history);
    TellNames(player);
}

/// A match that he has left brings nothing. One beyond those of the day brings no honour.
GCPVPRewardInform Reward(Player& player, bool isWon, bool isEscape) {
    constexpr int chest = 160031;  // as the screen promises
    Avatar& avatar = player.avatar;
    avatar.AddParamValue(PVPTotalTimes, 1, true);
    avatar.AddParamValue(isWon ? PVPWinTimes : PVPEscapeTimes, isWon || isEscape, true);
    avatar.SetParamValue(PVPContinueWinTimes, isWon ? avatar.PVPComponentClient.GetContinueWinTimes() + 1 : 0);
    const bool isForHonor = avatar.PVPComponentClient.GetHonorFightTimes() > 0;
    if (isForHonor) avatar.AddParamValue(PVPHonorFightTimes, 1, true);
    Missions::Done(player, EMissionConditionType::MatchPvp);
    GCPVPRewardInform reward{.bWin = isWon};
    if (!isForHonor || isEscape) return reward;
    reward.iHonorValue = isWon ? InitValueDefs::PVPWinRewardHonor : InitValueDefs::PVPLoseRewardHonor;
    reward.iPrestige = isWon ? InitValueDefs::PVPWinRewardPrestige : InitValueDefs::PVPLoseRewardPrestige;
    avatar.AddParamValue(PVPHonorValue, reward.iHonorValue, true);
    avatar.AddParamValue(Prestige, reward.iPrestige, true);
    if (isWon) {
        Mail::Hand(player, {{chest, 1}}, {"match_title", "match_chest_text"});
        reward.rewards.push_back({chest, 1});
    }
    return reward;
}

// ---- a duel

class Duel : public Battle {
public:
    explicit Duel(bool isMatch) : Battle(duelField), isMatch(isMatch) {}

    /// When both are there.
    void Begin() {
        using enum GCRealPlayerKillNotify::EType;
        for (const Fighter& each : fighters) {
            for (const Fighter& other : fighters) {
                if (!each.player || &each == &other) continue;
                each.player->Push(GCRealPlayerKillNotify{.cityID = 1,
                                                         .mapID = field.mapID,
                                                         .paramNotify = People::ToRecord(*other.avatar),
                                                         .eType = isMatch ? PvpMatch : PvpCommon});
            }
        }
    }

protected:
    void Fell(Fighter& loser, Fighter* winner) override {
        if (winner) End(*winner, loser, false);
    }
    void Left(Fighter& who) override {
        if (!fighters.empty()) End(fighters.front(), who, true);
    }

private:
    void End(Fighter& winner, Fighter& loser, bool isEscape) {
        if (std::exchange(isOver, true)) return;
        for (const auto& [who, other] : {std::pair(&winner, &loser), std::pair(&loser, &winner)}) {
            if (!who->player) continue;
            const bool isWon = who == &winner;
            GCPVPRewardInform reward{.bWin = isWon};
            if (isMatch) {
                reward = Reward(*who->player, isWon, isEscape && !isWon);
                Remember(*who->player, other->ID(), isWon);
            }
            TellEnd(*who, reward);
        }
        if (isMatch) return;
        const GCChatResultData line{
            .eResult = GCChatResultData::EResult::Success,
            .eChannle = CGChatRequestData::EChannel::system,
            .sContent = fmt::format("#CommonPvpResult#{}|{}", winner.avatar->AvatarName(), loser.avatar->AvatarName())};
        for (const auto& [id, player] : Player::All()) player->Push(line);
    }

    const bool isMatch;
};

template <class Opponent>
void Fight(Player& player, Opponent& opponent, bool isMatch) {
    constexpr Vector3 left{-4, 0, 0}, right{4, 0, 0};
    Duel& duel = Battle::Start<Duel>(isMatch);
    duel.Enter(player, left);
    duel.Enter(opponent, right);
    duel.Begin();
}

GCQuitRealPKResult QuitRealPK(Player& player, const CGQuitRealPKRequest&) {
    Battle::Quit(player);
    return {GCQuitRealPKResult::EResult::Success};
}

// ---- the match

struct Opponent {
    std::int64_t avatarID;
    bool isPlayer, hasWaited = false;
};
std::map<std::int64_t, std::int64_t> waiting;  // players, and since when
std::map<std::int64_t, Opponent> matched;      // until their duel begins

/// To duels without a match.
Invitations challenges(ACommonInvite::Patience(CGCommonInviteRequest::EType::pvp));

GCPVPAvatarInfo ToRecord(const Avatar& avatar) {
    const APVPComponent& record = avatar.PVPComponentClient;
    return {.iAvatarID = avatar.AvatarID,
            .iContentID = avatar.GetContentID(),
            .sNickName = avatar.AvatarName(),
            .iLevel = avatar.GetLevel(),
            .iTotalTimes = record.GetTotalTimes(),
            .iWinTimes = record.GetWinTimes(),
            .iContinueWinTimes = record.GetContinueWinTimes(),
            .iEscapeTimes = record.GetEscapeTimes(),
            .iHonorValue = record.GetHonorValue(),
            .iFightPower = avatar.GetFightPower()};
}

/// Another player who waits, too.
Player* PlayerFor(const Avatar& avatar, int levels) {
    for (const auto& [id, since] : waiting) {
        Player* const other = Player::Find(id);
        if (!other || id == avatar.AvatarID || Battle::IsBusy(*other)) continue;
        if (std::abs(other->avatar.GetLevel() - avatar.GetLevel()) <= levels) return other;
    }
    return nullptr;
}

People::Person StrangerFor(const Avatar& avatar) {
    constexpr std::size_t choice = 3;
    return ApiRandom::AnyOf(People::Nearest(avatar, choice));
}

void StopLooking(std::int64_t avatarID) {
    waiting.erase(avatarID);
    matched.erase(avatarID);
    challenges.Withdraw(avatarID);
}

/// Nothing when nobody is there yet.
template <class Result>
Result Match(Player& player, Player* other) {
    const std::int64_t me = player.avatar.AvatarID;
    if (!other) return {};
    const std::int64_t his = other->avatar.AvatarID;
    for (const std::int64_t id : {me, his}) waiting.erase(id);
    matched[me] = {his, true, true};
    matched[his] = {me, true};
    other->Push(GCPVPMatchSuccessInform{ToRecord(player.avatar)});
    return {ToRecord(other->avatar)};
}

GCPVPStartMatchResult PVPStartMatch(Player& player, const CGPVPStartMatchRequest&) {
    StopLooking(player.avatar.AvatarID);
    waiting[player.avatar.AvatarID] = Now();
    return Match<GCPVPStartMatchResult>(player, PlayerFor(player.avatar, InitValueDefs::PVPMatchLevelRange));
}

GCPVPStartImmediatelyResult PVPStartImmediately(Player& player, const CGPVPStartImmediatelyRequest&) {
    constexpr int anyLevel = 1000;
    StopLooking(player.avatar.AvatarID);
    if (Player* const other = PlayerFor(player.avatar, anyLevel)) {
        return Match<GCPVPStartImmediatelyResult>(player, other);
    }
    const People::Person stranger = StrangerFor(player.avatar);
    matched[player.avatar.AvatarID] = {stranger->AvatarID, false};
    return {ToRecord(*stranger)};
}

GCPVPStopMatchResult PVPStopMatch(Player& player, const CGPVPStopMatchRequest&) {
    StopLooking(player.avatar.AvatarID);
    return {};
}

GCPVPForceQuitResult PVPForceQuit(Player& player, const CGPVPForceQuitRequest&) {
    Duels::Leave(player);
    return {};
}

/// Both ask for it; it begins with the first one.
GCRealPlayerKillResult RealPlayerKill(Player& player, const CGRealPlayerKillRequest& request) {
    using enum GCRealPlayerKillResult::EResult;
    const std::int64_t me = player.avatar.AvatarID;
    if (Battle::Of(me)) return {Success};
    const auto found = matched.find(me);
    if (found == matched.end() || found->second.avatarID != request.targetID) return {Refused};
    const Opponent opponent = found->second;
    matched.erase(found);
    if (!opponent.isPlayer) {
        Fight(player, *People::Find(opponent.avatarID), true);
        return {Success};
    }
    Player* const other = Player::Find(opponent.avatarID);
    if (!other) return {Offline};
    const auto his = matched.find(opponent.avatarID);
    if (his == matched.end() || his->second.avatarID != me) return {Refused};
    if (Battle::IsBusy(*other)) return {Busy};
    matched.erase(his);
    opponent.hasWaited ? Fight(*other, player, true) : Fight(player, *other, true);
    return {Success};
}

GCPVPBuyHonorFightTimesResult PVPBuyHonorFightTimes(Player& player, const CGPVPBuyHonorFightTimesRequest&) {
    using enum GCPVPBuyHonorFightTimesResult::EResult;
    constexpr int count = InitValueDefs::PVPDefaultHonorFightNumPerTime;
    Avatar& avatar = player.avatar;
    if (avatar.PVPComponentClient.GetHonorFightBuyTimes() + count > avatar.GetHonorFightMaxBuyTimes()) {
        return {NotEnoughTimes};
    }
    if (!player.Pay(Money, count * InitValueDefs::PVPDiamondPerHonorFightNum)) return {NotEnoughDiamond};
    avatar.AddParamValue(ParamNameDefs::PVPHonorFightBuyNum, count, true);
    return {Success};
}

// ---- one asks the other

GCPlayerKillResult PlayerKill(Player& player, const CGPlayerKillRequest& request) {
    const Player* const other = Player::Find(request.targetID);
    const bool isBusy = Battle::IsBusy(player) || (other && Battle::IsBusy(*other));
    const bool isAsked = !isBusy && Duels::Challenge(player, request.targetID);
    player.Push(GCGameMessage{isAsked ? "inviteSend" : isBusy ? "realPKBusy" : "realPKOffline"});
    return {isAsked};
}

const Rules duelsRules{QuitRealPK,   PVPStartMatch,  PVPStartImmediately,   PVPStopMatch,
                       PVPForceQuit, RealPlayerKill, PVPBuyHonorFightTimes, PlayerKill};

}  // namespace

void Duels::StartDay(Avatar& avatar) {
    if (!avatar.StartsDay("duelDay")) return;
    avatar.SetParamValue(TowerPvpDailyCount, 0);
    // Those that he has paid for and not fought stay his, and count as bought today: so nobody hoards them.
    const std::tuple<ParamName, ParamName, int> kinds[] = {
        {PVPHonorFightTimes, ParamNameDefs::PVPHonorFightBuyNum, InitValueDefs::PVPFreeHonorFightNum},
        {ArenaChallengeNum, ArenaBuyNum, InitValueDefs::ARENA_VALID_CHALLENGE_NUM}};
    for (const auto& [fought, bought, free] : kinds) {
        const int paid = avatar.GetIntParamValue(bought);
        avatar.SetParamValue(bought, std::clamp(free + paid - avatar.GetIntParamValue(fought), 0, paid));
        avatar.SetParamValue(fought, 0);
    }
}

void Duels::Enter(Player& player) { TellNames(player); }

/// Whoever has seen his opponent runs away from him, however he goes.
void Duels::Leave(Player& player) {
    if (matched.contains(player.avatar.AvatarID)) player.avatar.AddParamValue(PVPEscapeTimes, 1, true);
    StopLooking(player.avatar.AvatarID);
}

/// Those who only seem to be players are always ready.
bool Duels::Challenge(Player& player, std::int64_t targetID) {
    const Avatar& me = player.avatar;
    if (Battle::IsBusy(player) || targetID == me.AvatarID || !Chat::MayAddress(me)) return false;
    if (City::Has(targetID)) {
        Fight(player, *People::Find(targetID), false);
        return true;
    }
    Player* const other = Player::Find(targetID);
    if (!other || Friends::HasBlocked(other->avatar, me.AvatarID)) return false;
    challenges.Add(me.AvatarID, targetID);
    other->Push(GCCommonInviteNotify{CGCommonInviteRequest::EType::pvp, me.AvatarID, me.AvatarName()});
    return true;
}

GCResponseInviteResult Duels::Answer(Player& player, const CGResponseInviteRequest& request) {
    using enum GCResponseInviteResult::EResult;
    const std::int64_t me = player.avatar.AvatarID;
    if (!challenges.Take(request.targetID, me)) return {OutOfTime};
    Player* const challenger = Player::Find(request.targetID);
    if (!challenger) return {Offline};
    const bool isAccepted = request.eType != CGResponseInviteRequest::EType::refuse;
    if (isAccepted && (Battle::IsBusy(player) || Battle::IsBusy(*challenger))) {
        player.Push(GCGameMessage{"realPKBusy"});
        return {Success};  // he has answered in time
    }
    challenger->Push(GCResponseInviteNotify{request.eType, request.eRequest, player.avatar.AvatarName()});
    if (isAccepted) {
        challenges.Take(me, request.targetID);  // both may have asked
        Fight(*challenger, player, false);
    }
    return {Success};
}

void Duels::Tick() {
    for (const auto& [inviter, invited] : challenges.TakeLapsed()) {
        Player* const challenger = Player::Find(inviter);
        const People::Person other = People::Find(invited);
        if (challenger && other) challenger->Push(GCGameMessage{"challenge_lapsed", {other->AvatarName()}});
    }
    if (Trouble::Is("company")) return;
    for (const auto& [id, since] : std::map(waiting)) {
        Player* const player = Player::Find(id);
        if (player && SecondsSince(since) < Battle::Patience().count()) continue;
        waiting.erase(id);
        if (!player) continue;
        const People::Person stranger = StrangerFor(player->avatar);
        matched[id] = {stranger->AvatarID, false};
        player->Push(GCPVPMatchSuccessInform{ToRecord(*stranger)});
    }
}
