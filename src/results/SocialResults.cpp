// Chat, friends, mail, invitations and teams.
#include "core/EventDefs.h"
#include "core/Events.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/friends.h"
#include "protocol/invitations.h"
#include "protocol/mail.h"
#include "protocol/teams.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

using EChannel = CGChatRequestData::EChannel;

/// What two say to each other is one conversation, whichever way it comes. Both keep it under the other one's name.
void TakePrivate(const GCChatResultData& line, std::int64_t time) {
    // Exactly one end of the line must be this player. A line to oneself matches at both ends, a
    // line between two others at neither, and both are dropped before the friend component is
    // touched.
    const std::int64_t me = myAvatar().AvatarID;
    if ((line.avatarID == me) == (line.receiverID == me)) return;
    // From here on the conversation is keyed by the partner. If player 1 writes to 2, or 2 writes
    // to 1, then other is 2 in both cases and the name is that of 2.
    const bool isMine = line.avatarID == me;
    const std::int64_t other = isMine ? line.receiverID : line.avatarID;
    const std::string& name = isMine ? line.receiverName : line.sAvatarName;
    AFriendComponent& friends = myAvatar().friendComponentClient;
    // The name is empty when NameOf didn't know the receiver. No nameless contact is made then,
    // but the line still goes into the history below.
    if (!name.empty()) friends.AddContact(other, name);
    Raise(EventDefs::FriendChatEvent, friends.OnAddFriendChatHistory(other, {line.avatarID, line.sAvatarName, time,
                                                                             line.receiverID, line.sContent}));
}

// The event is built from what stands last in lastLines, so the line has to be added before it. On
// an empty list back() would be undefined.
void TellLine(const GCChatResultData& line) {
    AChatManagerClient& chat = myAvatar().chatManagerClient;
    chat.OnAddChatCell(line);
    EventListener::Instance().DispatchEvent(ToEvent(line.eChannle, chat.lastLines.back().second));
}

// A personal line goes two ways: into the history with that partner, and like a line of any other
// channel into the chat manager. Its time is taken from the client's clock, whereas TakeFriendChat
// passes on the time that came with the letter.
void TakeChat(const GCChatResultData& line) {
    if (line.eChannle == EChannel::personal) TakePrivate(line, ATimeManagerClient::TotalSeconds());
    TellLine(line);
    tellClientDebugLog(line.sContent);
}

// An empty string stands for a player who is neither this one nor in the friend component.
// TakePrivate relies on that to skip the contact.
std::string NameOf(std::int64_t avatarID) {
    const AAvatarClient& me = myAvatar();
    const FriendCell* const other = me.friendComponentClient.FindFriend(avatarID);
    return avatarID == me.AvatarID ? me.AvatarName() : other ? other->avatarName : "";
}

// Recasts the letter as a successful personal line, so that it runs through the same two steps as
// chat. The receiver's name is looked up here: for a letter to this player it is his own, for one
// he sent it is the friend's. The designated initializers must keep the order in which the struct
// declares its fields.
void TakeFriendChat(const GCFriendChatResult& letter) {
    const GCChatResultData line{.eResult = GCChatResultData::EResult::Success,
                                .eChannle = EChannel::personal,
                                .sAvatarName = letter.senderName,
                                .sContent = letter.content,
                                .avatarID = letter.senderID,
                                .receiverName = NameOf(letter.receiverID),
                                .receiverID = letter.receiverID};
    TakePrivate(line, letter.receiveTime);
    TellLine(line);
}

/// Whom somebody has blocked can still speak to all others.
void TellForbidden(const GCChatResultData& result) {
    // One code has two meanings: on the personal channel the receiver has blocked this player, on
    // the others he may not speak there.
    CommonTip(result.eChannle == EChannel::personal ? "youAreInBlack" : "forbiddenChat");
}

/// What was refused stands in its field again.
template <class Result>
std::function<void(const Result&)> TellRefused(EventName<> event) {
    // The event is captured by value because the handler runs long after this call has returned.
    // It is chained with Do and not listed under a code, so it has to sort out Success by itself.
    return [event](const Result& result) {
        if (result.eResult != Result::EResult::Success) Raise(event);
    };
}

// Success doesn't say which list the player was on, so that is read from the local black list.
// This must run while his cell is still there: after RemoveFriend an unblocked player would be
// reported as a deleted friend.
void TellDeletion(const GCDeleteFriendResult& result) {
    const auto blocked = myAvatar().friendComponentClient.GetTypedFriends(FriendCell::EType::Black);
    const bool wasBlocked = std::ranges::find(blocked, result.targetID, &FriendCell::avatarID) != blocked.end();
    CommonTip(wasBlocked ? "unblockSuccess" : "deleteFriendSuccess");
}

void TakeFriend(const GCAddFriendResult& result) {
    // Without a cell there is nothing to store, so neither event nor tip follows.
    if (!result.newFriend) return;
    AFriendComponent& friends = myAvatar().friendComponentClient;
    // A cell with the same id goes first. A friend who is now being blocked is thus replaced by
    // his new cell and doesn't keep the old type beside it.
    friends.RemoveFriend(result.newFriend->avatarID);
    friends.AddFriend(*result.newFriend);
    Raise(EventDefs::AddFriendEvent, *result.newFriend);
    CommonTip(result.newFriend->eType == FriendCell::EType::Friend ? "addFriendSuccess" : "addBlackSuccess");
}

/// A tip whose key begins so and ends with the name of the code.
template <class Result>
std::function<void(const Result&)> NameTip(const char* start) {
    // With the start "invite", a code that has no name and the number 7 gives the key "invite7".
    // The lambda keeps the bare pointer, so start must outlive the handler, as a string literal
    // does.
    return [start](const Result& result) { CommonTip(start + NameOrNumber(result.eResult)); };
}

// Any answer but a refusal is passed over here. Every invitation type other than team is worded as
// a refused duel.
void TellRefusal(const GCResponseInviteNotify& notify) {
    if (notify.eRequestResult != CGResponseInviteRequest::EType::refuse) return;
    PlayerTip(notify.eInviteType == CGCommonInviteRequest::EType::team ? "refuseTeam" : "refusePvp", notify.avatarName);
}

// The founder is the one mate to enter, so his data is made from the avatar itself. The event
// comes after all fields are set, so listeners find the team complete.
void TakeNewTeam(const GCCreateTeamResult& result) {
    ATeamManagerClient& team = myAvatar().teamManagerClient;
    team.teamID = result.iTeamID;
    team.SetTeamleader(result.iTeamleaderID);
    team.levelID = result.levelID;
    team.AddTeamMateData(myAvatar().ToTeammateData());
    Raise(EventDefs::CreateTeamEvent);
    CommonTip("createTeamSuccess");
}

void TakeJoinedTeam(const GCJoinTeamResult& result) {
    ATeamManagerClient& team = myAvatar().teamManagerClient;
    team.teamID = result.iTeamID;
    team.levelID = result.iLevelID;
    // The mates are entered before the leader is named, and both events wait until the whole team
    // stands.
    for (const GCTeammateData& mate : result.lTeammates) team.AddTeamMateData(mate);
    team.SetTeamleader(result.iTeamLeaderAvatarID);
    Raise(EventDefs::JoinTeamEvent);
    Raise(EventDefs::UpdateTeamEvent);
}

// Takes no result, so that it can serve as handler for quitting and as a step of DisbandTeam.
void QuitTeam() { myAvatar().teamManagerClient.OnQuitTeam(); }

/// Whoever may not disband it is still in his team.
void DisbandTeam(const GCDisbandTeamResult& result) {
    if (!result.bSuccess) return CommonTip("SystemError");
    QuitTeam();
}

// Changes the team first, then raises one update event for whatever happened, then names the
// player concerned. The name stays empty when no such tip is due: for a disbanded team, for this
// player's own exit, and for a Join that brings no mate.
void TakeTeamUpdate(const GCTeamUpdateNotify& notify) {
    using enum GCTeamUpdateNotify::EUpdateType;
    AAvatarClient& me = myAvatar();
    ATeamManagerClient& team = me.teamManagerClient;
    const bool isMe = notify.avatarID == me.AvatarID;
    std::string name;
    switch (notify.updateType) {
        case Join:
            if (!notify.mate) break;
            team.AddTeamMateData(*notify.mate);
            name = notify.mate->sAvatarName;
            break;
        case Escape:
            // The event needs the mate's data, so it is raised while he is still in the list. The
            // rest of an escape is the same as quitting.
            if (const auto mate = team.OnGetTeammate(notify.avatarID)) Raise(EventDefs::TeammateEscapeEvent, mate);
            [[fallthrough]];
        case Quit:
            if (isMe) {
                team.OnQuitTeam();
                break;
            }
            // The notice carries his id, and his name is known from the list alone. It has to be
            // copied before the removal: if mate 7 is called Ann, "Ann" is kept, 7 is removed, and
            // the tip "leaveteam" names her.
            for (const GCTeammateData& mate : team.teamMates()) {
                if (mate.iAvatarID == notify.avatarID) name = mate.sAvatarName;
            }
            team.RemoveTeamMateData(notify.avatarID);
            break;
        case Disband: team.OnQuitTeam(); break;
    }
    if (isMe) CommonTip("youarekicked");
    Raise(EventDefs::UpdateTeamEvent);
    if (!name.empty()) PlayerTip(notify.updateType == Join ? "jointeam" : "leaveteam", name);
}

}  // namespace

// Ties each social result to what it does. A table entry pairs the name of a code with either the
// key of a tip or a function to run, so a renamed code must be renamed here too. The links of a
// chain stand in the order in which they have to run.
void OnlineSubsystem::HandleSocial() {
    On<GCChatResultData>()
        .When({{"Success", TakeChat},
               {"TooLong", "tooLongChat"},
               {"Offline", "chatTargetOffline"},
               {"Forbidden", TellForbidden},
               {"NotInTeam", "chatNotInTeam"},
               {"InCold", "chatInCold"},
               {"NotInGild", "chatNotInGild"}})
        .Do(TellRefused<GCChatResultData>(EventDefs::ChatRefusedEvent));

    // The event follows once after the loop, so a long list causes one redraw and not one for each
    // friend.
    On<GCFriendListResult>()
        .Do([](const GCFriendListResult& result) {
            for (const FriendCell& cell : result.friends) myAvatar().friendComponentClient.AddFriend(cell);
        })
        .Raise(EventDefs::FriendListEvent);
    On<GCFriendStatusNotify>().Do([](const GCFriendStatusNotify& notify) {
        if (!notify.friend_) return;
        myAvatar().friendComponentClient.UpdateFriend(*notify.friend_);
        // Listeners get the id alone and look the player up, so the update has to precede the
        // event.
        Raise(EventDefs::UpdateFriendEvent, notify.friend_->avatarID);
    });
    On<GCAddFriendResult>().When({{"Success", TakeFriend},
                                  {"Offline", "chatTargetOffline"},
                                  {"AlreadyInFriend", "alreadyFriend"},
                                  {"AlreadyInBlack", "alreadyBlack"},
                                  {"TooManyFriend", "tooManyFriends"},
                                  {"TooManyBlack", "tooManyBlack"},
                                  {"InvalidDisplayID", "invalidID"},
                                  {"InvalidName", "invalidFriendName"}});
    // The order matters. TellDeletion still needs the cell, then it is removed, and the event
    // comes last so that listeners no longer find him. The removal isn't tied to a code: after
    // "NotYourFriend" or "NotInBlack" the local cell goes as well.
    On<GCDeleteFriendResult>()
        .When({{"Success", TellDeletion}, {"NotYourFriend", "notFriend"}, {"NotInBlack", "notInBlack"}})
        .Do([](const GCDeleteFriendResult& result) { myAvatar().friendComponentClient.RemoveFriend(result.targetID); })
        .When({{"Success", Event(EventDefs::DeleteFriendEvent, &GCDeleteFriendResult::targetID)}});
    On<GCFriendChatResult>()
        .When({{"Success", TakeFriendChat},
               {"Offline", "chatTargetOffline"},
               {"TooLong", "tooLongChat"},
               {"YouAreInBlack", "youAreInBlack"}})
        .Do(TellRefused<GCFriendChatResult>(EventDefs::FriendChatRefusedEvent));

    On<GCSelectMailListResult>()
        .Do([](const GCSelectMailListResult& result) {
            myAvatar().mailComponentClient.OnReceiveMails(MailConstDefine::EMailType(result.iType), result.vMailInfos);
        })
        .Raise(EventDefs::MailListEvent);
    // The result is a plain number here, so the enumeration is given separately to supply the
    // names that the table uses.
    On<GCSelectMailResult>().WhenNumber<MailConstDefine::ESelectResult>(
        &GCSelectMailResult::iResult,
        {{"SelectSucc", [](const GCSelectMailResult& result) { Raise(EventDefs::SelectMailEvent, result); }}});
    // The local copy is deleted once the server has confirmed it. The event is the same as for a
    // fresh list, so an open list redraws in the same way.
    On<GCDeleteMailResult>().WhenNumber<MailConstDefine::EDeleteResult>(
        &GCDeleteMailResult::iResult, {{"DeleteSucc", [](const GCDeleteMailResult& result) {
                                            myAvatar().mailComponentClient.DeleteMail(
                                                MailConstDefine::EMailType(result.iType), result.iMailID);
                                            Raise(EventDefs::MailListEvent);
                                        }}});
    On<GCExtractMailAttachmentResult>().WhenNumber<MailConstDefine::EExtractResult>(
        &GCExtractMailAttachmentResult::iResult,
        {{"ExtractSucc", Event<GCExtractMailAttachmentResult>(EventDefs::MailExtractEvent)},
         {"ExtractBagFull", "bagFull"}},
        {"SystemError"});
    On<GCSendMailResult>().WhenNumber<MailConstDefine::ESendResult>(&GCSendMailResult::iResult,
                                                                    {{"SendSucc", "SendMailSucc"},
                                                                     {"SendInvalidReceiverID", "SendInvalidReceiverID"},
                                                                     {"SendInvalidSubject", "SendInvalidSubject"},
                                                                     {"SendInvalidContent", "SendInvalidContent"},
                                                                     {"SendInvalidAttachment", "SendInvalidAttachment"},
                                                                     {"SendSystemError", "SystemError"}});
    // The notice is used for its type alone. The list is requested anew, and the answer passes
    // through the handler of GCSelectMailListResult above, which stores it and raises the event.
    On<GCNewMailNotify>().Do(
        [](const GCNewMailNotify& notify) { net::CallInTurn(CGSelectMailListRequest{notify.iType}); });

    On<GCCommonInviteResult>().When({{"Success", "inviteSend"}, {"Offline", "chatTargetOffline"}},
                                    {NameTip<GCCommonInviteResult>("invite")});
    On<GCCommonInviteNotify>().Do([](const GCCommonInviteNotify& notify) {
        const bool isTeam = notify.eType == CGCommonInviteRequest::EType::team;
        PlayerTip(isTeam ? "invited_to_team" : "challenged", notify.inviterName);
        Raise(EventDefs::CommonIniviteEvent, myAvatar().OnAddCommonInvite(notify));
    });
    // Success has an empty function on purpose. Left out of the table, it would reach NameTip and
    // show a tip with the key "Success".
    On<GCResponseInviteResult>().When(
        {{"Success", [] {}}, {"OutOfTime", "outOfTime"}, {"Offline", "chatTargetOffline"}},
        {NameTip<GCResponseInviteResult>("")});
    On<GCResponseInviteNotify>().Do(TellRefusal);

    On<GCCreateTeamResult>().When({{"Success", TakeNewTeam}}, {NameTip<GCCreateTeamResult>("")});
    On<GCJoinTeamResult>().When({{"Success", TakeJoinedTeam}}, {NameTip<GCJoinTeamResult>("")});
    // The teams go straight to the listeners and aren't kept here.
    On<GCTeamListResult>().Raise(EventDefs::TeamListEvent, &GCTeamListResult::lTeams);
    On<GCQuitTeamResult>().Do(QuitTeam).Raise(EventDefs::UpdateTeamEvent);
    On<GCDisbandTeamResult>().Do(DisbandTeam).Raise(EventDefs::DisbandTeamEvent);
    On<GCTeamUpdateNotify>().Do(TakeTeamUpdate);
    On<GCTeamleaderChangedNotify>().Do([](const GCTeamleaderChangedNotify& notify) {
        myAvatar().teamManagerClient.SetTeamleader(notify.leaderAvatarID);
        Raise(EventDefs::UpdateTeamEvent);
    });
    On<GCStartDungeonResult>().When({{"Success", [](const GCStartDungeonResult& result) {
                                          AClientApis::EnterLevelRequest(result.levelID, false);
                                          // Clear must come before AddTeammates, or it would drop
                                          // the mates just entered.
                                          myAvatar().teamManagerClient.Clear();  // some may have left since
                                          myAvatar().teamManagerClient.AddTeammates(result.lTeammates);
                                      }}});
}
