// Chat, friends, mail, invitations and teams.
#include "core/EventDefs.h"
#include "core/Events.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

void TakeChat(const GCChatResultData& line) {
    AAvatarClient& me = myAvatar();
    if (line.eChannle == CGChatRequestData::EChannel::personal) {
        if (line.receiverID == me.AvatarID) {
            me.friendComponentClient.AddContact(line.avatarID, line.sAvatarName);
        } else if (line.avatarID == me.AvatarID) {
            me.friendComponentClient.AddContact(line.receiverID, line.receiverName);
        }
    }
    me.chatManagerClient.OnAddChatCell(line);
}

void TellChat(const GCChatResultData& line) {
    TakeChat(line);
    ChatEvent event;
    event.eChannel = int(line.eChannle);
    event.sContent = line.sContent;
    event.avatarID = line.avatarID;
    event.sSenderName = line.sAvatarName;
    event.sReceiverName = line.receiverName;
    event.receiverID = line.receiverID;
    EventListener::Instance().DispatchEvent(event);
}

void TakeFriendChat(const GCFriendChatResult& line) {
    // Both sides keep it under the other one's name.
    const bool isMine = line.senderID == myAvatar().AvatarID;
    Raise(EventDefs::FriendChatEvent,
          myAvatar().friendComponentClient.OnAddFriendChatHistory(
              isMine ? line.receiverID : line.senderID,
              {line.senderID, line.senderName, line.receiveTime, line.receiverID, line.content}));
}

void TakeFriend(const GCAddFriendResult& result) {
    if (!result.newFriend) return;
    AFriendComponent& friends = myAvatar().friendComponentClient;
    friends.RemoveFriend(result.newFriend->avatarID);
    friends.AddFriend(*result.newFriend);
    Raise(EventDefs::AddFriendEvent, *result.newFriend);
    CommonTip(result.newFriend->eType == FriendCell::EType::Friend ? "addFriendSuccess" : "addBlackSuccess");
}

/// A tip whose key begins so and ends with the name of the code.
template <class Result>
std::function<void(const Result&)> NameTip(const char* start) {
    return [start](const Result& result) { CommonTip(start + NameOrNumber(result.eResult)); };
}

void TellRefusal(const GCResponseInviteNotify& notify) {
    if (notify.eRequestResult != CGResponseInviteRequest::EType::refuse) return;
    PlayerTip(notify.eInviteType == CGCommonInviteRequest::EType::team ? "refuseTeam" : "refusePvp", notify.avatarName);
}

void TakeNewTeam(const GCCreateTeamResult& result) {
    ATeamManagerClient& team = myAvatar().teamManagerClient;
    team.teamID = result.iTeamID;
    team.iTeamleaderAvatarID = result.iTeamleaderID;
    team.levelID = result.levelID;
    team.AddTeamMateData(myAvatar().ToTeammateData());
    Raise(EventDefs::CreateTeamEvent);
    CommonTip("createTeamSuccess");
}

void TakeJoinedTeam(const GCJoinTeamResult& result) {
    ATeamManagerClient& team = myAvatar().teamManagerClient;
    team.teamID = result.iTeamID;
    team.levelID = result.iLevelID;
    for (const GCTeammateData& mate : result.lTeammates) team.AddTeamMateData(mate);
    team.iTeamleaderAvatarID = result.iTeamLeaderAvatarID;
    Raise(EventDefs::JoinTeamEvent);
    Raise(EventDefs::UpdateTeamEvent);
}

/// Whom the server refuses is still in his team.
template <class Result>
void LeaveTeam(const Result& result) {
    if (!result.bSuccess) return CommonTip("SystemError");
    myAvatar().teamManagerClient.OnQuitTeam();
}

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
            if (const auto mate = team.OnGetTeammate(notify.avatarID)) Raise(EventDefs::TeammateEscapeEvent, mate);
            [[fallthrough]];
        case Quit:
            if (isMe) {
                team.OnQuitTeam();
                break;
            }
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

void OnlineSubsystem::HandleSocial() {
    On<GCChatResultData>().When({{"Success", TellChat},
                                 {"TooLong", "tooLongChat"},
                                 {"Offline", "chatTargetOffline"},
                                 {"Forbidden", "forbiddenChat"},
                                 {"NotInTeam", "chatNotInTeam"},
                                 {"InCold", "chatInCold"},
                                 {"NotInGild", "chatNotInGild"}});

    On<GCFriendListResult>()
        .Do([](const GCFriendListResult& result) {
            for (const FriendCell& cell : result.friends) myAvatar().friendComponentClient.AddFriend(cell);
        })
        .Raise(EventDefs::FriendListEvent);
    On<GCFriendStatusNotify>().Do([](const GCFriendStatusNotify& notify) {
        if (!notify.friend_) return;
        myAvatar().friendComponentClient.UpdateFriend(*notify.friend_);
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
    On<GCDeleteFriendResult>()
        .Do([](const GCDeleteFriendResult& result) { myAvatar().friendComponentClient.RemoveFriend(result.targetID); })
        .When({{"Success", Event(EventDefs::DeleteFriendEvent, &GCDeleteFriendResult::targetID)}})
        .When({{"Success", "deleteFriendSuccess"}, {"NotYourFriend", "notFriend"}, {"NotInBlack", "notInBlack"}});
    On<GCFriendChatResult>().When({{"Success", TakeFriendChat},
                                   {"Offline", "chatTargetOffline"},
                                   {"TooLong", "tooLongChat"},
                                   {"YouAreInBlack", "youAreInBlack"}});

    On<GCSelectMailListResult>()
        .Do([](const GCSelectMailListResult& result) {
            myAvatar().mailComponentClient.OnReceiveMails(MailConstDefine::EMailType(result.iType), result.vMailInfos);
        })
        .Raise(EventDefs::MailListEvent);
    On<GCSelectMailResult>().WhenNumber<MailConstDefine::ESelectResult>(
        &GCSelectMailResult::iResult,
        {{"SelectSucc", [](const GCSelectMailResult& result) { Raise(EventDefs::SelectMailEvent, result); }}});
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
    On<GCNewMailNotify>().Do([](const GCNewMailNotify& notify) {
        AClientApis::SelectMailListRequest(MailConstDefine::EMailType(notify.iType));
    });

    On<GCCommonInviteResult>().When({{"Success", "inviteSend"}, {"Offline", "chatTargetOffline"}},
                                    {NameTip<GCCommonInviteResult>("invite")});
    On<GCCommonInviteNotify>().Do([](const GCCommonInviteNotify& notify) {
        Raise(EventDefs::CommonIniviteEvent, myAvatar().OnAddCommonInvite(notify));
    });
    On<GCResponseInviteResult>().When(
        {{"Success", [] {}}, {"OutOfTime", "outOfTime"}, {"Offline", "chatTargetOffline"}},
        {NameTip<GCResponseInviteResult>("")});
    On<GCResponseInviteNotify>().Do(TellRefusal);

    On<GCCreateTeamResult>().When({{"Success", TakeNewTeam}}, {NameTip<GCCreateTeamResult>("")});
    On<GCJoinTeamResult>().When({{"Success", TakeJoinedTeam}}, {NameTip<GCJoinTeamResult>("")});
    On<GCTeamListResult>().Raise(EventDefs::TeamListEvent, &GCTeamListResult::lTeams);
    On<GCQuitTeamResult>().Do(LeaveTeam<GCQuitTeamResult>).Raise(EventDefs::UpdateTeamEvent);
    On<GCDisbandTeamResult>().Do(LeaveTeam<GCDisbandTeamResult>).Raise(EventDefs::DisbandTeamEvent);
    On<GCTeamUpdateNotify>().Do(TakeTeamUpdate);
    On<GCTeamleaderChangedNotify>().Do([](const GCTeamleaderChangedNotify& notify) {
        myAvatar().teamManagerClient.iTeamleaderAvatarID = notify.leaderAvatarID;
        Raise(EventDefs::UpdateTeamEvent);
    });
    On<GCStartDungeonResult>().When({{"Success", [](const GCStartDungeonResult& result) {
                                          AClientApis::EnterLevelRequest(result.levelID, false);
                                          myAvatar().teamManagerClient.Clear();  // some may have left since
                                          myAvatar().teamManagerClient.AddTeammates(result.lTeammates);
                                      }}});
}
