/*
 * Runs the team screen, which shows either a paged list or the player's own team, depending on
 * whether the team manager has him in one. The list holds teams to join, or levels when he wants
 * to create a team or search for one. Team actions go out as requests, and nothing here changes
 * the team itself: the events that follow bring a new list or have the page drawn again from the
 * manager. The open type, the target level and the listed level are shared by the request, the
 * filter on its reply and the drawing, so they must be set before a list is asked for.
 */
#include "ui/screens/company/UI_Team.h"

#include "actors/ModelManager.h"
#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/typeParser.h"
#include "data/ChatLink.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"
#include "net/AClientApis.h"
#include "results/Tips.h"
#include "scene/Data_Body.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/levels/UI_LevelChoice.h"

namespace {

// The page size serves levels and teams alike, as both go through the same pager. The other number
// is also the count of places on the team page, where missing mates become empty slots.
constexpr int rows = 6, mostMates = 3;
// The first entry is also the tab to which TeamCb falls back, so the order matters.
constexpr std::pair<const char*, LvSubType> toggles[] = {{"btnToggle0", LvSubType::NORMAL},
                                                         {"btnToggle1", LvSubType::DEVIL}};

ATeamManagerClient& Team() { return Me().teamManagerClient; }
const LevelAStruct* LevelOf(int id) { return TemplateLevelA::Instance().GetLevelAByID(id); }

// Levels and teams share these rows. For a level the leader's column takes its expected fighting
// capacity and the mates stay empty. The button is given as a text key, not as words.
void FillRow(const Cell& row, const LevelAStruct& level, std::string leader, std::string mates, const char* button) {
    row.SetText("Label_level", std::to_string(level.avatarLevel));
    row.SetText("Label_time", level.levelASubLevelName);
    row.SetText("Label_leader", std::move(leader));
    row.SetText("Label_jindu", std::move(mates));
    row.SetText("Table_Goto", GetText(button));
}

}  // namespace

void UI_Team::FirstFrame() {
    for (const auto& [name, type] : toggles) OnClick(name, &UI_Team::ToggleLevelType, int(type));
    OnClick("btnCreate", &UI_Team::OnCreate);
    OnClick("btnSearch", &UI_Team::OnTeamSearch);
    OnClick("btnStart", &UI_Team::OnStartDungeon);
    OnClick("btnInvite", &UI_Team::OnTeamInvite);
    OnClick("btnCloseTeam", &UI_Team::OnLeaveTeam);
    OnClick("btnDisband", &UI_Team::OnDisbandTeam);
    OnChange<UI_Pager>("Pages", &UI_Team::Refresh);
    Listen(EventDefs::TeamListEvent, &UI_Team::TeamListCb);
    for (const auto& event : {EventDefs::CreateTeamEvent, EventDefs::JoinTeamEvent, EventDefs::UpdateTeamEvent,
                              EventDefs::DisbandTeamEvent}) {
        Listen(event, &UI_Team::TeamCb);
    }
    Listen(EventDefs::ParamUpdateEvent, &UI_Team::Refresh);
    Refresh();
    // A level to go to may have been put on the node by whoever opened the screen. Zero stands for
    // none.
    const engine::Ref<Data_Base> target = node.Get<Data_Base>();
    targetLevel = target ? target->Id : 0;
    // With a team already there is no list to fill, so none is asked for.
    if (Team().InTeam()) return;
    if (targetLevel > 0) {
        MatchTarget();
    } else {
        ToggleLevelType(curLevelType);
    }
}

// ---- which teams there are

/// The player wants to go there with others, whoever they are.
void UI_Team::MatchTarget() {
    const LevelAStruct* const level = LevelOf(targetLevel);
    if (!level) return;
    curLevelType = level->levelABattleStyle;
    // A type without a tab, such as ELITE, sets both toggles to false.
    for (const auto& [name, type] : toggles) Find<UIToggle>(name)->SetValue(int(type) == curLevelType);
    // TeamListCb acts on this flag when the teams arrive, so it is set before they are asked for.
    isMatching = true;
    AskForTeams(targetLevel);
    Refresh();
}

// Choosing a tab gives up the target level, so OnCreate offers the list of levels from then on. It
// also calls off a match that still waits for its reply, which then merely fills the list. The
// page goes back to the first because the new list may be shorter.
void UI_Team::ToggleLevelType(int type) {
    curLevelType = type;
    targetLevel = 0;
    isMatching = false;
    Find<UI_Pager>("Pages")->SetPage(0);
    AskForTeams(0);
    Refresh();
}

/// Without a level those of the type that is open.
void UI_Team::AskForTeams(int levelID) {
    listedLevel = levelID;
    // No list is not the same as an empty one: until a reply comes, ShowTeams shows no rows and
    // does not claim that there are no teams.
    lTeamList.reset();
    SendTeamListRequest();
}

void UI_Team::SendTeamListRequest() {
    // A listed level takes the place of the type, which is then sent as 0. The method hands itself
    // over for the repeat and reads the fields anew, so a repeat asks for what is wanted by then.
    AskAgainUnless(AClientApis::TeamListRequest(listedLevel > 0 ? 0 : curLevelType, listedLevel),
                   &UI_Team::SendTeamListRequest);
}

/// An answer may be late, and about what was asked before.
void UI_Team::TeamListCb(const std::vector<TeamListData>& teams) {
    lTeamList = teams;
    // What stays must fit the present question: with listed level 1203 only its teams, with 0
    // those whose level has the open type. Teams of unknown levels go too, and ShowTeams relies on
    // that.
    std::erase_if(*lTeamList, [this](const TeamListData& team) {
        const LevelAStruct* const level = LevelOf(team.levelID);
        return !level || (listedLevel > 0 ? team.levelID != listedLevel : level->levelABattleStyle != curLevelType);
    });
    // Reading the flag clears it, so one reply at most makes or joins a team unasked. No team for
    // the target creates one, a single team is joined, and among several the player chooses from
    // the list.
    if (std::exchange(isMatching, false)) {
        if (lTeamList->empty()) {
            AClientApis::CreateTeamRequest(targetLevel, "");
        } else if (lTeamList->size() == 1) {
            JoinTeam(lTeamList->front().teamID);
        }
    }
    Refresh();
}

/// Whoever has a team no more looks for another one. Elite levels have no tab: then it is the first.
void UI_Team::TeamCb() {
    if (Team().InTeam()) return Refresh();
    const auto& [firstTab, firstType] = toggles[0];
    // MatchTarget can leave this type behind, as it takes over the style of whatever level was
    // given.
    if (LvSubType(curLevelType) == LvSubType::ELITE) {
        Find<UIToggle>(firstTab)->SetValue(true);
        curLevelType = int(firstType);
    }
    ToggleLevelType(curLevelType);
}

// ---- into a team

void UI_Team::OnCreate() {
    if (targetLevel > 0) {
        AClientApis::CreateTeamRequest(targetLevel, "");
    } else {
        // Without a target the button switches: from the teams it opens the levels to create for,
        // and from either kind of level list it leads back to the teams.
        SetMode(!mCreating && !bSearching, false);
    }
}

// The creating mode is kept underneath. While both are set searching wins, in ChooseLevel as on
// the buttons of the rows, and ending the search returns to the levels for creating.
void UI_Team::OnTeamSearch() { SetMode(mCreating, !bSearching); }

void UI_Team::SetMode(bool isCreating, bool isSearching) {
    mCreating = isCreating;
    bSearching = isSearching;
    Find<UI_Pager>("Pages")->SetPage(0);
    Refresh();
}

void UI_Team::ChooseLevel(int levelID) {
    if (bSearching) {
        // The old list is dropped here first, so the Refresh within SetMode can't show its teams
        // under the new level.
        AskForTeams(levelID);
        SetMode(false, false);
    } else {
        AClientApis::CreateTeamRequest(levelID, "");
    }
}

void UI_Team::JoinTeam(int teamID) { AClientApis::JoinTeamRequest(teamID, ""); }

// ---- his own

void UI_Team::OnStartDungeon() { AClientApis::StartDungeonRequest(); }

void UI_Team::OnTeamInvite() {
    const LevelAStruct* const level = LevelOf(Team().levelID);
    if (!level) return;
    const std::string name = level->displayColoredName(nullptr, false);
    const std::string words = TemplateLocalText::Format("teamInviteChat", typeParser::Trim(name));
    const std::string line = ChatLink::ToTeam(Team().teamID, words).ToLine();
    // The tip depends on what the request returns, so an invitation that was turned down isn't
    // reported as sent.
    if (AClientApis::ChatRequest(CGChatRequestData::EChannel::team, line, 0)) CommonTip("inviteSent");
}

void UI_Team::OnInvite() { Factory_UI::CreateUI(E_UIFriend); }

/// An empty place is for a friend.
void UI_Team::OnSlot(std::int64_t mate) {
    if (mate <= 0) return OnInvite();
    // The slot keeps the id from when it was drawn, and the mate may have left since. He is looked
    // up in the present team, and if he is gone no question appears.
    const auto& mates = Team().teamMates();
    const auto his = std::ranges::find(mates, mate, &GCTeammateData::iAvatarID);
    if (his == mates.end()) return;
    // The id travels with the question, so a yes removes the mate who was named even if the places
    // have changed meanwhile.
    UI_SystemTip::CreateTip(TemplateLocalText::Format("team_remove_question", PlainName(his->sAvatarName)),
                            {*this, &UI_Team::KickOut, mate});
}
void UI_Team::KickOut(std::int64_t mate) { AClientApis::KickOutTeamRequest(mate); }

void UI_Team::OnLeaveTeam() { UI_SystemTip::CreateTip(GetText("quitTeamConfirm"), {*this, &UI_Team::LeaveTeam}); }
void UI_Team::LeaveTeam() { AClientApis::QuitTeamRequest(); }
void UI_Team::OnDisbandTeam() {
    UI_SystemTip::CreateTip(GetText("disbandTeamConfirm"), {*this, &UI_Team::DisbandTeam});
}
void UI_Team::DisbandTeam() { AClientApis::DisbandTeamRequest(); }

// ---- what is shown

void UI_Team::Refresh() {
    SetText("labelEnergy", fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), Me().GetFullEnergy()));
    // Both pages follow the same state, so one is shown and the other hidden on each call.
    Show("ListPage", !Team().InTeam());
    Show("TeamPage", Team().InTeam());
    if (Team().InTeam()) {
        RefreshMyTeam();
    } else {
        ShowList();
    }
}

void UI_Team::ShowList() {
    const bool hasLevels = mCreating || bSearching;
    const LevelAStruct* const target = LevelOf(targetLevel);
    // The text keys are built from the type: 1 gives levelTypeName1 and levelCost1.
    SetText("labelEnergyCost",
            TemplateLocalText::Format("levelEnergyCost", GetText(fmt::format("levelTypeName{}", curLevelType)),
                                      GetText(fmt::format("levelCost{}", curLevelType))));
    SetText("labelSearchLevelName", target ? GetText("searchingLevel") + target->levelASubLevelName : "");
    SetText("labelTitle", GetText(hasLevels ? "teamTitle1" : "teamTitle0"));
    SetText("btnCreate", GetText(hasLevels ? "00_NoticePanel_00" : "createTeam"));
    Show("labelLevelsHead", hasLevels);
    Show("labelTeamsHead", !hasLevels);
    SetText("labelNoTeam", GetText(hasLevels ? "level_none" : "team_none"));
    if (hasLevels) {
        ShowLevels();
    } else {
        ShowTeams();
    }
}

void UI_Team::ShowLevels() {
    std::vector<const LevelAStruct*> levels;
    for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) {
        if (level.levelABattleStyle == curLevelType && UI_LevelChoice::IsUnlocked(level)) levels.push_back(&level);
    }
    Show("labelNoTeam", levels.empty());
    const auto page = Find<UI_Pager>("Pages")->PageOf(levels, rows);
    FillList("labelGroup", page, [this](const Cell& row, const LevelAStruct* level) {
        FillRow(row, *level, std::to_string(level->exceptedFightingCapacity), "",
                bSearching ? "searchTeam" : "createTeam");
        OnClick(row, "Table_Goto", &UI_Team::ChooseLevel, level->levelAID);
    });
}

void UI_Team::ShowTeams() {
    const std::vector<TeamListData> teams = lTeamList.value_or(std::vector<TeamListData>());
    // This needs a reply that left no teams. While one is awaited the label stays hidden.
    Show("labelNoTeam", lTeamList && teams.empty());
    const auto page = Find<UI_Pager>("Pages")->PageOf(teams, rows);
    FillList("labelGroup", page, [this](const Cell& row, const TeamListData& team) {
        // The level can be dereferenced without a check because TeamListCb kept only teams whose
        // level is known.
        FillRow(row, *LevelOf(team.levelID), PlainName(team.teamLeaderName),
                fmt::format("{}/{}", team.teamMateCount, mostMates), "joinTeam");
        OnClick(row, "Table_Goto", &UI_Team::JoinTeam, team.teamID);
    });
}

/// The leader first, and a place for each who could still come.
void UI_Team::RefreshMyTeam() {
    const GCTeammateData* const leader = Team().teamleader();
    const LevelAStruct* const level = LevelOf(Team().levelID);
    const int power = Me().GetFightPower();
    SetText("labelTitle", GetText("teamTitle0"));
    SetText("labelTeamName", TemplateLocalText::Format("teamName", leader ? PlainName(leader->sAvatarName) : ""));
    SetText("labelCurLevel", level ? level->displayColoredName(&power, true) : "");
    for (const char* const button : {"btnInvite", "btnStart", "btnDisband"}) Show(button, Team().ImTeamleader());
    // The leader's place is taken even if he isn't known, and then it is empty. The loop leaves
    // him out because the mates may include him.
    std::vector<const GCTeammateData*> mates{leader};
    for (const GCTeammateData& mate : Team().teamMates()) {
        if (!leader || mate.iAvatarID != leader->iAvatarID) mates.push_back(&mate);
    }
    // The places added are null, which ShowMate draws as empty: a leader and one mate give leader,
    // mate, null.
    mates.resize(mostMates);
    FillList("Mates", mates,
             [&](const Cell& slot, const GCTeammateData* mate) { ShowMate(slot, mate, mate && mate == leader); });
}

// Null means an empty place. Every text is set in that case too, so a slot that held someone
// doesn't keep his name or power.
void UI_Team::ShowMate(const Cell& slot, const GCTeammateData* mate, bool isLeader) {
    const bool isMe = mate && mate->iAvatarID == Me().AvatarID;
    slot.Root().name = "Mate-" + (mate ? mate->sAvatarName : "");
    slot.SetText("Name", mate ? (isMe ? "[00ff00]" : "") + PlainName(mate->sAvatarName) : "");
    slot.SetText("Level", mate ? LevelMark(mate->iAvatarLevel) : "");
    slot.SetText("FightPower", mate ? fmt::format("{}:{}", GetText("zhandouli"), mate->iAvatarFightPower) : "");
    // Only the leader gets this button, and not on his own place. It removes a mate or, on an
    // empty place, invites a friend; the id 0 tells OnSlot which.
    slot.Show("Slot", Team().ImTeamleader() && !isLeader);
    slot.SetText("Slot", GetText(mate ? "kickOut" : "inviteFriend"));
    OnClick(slot, "Slot", &UI_Team::OnSlot, mate ? mate->iAvatarID : 0);

    const engine::Ref<engine::Node> model = slot.Find("Model");
    // The old figure goes before the return for empty places, or whoever left would still stand
    // there.
    if (model->ChildCount() > 0) engine::Destroy(model->Child(0));
    if (!mate) return;
    std::vector<int> worn = mate->args;
    // A mate may come with fewer than three values. Zeros fill the rest, so the three reads below
    // stay in range.
    worn.resize(3);
    ModelManager::InitModelWithSuit(model, {mate->iAvatarContentID, worn[0], worn[1], worn[2]});
}
