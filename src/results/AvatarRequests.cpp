/*
 * Sends requests that need something from the player's avatar, and turns some down before anything
 * goes out. The methods read myAvatar() to check or complete the arguments, then hand the record
 * to the net layer. An arena challenge also marks the avatar as fighting, and that mark is shared
 * with the code that takes the server's answer.
 */
#include "results/AvatarRequests.h"

#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/arena.h"
#include "protocol/friends.h"
#include "protocol/signin.h"
#include "protocol/suits.h"
#include "results/FightResults.h"

using AGameClient::myAvatar;
using net::Call;

bool AClientApis::SelectAvatarRequest(std::int64_t iAvatarID) {
    static std::int64_t selectedAvatarID = 0;
    // An id of 0 keeps the remembered one: 7 and then 0 both select 7.
    if (iAvatarID != 0) selectedAvatarID = iAvatarID;
    bAutoConnectingGameServer = false;
    if (!net::CallOrEnd(CGSelectAvatarRequestData{selectedAvatarID})) return false;
    // Comes after the call has succeeded, so a failed one leaves the present avatar as it was.
    AGameClient::InitMyAvatar(selectedAvatarID, {}, 0);
    return true;
}

bool AClientApis::EquipSuitRequest(int iSuitContentID) {
    const ASuitComponent& suits = myAvatar().suitComponentClient;
    // False therefore means "already worn" as well as "not sent".
    if (iSuitContentID == suits.curSuitID1() || iSuitContentID == suits.curSuitID2()) return false;
    return net::CallOnce(CGEquipSuitRequest{iSuitContentID});
}

bool AClientApis::CombatActionRequest(CGCombatActionRequest::EType eType, int skillID, std::int64_t targetID,
                                      const std::vector<int>& iargs, const std::vector<float>& fargs,
                                      const std::vector<std::int64_t>& i64args) {
    return Call(CGCombatActionRequest{.eType = eType,
                                      .skillID = skillID,
                                      .targetID = targetID,
                                      .iargs = iargs,
                                      .fargs = fargs,
                                      .attackerID = myAvatar().AvatarID,
                                      .i64args = i64args});
}

bool AClientApis::ArenaChallenge(std::int64_t targetID) {
    using enum ArenaChallengeResult::EChallengeResult;
    AAvatarClient& me = myAvatar();
    // The checks go from cheap to costly, and a refusal is told through the same codes that the
    // server answers with.
    if (targetID <= 0) {
        TellArenaChallenge(SystemError);
    } else if (me.eCombatType == ECombatType::Arena) {
        TellArenaChallenge(InCombat);
    } else if (me.GetIntParamValue(ParamNameDefs::ArenaRank) == 0) {
        TellArenaChallenge(InvalidRank);
    } else if (net::Pay(ArenaChallengeRequest{targetID}, [] { myAvatar().eCombatType = ECombatType::None; })) {
        // Until this is set back to None, a further challenge ends in InCombat.
        me.eCombatType = ECombatType::Arena;
        return true;
    }
    return false;
}

bool AClientApis::UserResponseRequest(const std::vector<std::string>& responses) {
    // The avatar's name and id take the first two places, so the player's own words begin at index
    // 2.
    CGUserResponseRequest request{{myAvatar().AvatarName(), std::to_string(myAvatar().AvatarID)}};
    request.lResponses.insert(request.lResponses.end(), responses.begin(), responses.end());
    return Call(request);
}

void AClientApis::FriendListOnce() {
    bool& isRequested = myAvatar().friendComponentClient.bRequested;
    // A request that fails leaves the flag false, so the next call tries again.
    if (!isRequested) isRequested = FriendListRequest();
}
