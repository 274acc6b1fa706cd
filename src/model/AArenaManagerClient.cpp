#include "model/AArenaManagerClient.h"

#include "core/InitValueDefs.h"
#include "model/AAvatarClient.h"

using namespace ParamNameDefs;

AArenaManagerClient& AArenaManagerClient::Instance() {
    static AArenaManagerClient instance;
    return instance;
}

int AArenaManagerClient::GetColdTimeSeconds() const {
    return int(AGameClient::myAvatar().GetInt64ParamValue(ArenaCoolDown) - ATimeManagerClient::TotalSeconds() +
               InitValueDefs::ARENA_CHALLENGE_COOLDOWN_TIME);
}

int AArenaManagerClient::GetValidChallengeNum() const {
    const AAvatarClient& me = AGameClient::myAvatar();
    return me.GetIntParamValue(ArenaBuyNum) - me.GetIntParamValue(ArenaChallengeNum) +
           InitValueDefs::ARENA_VALID_CHALLENGE_NUM;
}
