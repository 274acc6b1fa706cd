#include "rules/Vip.h"

#include "Rules.h"
#include "data/Vip.h"
#include "protocol/gifts.h"
#include "rules/Gifts.h"

using namespace ParamNameDefs;

namespace {

constexpr const char* takenNote = "vipRewards";  // a bit for each level

unsigned Taken(const Avatar& avatar) {
    return avatar.notes.contains(takenNote) ? avatar.notes.at(takenNote).get<unsigned>() : 0;
}

GCFetchVipRewardResult FetchVipReward(Player& player, const CGFetchVipRewardRequest& request) {
    using enum GCFetchVipRewardResult::EResult;
    const int level = request.vipLevel;
    const AVipData* const vip = AVipDataLoader::Instance().GetVipDataByVipLevel(level);
    const AVipRewardData* const reward = vip ? AVipRewardDataLoader::Instance().GetVipData(vip->rewardID) : nullptr;
    if (!reward || !player.avatar.CanGetVipReward(level) || !Gifts::Hand(player, reward->rewardList)) {
        return {Fail, level};
    }
    player.avatar.notes[takenNote] = Taken(player.avatar) | 1u << level;
    return {Success, level};
}

const Rules vipRules{FetchVipReward};

}  // namespace

void Vip::Renew(Avatar& avatar) {
    constexpr int highest = 30;  // that the parameter has room for
    const int level = std::clamp(avatar.GetIntParamValue(VIPLevel), 0, highest);
    const unsigned reached = (2u << level) - 2;  // from level 1 on
    avatar.SetParamValue(VipRewardStat, int(reached & ~Taken(avatar)));
}
