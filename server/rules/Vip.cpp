#include "rules/Vip.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "data/Vip.h"
#include "protocol/bag.h"
#include "protocol/gifts.h"
#include "rules/Gifts.h"

using namespace ParamNameDefs;

namespace {

constexpr const char* takenNote = "vipRewards";  // a bit for each level
constexpr const char* grantedNote = "vipLevel";  // whose energy and cells of the bag he has

unsigned Taken(const Avatar& avatar) {
    return avatar.notes.contains(takenNote) ? avatar.notes.at(takenNote).get<unsigned>() : 0;
}

GCFetchVipRewardResult FetchVipReward(Player& player, const CGFetchVipRewardRequest& request) {
    using enum GCFetchVipRewardResult::EResult;
    const int level = request.vipLevel;
    const AVipData* const vip = AVipDataLoader::Instance().GetVipDataByVipLevel(level);
    const AVipRewardData* const reward = vip ? AVipRewardDataLoader::Instance().GetVipData(vip->rewardID) : nullptr;
    if (!reward || !player.avatar.CanGetVipReward(level)) return {Fail, level};
    Gifts::Hand(player, reward->rewardList);
    player.avatar.notes[takenNote] = Taken(player.avatar) | 1u << level;
    return {Success, level};
}

/// Each level brings its energy, and its cells take the place of those that the level before has brought.
void Grant(Player& player, int level) {
    Avatar& avatar = player.avatar;
    const AVipDataLoader& vips = AVipDataLoader::Instance();
    int& cells = avatar.inventoryComponentClient.CurrentCellCount;
    const auto cellsOf = [&](int each) { return vips.GetVipValue(each, EVipWelfare::BagCellGift); };
    for (int next = avatar.notes.value(grantedNote, 0) + 1; next <= level && vips.GetVipDataByVipLevel(next); ++next) {
        avatar.AddParamValue(Energy, vips.GetVipValue(next, EVipWelfare::EnergyGift), true);
        cells = std::min(cells + cellsOf(next) - cellsOf(next - 1), InitValueDefs::BagMaxCellNum);
        avatar.notes[grantedNote] = next;
        player.Push(GCBagUnlockCellResultData{true, cells});
    }
}

const Rules vipRules{FetchVipReward};

}  // namespace

void Vip::Renew(Player& player) {
    Avatar& avatar = player.avatar;
    constexpr int highest = 30;  // that the parameter has room for
    const int level = std::clamp(avatar.GetIntParamValue(VIPLevel), 0, highest);
    const unsigned reached = (2u << level) - 2;  // from level 1 on
    avatar.SetParamValue(VipRewardStat, int(reached & ~Taken(avatar)));
    Grant(player, level);
}
