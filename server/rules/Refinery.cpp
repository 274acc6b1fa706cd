#include "rules/Refinery.h"

#include <fmt/format.h>

#include "Clock.h"
#include "Rules.h"
#include "core/ApiDateTime.h"
#include "data/Growth.h"
#include "data/ItemRules.h"
#include "protocol/bag.h"
#include "protocol/refinery.h"
#include "rules/Missions.h"

using namespace ParamNameDefs;

namespace {

bool WasSculptedToday(const AEquip& piece) {
    return ApiDateTime::WasToday(std::uint64_t(piece.GetInt64ParamValue(SculptureLastMoneyTime)));
}

std::shared_ptr<AEquip> PieceOf(const Player& player, std::int64_t itemID) {
    return player.avatar.propContainer.FindEquipByID(itemID);
}

GCStrenghthenResult Strenghthen(Player& player, const CGStrenghthenRequest& request) {
    using enum GCStrenghthenResult::EResult;
    const Avatar& avatar = player.avatar;
    const std::shared_ptr<AEquip> piece = PieceOf(player, request.itemID);
    if (!piece || request.count < 1) return {MaxLevel};
    if (request.count > 1 &&
        AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), EVipWelfare::canStrength10) != 1) {
        return {LowVip};
    }
    if (piece->GetStrengthenLevel() >= avatar.GetLevel()) return {LowLevel};
    const EEquipType type = piece->equipContent()->m_eEquipType;
    const auto& rules = AStrengthenDataLoader::Instance();
    const Strengthenings done =
        rules.Strengthen(type, piece->GetQuality(), piece->GetStrengthenLevel(), avatar.GetLevel(), request.count);
    if (done.count == 0 || rules.GetValidParams(type, done.quality).empty()) return {MaxLevel};
    if (!player.Pay(Gold, done.gold)) return {NotEnoughMoney};
    piece->SetParamValue(EquipCurQuality, int(done.quality));
    piece->SetParamValue(StrengthenLevel, done.level);
    Refinery::Change(player, *piece);
    for (int i = 0; i < done.count; ++i) {
        Missions::Done(player, EMissionConditionType::StrengthEquip);
        Missions::Done(player, EMissionConditionType::DailyStrengthEquip);
    }
    return {Success};
}

/// The gem that was there goes back into the bag.
GCEmbedDiamondResult EmbedDiamond(Player& player, const CGEmbedDiamondRequest& request) {
    using enum GCEmbedDiamondResult::EResult;
    const std::shared_ptr<AEquip> piece = PieceOf(player, request.equipID);
    if (!piece) return {SystemError};
    const std::vector<GemSlot> slots = piece->GemSlots();
    if (request.embedSlotIndex < 0 || request.embedSlotIndex >= int(slots.size())) return {InvalidSlotIndex};
    const GemSlot& slot = slots[std::size_t(request.embedSlotIndex)];
    if (!slot.next || slot.next->m_iContentID != request.embedDiamondID) return {InvalidDiamond};
    const bool isGold = slot.next->m_iCostType == 1;
    const ParamName currency = isGold ? Gold : Money;
    const int price = std::max(slot.next->m_iCostPrice, 0);
    if (player.avatar.GetInt64ParamValue(currency) < price) return {isGold ? NotEnoughGold : NotEnoughMoney};
    if (!player.TakeItem(request.embedDiamondID)) return {InvalidDiamond};
    if (slot.gem && !player.AddItem(slot.gemID)) {
        player.AddItem(request.embedDiamondID);
        return {SystemError};
    }
    player.Pay(currency, price);
    piece->SetParamValue(fmt::format("{}{}", DiamondSlotPref.text, slot.index), request.embedDiamondID);
    Refinery::Change(player, *piece);
    return {Success};
}

GCSculptureResult Sculpture(Player& player, const CGSculptureRequest& request) {
    using enum GCSculptureResult::EResult;
    constexpr int pointsForDiamonds = 10, timesADay = 10;
    const std::shared_ptr<AEquip> piece = PieceOf(player, request.iEquipID);
    if (!piece) return {HaveNoEquip};
    Refinery::CountStats(*piece);  // it may be another day
    const auto& rules = ASculptureDataLoader::Instance();
    const int quality = piece->GetIntParamValue(SculptureCurrentQuality);
    const int level = piece->GetIntParamValue(SculptureCurrentLevel);
    const int rune = ASculptureDataLoader::FindRuneByEquipType(piece->equipContent()->m_eEquipType);
    if (rune == 0 || !rules.GetData(quality, level)) return {Fail};
    const bool isRune = request.eSculptureType == CGSculptureRequest::ESculptureType::Rune;
    const int points = isRune ? request.iRuneNum : pointsForDiamonds;
    const int times = piece->GetIntParamValue(SculptureMoneyTimesToday);
    const UpgradeStatus reached =
        rules.CheckUpgradeStatus(quality, level, piece->GetIntParamValue(SculptureCurrentExp), std::max(points, 0));
    const int total = piece->GetIntParamValue(SculptureTotalLevel) + reached.m_iAddLevel;
    const auto [newQuality, newLevel] = rules.LevelOf(total);
    const bool isTop = !rules.GetData(newQuality, newLevel);

    if (isRune) {
        const int used = points - (isTop ? reached.m_iRemainExp : 0);  // what goes beyond the top stays in the bag
        if (used < 1 || !player.avatar.inventoryComponentClient.CheckIfHaveItem(rune, used)) return {NotEnoughRune};
        if (!player.Pay(Gold, reached.m_iSpendGold)) return {NotEnoughGold};
        player.TakeItem(rune, used);
    } else {
        if (times >= timesADay) return {NotEnoughTimes};
        if (!player.Pay(Money, ASculptureDataLoader::GetSculptureMoneyByTimes(times))) return {NotEnoughMoney};
        piece->SetParamValue(SculptureMoneyTimesToday, times + 1);
        piece->SetParamValue(SculptureLastMoneyTime, Now());
    }
    piece->SetParamValue(SculptureTotalLevel, total);
    piece->SetParamValue(SculptureCurrentExp, isTop ? 0 : reached.m_iRemainExp);
    Refinery::Change(player, *piece);
    return {Success};
}

const Rules refineryRules{Strenghthen, EmbedDiamond, Sculpture};

}  // namespace

void Refinery::CountStats(AEquip& piece) {
    const AEquipContent& item = *piece.equipContent();
    const bool isHoly = StaticFuns::IsShenqi(item);
    const int level = std::max(piece.GetStrengthenLevel(), isHoly ? 0 : 1);
    const int sculpted = piece.GetIntParamValue(SculptureTotalLevel);
    const auto [sculptureQuality, sculptureLevel] = ASculptureDataLoader::Instance().LevelOf(sculpted);
    const std::pair<ParamName, int> params[] = {{StrengthenLevel, level},
                                                {SculptureAddPercent, sculpted},
                                                {SculptureCurrentQuality, sculptureQuality},
                                                {SculptureCurrentLevel, sculptureLevel}};
    for (const auto& [name, value] : params) piece.SetParamValue(name, value);
    if (!WasSculptedToday(piece)) piece.SetParamValue(SculptureMoneyTimesToday, 0);
    for (const ParamName& stat : sBattleParamName) {
        piece.SetParamValue(
            stat, isHoly ? AGodEquipDataLoader::Instance().GetStat(item, level, stat.text)
                         : AStrengthenDataLoader::Instance().GetStat(item, piece.GetQuality(), level, stat.text));
    }
}

void Refinery::Change(Player& player, AEquip& piece) {
    CountStats(piece);
    player.Push(GCEquipParamUpdateNotify{piece.m_iItemID(), true, piece.GetDirtyParamUpdates()});
}

void Refinery::StartDay(Player& player) {
    if (!player.avatar.StartsDay("refineryDay")) return;
    for (const auto& [id, piece] : player.avatar.propContainer.Items()) {
        if (piece->GetIntParamValue(SculptureMoneyTimesToday) > 0 && !WasSculptedToday(*piece)) Change(player, *piece);
    }
}
