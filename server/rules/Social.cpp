#include "Rules.h"

namespace {

GCFriendListResult FriendList(Player&, const CGFriendListRequest&) { return {}; }
GCSelectMailListResult SelectMailList(Player&, const CGSelectMailListRequest& request) { return {request.iType}; }
GCTopMyRankResult TopMyRank(Player&, const CGTopMyRankRequest& request) { return {request.eTopType}; }

const Rules rules{FriendList, SelectMailList, TopMyRank};

}  // namespace
