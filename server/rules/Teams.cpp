#include "rules/Teams.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/teams.h"
#include "rules/Battles.h"
#include "rules/Chat.h"
#include "rules/Companions.h"
#include "rules/Duels.h"
#include "rules/Friends.h"
#include "rules/Invitations.h"
#include "rules/Levels.h"
#include "rules/Mail.h"
#include "rules/People.h"

using EUpdate = GCTeamUpdateNotify::EUpdateType;
using EInvitation = CGCommonInviteRequest::EType;
using EAnswer = CGResponseInviteRequest::EType;

namespace {

constexpr std::size_t mostMates = 3;

struct Team {
    int id, levelID;
    std::vector<std::int64_t> mates;
    std::string password;           // for those who come without an invitation
    std::set<std::int64_t> sent{};  // into the level, who haven't won there yet
};
std::map<int, Team> teams;
Invitations invitations(ACommonInvite::Patience(EInvitation::team));

/// Companions who look for others by themselves, and where they want to go.
constexpr std::pair<std::int64_t, int> hosts[] = {{13, 10070}, {12, 12001}};

const LevelAStruct& LevelOf(const Team& team) { return *TemplateLevelA::Instance().GetLevelAByID(team.levelID); }

std::vector<Player*> PlayersOf(const Team& team) {
    std::vector<Player*> players;
    for (const std::int64_t mate : team.mates) {
        if (Player* const player = Player::Find(mate)) players.push_back(player);
    }
    return players;
}

/// A companion leads only as long as he is alone.
std::int64_t LeaderOf(const Team& team) {
    const std::vector<Player*> players = PlayersOf(team);
    return players.empty() ? team.mates.front() : players.front()->avatar.AvatarID;
}

bool IsFighting(const Team& team, std::int64_t mate) {
    const Player* const player = Player::Find(mate);
    return player && team.sent.contains(mate) && Levels::IsIn(player->avatar);
}
bool IsFighting(const Team& team) {
    return std::ranges::any_of(team.mates, [&](std::int64_t mate) { return IsFighting(team, mate); });
}

Team* TeamOf(std::int64_t avatarID) {
    const auto team = std::ranges::find_if(
        teams, [&](const auto& each) { return std::ranges::count(each.second.mates, avatarID) > 0; });
    return team == teams.end() ? nullptr : &team->second;
}

/// Whoever is alone in his team can be had for any other.
bool IsTaken(std::int64_t avatarID, const Team* wanting = nullptr) {
    const Team* const his = TeamOf(avatarID);
    return his && (his == wanting || his->mates.size() > 1);
}

template <class Record>
void TellAll(const Team& team, const Record& record, std::int64_t except = 0) {
    for (Player* const player : PlayersOf(team)) {
        if (player->avatar.AvatarID != except) player->Push(record);
    }
}

void LeaveAlone(std::int64_t avatarID) {
    if (const Team* const team = TeamOf(avatarID)) teams.erase(team->id);
}

Team& Found(std::int64_t founder, int levelID) {
    static int lastID = 0;
    LeaveAlone(founder);
    ++lastID;
    return teams[lastID] = {lastID, levelID, {founder}};
}

void Add(Team& team, const Avatar& mate) {
    team.mates.push_back(mate.AvatarID);
    TellAll(team, GCTeamUpdateNotify{EUpdate::Join, mate.AvatarID, mate.ToTeammateData()}, mate.AvatarID);
}

void AddCompanion(Team& team, const Avatar& companion) {
    LeaveAlone(companion.AvatarID);
    Add(team, companion);
    TellAll(team, GCChatResultData{.eResult = GCChatResultData::EResult::Success,
                                   .eChannle = CGChatRequestData::EChannel::team,
                                   .sAvatarName = companion.AvatarName(),
                                   .sContent = TemplateLocalText::GetText("companion_joins"),
                                   .avatarID = companion.AvatarID});
}

/// The others may get a new leader by it. A team without players is over.
void Remove(Team& team, std::int64_t mate, EUpdate how = EUpdate::Quit) {
    const std::int64_t leader = LeaderOf(team);
    std::erase(team.mates, mate);
    TellAll(team, GCTeamUpdateNotify{how, mate});
    if (PlayersOf(team).empty()) {
        teams.erase(team.id);
    } else if (LeaderOf(team) != leader) {
        TellAll(team, GCTeamleaderChangedNotify{LeaderOf(team)});
    }
}

/// For whoever comes without an invitation, and isn't in it yet: one of them has blocked him.
bool IsClosedTo(const Team& team, std::int64_t avatarID) {
    const auto hasBlockedHim = [&](const Player* mate) { return Friends::HasBlocked(mate->avatar, avatarID); };
    return TeamOf(avatarID) != &team && std::ranges::any_of(PlayersOf(team), hasBlockedHim);
}

/// Why he can't play there, by the names that all results have for it.
template <class EResult>
EResult Test(Avatar& avatar, int levelID) {
    using EEnter = GCEnterLevelResult::EResult;
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
    if (!level || LvSubType(level->levelABattleStyle) > LvSubType::DEVIL) return EResult::NotUnlockLevel;
    if (avatar.GetLevel() < level->avatarLevel) return EResult::lowLevel;
    switch (Levels::Test(avatar, *level).eResult) {
        case EEnter::Success: return EResult::Success;
        case EEnter::NotEnoughEnergy: return EResult::notEnoughEnergy;
        case EEnter::NotEnoughTimes: return EResult::notEnoughLevelValidTime;
        default: return EResult::NotUnlockLevel;
    }
}

// ---- teams come and go

GCTeamListResult TeamList(Player& player, const CGTeamListRequest& request) {
    for (const auto& [host, levelID] : hosts) {
        if (!TeamOf(host)) Found(host, levelID);
    }
    GCTeamListResult result;
    for (const auto& [id, team] : teams) {
        const bool isWanted = request.targetLevelID > 0 ? team.levelID == request.targetLevelID
                                                        : LevelOf(team).levelABattleStyle == request.subLevelType;
        if (!isWanted || team.mates.size() >= mostMates || IsFighting(team)) continue;
        if (IsClosedTo(team, player.avatar.AvatarID)) continue;
        const People::Person leader = People::Find(LeaderOf(team));
        result.lTeams.push_back({.teamID = id,
                                 .levelID = team.levelID,
                                 .teamLeaderName = leader->AvatarName(),
                                 .teamMateCount = int(team.mates.size())});
    }
    return result;
}

GCJoinTeamResult ToRecord(const Team& team) {
    GCJoinTeamResult record{GCJoinTeamResult::EResult::Success, team.id, team.levelID, LeaderOf(team)};
    for (const std::int64_t mate : team.mates) record.lTeammates.push_back(People::Find(mate)->ToTeammateData());
    return record;
}

/// Who looks for a team though he is in one has missed the answer that brought him there. False when he is in none.
bool TellHisTeam(Player& player) {
    const Team* const team = TeamOf(player.avatar.AvatarID);
    if (team) player.Push(ToRecord(*team));
    return team;
}

GCCreateTeamResult CreateTeam(Player& player, const CGCreateTeamRequest& request) {
    using enum GCCreateTeamResult::EResult;
    const std::int64_t me = player.avatar.AvatarID;
    if (TellHisTeam(player)) return {AlreadyIn};
    const auto result = Test<GCCreateTeamResult::EResult>(player.avatar, request.levelID);
    if (result != Success) return {result};
    Team& team = Found(me, request.levelID);
    team.password = request.sPassword;
    return {Success, team.id, request.levelID, me};
}

GCJoinTeamResult Join(Player& player, Team& team) {
    using enum GCJoinTeamResult::EResult;
    const std::int64_t me = player.avatar.AvatarID;
    if (IsTaken(me, &team) && TellHisTeam(player)) return {AlreadyInTeam};
    if (IsFighting(team)) return {TeamInBattle};
    if (team.mates.size() >= mostMates) return {TeamFull};
    const auto result = Test<GCJoinTeamResult::EResult>(player.avatar, team.levelID);
    if (result != Success) return {result};
    if (!Chat::MayAddress(player.avatar)) return {TeamFull};  // the others hear of each coming and going
    LeaveAlone(me);
    Add(team, player.avatar);
    return ToRecord(team);
}
GCJoinTeamResult JoinTeam(Player& player, const CGJoinTeamRequest& request) {
    using enum GCJoinTeamResult::EResult;
    const auto team = teams.find(request.iTeamID);
    if (team == teams.end() || IsClosedTo(team->second, player.avatar.AvatarID)) return {NoSuchTeam};
    if (request.sPassword != team->second.password) return {InvalidPassword};
    return Join(player, team->second);
}

GCQuitTeamResult QuitTeam(Player& player, const CGQuitTeamRequest&) {
    Teams::Leave(player);
    return {true};  // also for one who was in none: now he knows it
}

/// The team that he leads.
Team* TeamLedBy(const Player& player) {
    Team* const team = TeamOf(player.avatar.AvatarID);
    return team && LeaderOf(*team) == player.avatar.AvatarID ? team : nullptr;
}

GCDisbandTeamResult DisbandTeam(Player& player, const CGDisbandTeamRequest&) {
    if (!TeamOf(player.avatar.AvatarID)) return {true};  // now he knows it
    const Team* const team = TeamLedBy(player);
    if (!team) return {false};
    TellAll(*team, GCTeamUpdateNotify{EUpdate::Disband}, player.avatar.AvatarID);
    TellAll(*team, GCGameMessage{"team_disbanded"}, player.avatar.AvatarID);
    teams.erase(team->id);
    return {true};
}

/// Of those who leave, only he is told of it himself.
GCKickOutTeamResult KickOutTeam(Player& player, const CGKickOutTeamRequest& request) {
    Team* const team = TeamLedBy(player);
    if (!team || request.avatarID == player.avatar.AvatarID || TeamOf(request.avatarID) != team) return {false};
    if (Player* const mate = Player::Find(request.avatarID)) {
        mate->Push(GCTeamUpdateNotify{EUpdate::Quit, request.avatarID});
    }
    Remove(*team, request.avatarID);
    return {true};
}

// ---- into the level

/// Everybody learns who isn't ready, and why.
GCStartDungeonResult StartDungeon(Player& player, const CGStartDungeonRequest&) {
    using enum GCStartDungeonResult::EResult;
    using EEnter = GCEnterLevelResult::EResult;
    constexpr std::tuple<EEnter, GCStartDungeonResult::EResult, const char*> refusals[] = {
        {EEnter::LowLevel, LowLevel, "team_low_level"},
        {EEnter::NotEnoughEnergy, NotEnoughEnergy, "team_low_energy"},
        {EEnter::NotEnoughTimes, NotEnoughLevelTime, "team_no_runs"}};
    Team* const team = TeamLedBy(player);
    if (!team) return {Failed};
    const auto refuse = [&](const Player& mate, GCStartDungeonResult::EResult result, const char* text) {
        const std::string name = mate.avatar.AvatarName();
        TellAll(*team, GCGameMessage{text, {name}});
        return GCStartDungeonResult{result, name};
    };
    for (const Player* const mate : PlayersOf(*team)) {
        if (Battle::IsBusy(*mate)) return refuse(*mate, Failed, "team_busy");
        const EEnter found = Levels::Test(mate->avatar, LevelOf(*team)).eResult;
        for (const auto& [why, result, text] : refusals) {
            if (found == why) return refuse(*mate, result, text);
        }
    }
    team->sent = {team->mates.begin(), team->mates.end()};
    GCStartDungeonResult start{.eResult = Success, .levelID = team->levelID};
    for (const std::int64_t mate : team->mates) start.lTeammates.push_back(People::ToRecord(*People::Find(mate)));
    TellAll(*team, start, player.avatar.AvatarID);
    return start;
}

// ---- invitations

/// A companion answers at once: he comes where he is strong enough.
void Ask(Player& player, Team& team, const Avatar& companion) {
    const bool isComing = companion.GetLevel() >= LevelOf(team).avatarLevel;
    player.Push(GCResponseInviteNotify{isComing ? EAnswer::accept : EAnswer::refuse, EInvitation::team,
                                       companion.AvatarName()});
    if (isComing) AddCompanion(team, companion);
}

GCCommonInviteResult CommonInvite(Player& player, const CGCommonInviteRequest& request) {
    using enum GCCommonInviteResult::EResult;
    if (request.eType == EInvitation::pvp) return {Duels::Challenge(player, request.targetID) ? Success : Offline};
    const Avatar& me = player.avatar;
    Team* const team = TeamOf(me.AvatarID);
    if (!team || !Chat::MayAddress(me)) return {OutOfTime};
    if (!People::IsHere(request.targetID)) return {Offline};
    if (IsTaken(request.targetID, team)) return {AlreadyInTeam};
    if (team->mates.size() >= mostMates) return {TeamFull};
    if (Player* const other = Player::Find(request.targetID)) {
        if (Friends::HasBlocked(other->avatar, me.AvatarID)) return {Offline};
        const auto result = Test<GCCommonInviteResult::EResult>(other->avatar, team->levelID);
        if (result != Success) return {result};
        invitations.Add(me.AvatarID, request.targetID);
        other->Push(
            GCCommonInviteNotify{EInvitation::team, me.AvatarID, me.AvatarName(), {std::to_string(team->levelID)}});
    } else {
        Ask(player, *team, *Companions::Find(request.targetID));
    }
    return {Success};
}

/// Whatever keeps him out of the team is told by the answer to his joining.
GCResponseInviteResult ResponseInvite(Player& player, const CGResponseInviteRequest& request) {
    using enum GCResponseInviteResult::EResult;
    if (request.eRequest == EInvitation::pvp) return Duels::Answer(player, request);
    if (!invitations.Take(request.targetID, player.avatar.AvatarID)) return {OutOfTime};
    if (Player* const inviter = Player::Find(request.targetID)) {
        inviter->Push(GCResponseInviteNotify{request.eType, request.eRequest, player.avatar.AvatarName()});
    }
    if (request.eType == EAnswer::refuse) return {Success};
    Team* const team = TeamOf(request.targetID);
    if (!team) return {NoSuchTeam};
    player.Push(Join(player, *team));
    return {Success};
}

const Rules teamsRules{TeamList,    CreateTeam,   JoinTeam,     QuitTeam,      DisbandTeam,
                       KickOutTeam, StartDungeon, CommonInvite, ResponseInvite};

}  // namespace

bool Teams::Tell(const GCChatResultData& line) {
    const Team* const team = TeamOf(line.avatarID);
    if (!team) return false;
    for (Player* const mate : PlayersOf(*team)) {
        const bool isSpeaker = mate->avatar.AvatarID == line.avatarID;
        if (!isSpeaker && !Friends::HasBlocked(mate->avatar, line.avatarID)) mate->Push(line);
    }
    return true;
}

void Teams::Invite(Player& player, const Avatar& companion, int levelID) {
    if (!IsTaken(companion.AvatarID)) Found(companion.AvatarID, levelID);
    invitations.Add(companion.AvatarID, player.avatar.AvatarID);
    player.Push(
        GCCommonInviteNotify{EInvitation::team, companion.AvatarID, companion.AvatarName(), {std::to_string(levelID)}});
}

void Teams::Advertise(const Player& player) {
    Team* const team = TeamOf(player.avatar.AvatarID);
    if (!team || team->mates.size() >= mostMates) return;
    const auto& all = Companions::All();
    const auto comer = std::ranges::find_if(all, [&](const People::Person& each) {
        return People::IsHere(each->AvatarID) && !IsTaken(each->AvatarID) &&
               each->GetLevel() >= LevelOf(*team).avatarLevel;
    });
    if (comer != all.end()) AddCompanion(*team, **comer);
}

void Teams::Won(Player& player) {
    Team* const team = TeamOf(player.avatar.AvatarID);
    if (!team || team->sent.erase(player.avatar.AvatarID) == 0) return;
    const bool isLast = !IsFighting(*team);
    for (const std::int64_t mate : std::vector(team->mates)) {
        const People::Person companion = Companions::Find(mate);
        if (!companion) continue;
        Mail::Send(player, {"mail_thanks", "mail_thanks_text",
                            fmt::format("{}:1", InitValueDefs::cRestoreInBattleItemID), companion->AvatarName()});
        if (isLast) Remove(*team, mate);
    }
}

void Teams::Leave(const Player& player) {
    const std::int64_t me = player.avatar.AvatarID;
    invitations.Withdraw(me);
    if (Team* const team = TeamOf(me)) Remove(*team, me, IsFighting(*team, me) ? EUpdate::Escape : EUpdate::Quit);
}
