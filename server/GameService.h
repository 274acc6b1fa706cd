// The game server: one player at his avatar list, and then in the world.
#pragma once

#include "Accounts.h"
#include "City.h"
#include "Session.h"

class GameService : public Session, City::Witness {
public:
    GameService(Accounts& accounts, City& city);
    ~GameService() override { LeaveCity(); }

private:
    void OnOpen() override;
    void See(const GCMoveResultData& move) override { Push(move); }

    GCEnterGameResultData EnterGame(const CGEnterGameRequestData& request);
    GCHeartBeatResultData HeartBeat(const CGHeartBeatRequestData&) { return {}; }
    GCServerTimeResultData ServerTime(const CGServerTimeRequestData&);
    GCCreateAvatarResultData CreateAvatar(const CGCreateAvatarRequestData& request);
    GCDeleteAvatarResult DeleteAvatar(const CGDeleteAvatarRequest& request);
    GCSelectAvatarResultData SelectAvatar(const CGSelectAvatarRequestData& request);
    GCReturnAvatarPanelResultData ReturnAvatarPanel(const CGReturnAvatarPanelRequestData&);

    GCMoveResultData Move(const CGMoveRequestData& request);
    GCEnterLevelResult EnterLevel(const CGEnterLevelRequest& request);
    GCSellPropResultData SellProp(const CGSellPropRequestData& request);

    GCSuitListResult SuitList(const CGSuitListRequest&) { return {}; }
    GCActivePointStatusResult ActivePointStatus(const CGActivePointStatusRequest&) { return {"|"}; }
    GCSelectMailListResult SelectMailList(const CGSelectMailListRequest& request) { return {request.iType}; }
    GCTopMyRankResult TopMyRank(const CGTopMyRankRequest& request) { return {request.eTopType}; }
    GCFriendListResult FriendList(const CGFriendListRequest&) { return {}; }

    /// Throws before an avatar is selected.
    AAvatarCommon& Me() const;
    void PushAvatars();
    void PushWorld();
    /// Tells the player what has changed of him, and keeps it.
    void PushChanges();
    void PushParams(std::vector<ParamUpdate> params);
    City::Person Place() const;

    /// The avatar stays where it is until it comes back.
    void LeaveCity();

    Accounts& accounts;
    City& city;
    std::string account;
    std::shared_ptr<AAvatarCommon> avatar;  // the one that was selected
};
