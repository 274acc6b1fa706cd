// The workshop of wings and holy pieces: they are strengthened, with luck, and turned into finer ones.
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "data/Growth.h"
#include "data/ItemRules.h"
#include "protocol/refinery.h"
#include "rules/Refinery.h"

using namespace ParamNameDefs;

namespace {

bool IsLucky(double chance) {
    constexpr int all = 10000;
    return ApiRandom::Instance().Next(all) < std::lround(chance * all);
}

/// Everything that can help is spent, whatever comes of it.
GCGodEquipStrengthenResult GodEquipStrengthen(Player& player, const CGGodEquipStrengthenRequest& request) {
    using enum GCGodEquipStrengthenResult::EGodEquipStrengthenResult;
    const std::shared_ptr<AEquip> piece = player.avatar.propContainer.FindEquipByID(request.iGodEquipID);
    if (!piece) return {Failed};
    const int level = piece->GetStrengthenLevel();
    const AGEStrengthenData* const step = AGodEquipDataLoader::Instance().LookupStrengthenData(
        piece->equipContent()->m_eEquipType, piece->GetQuality(), level + 1);
    if (!step) return {BeMaxLevel};

    std::vector<std::pair<int, int>> needed{{step->m_iPropID, step->m_iPropCount}};
    double chance = step->m_dSuccessProbability;
    if (request.bUseProbabilityProp && chance < 1) {
        needed.emplace_back(InitValueDefs::GodEquipProbabilityPropID, 1);
        chance += InitValueDefs::GodEquipProbabilityPropValue;
    }
    int fallen = std::min(level, step->m_iDegradeLevel);
    if (request.bUseProtectProp && step->m_iProtectPropCount > 0 && chance < 1 && fallen < level) {
        needed.emplace_back(step->m_iProtectPropID, step->m_iProtectPropCount);
        fallen = level;
    }
    const bool isComplete = std::ranges::all_of(needed, [&](const auto& item) {
        return player.avatar.inventoryComponentClient.CheckIfHaveItem(item.first, item.second);
    });
    if (!isComplete) return {NotEnoughProp};
    if (!player.Pay(Gold, step->m_iConsumeGold)) return {NotEnoughGold};
    for (const auto& [item, count] : needed) player.TakeItem(item, count);

    const bool isDone = IsLucky(chance);
    piece->SetParamValue(StrengthenLevel, isDone ? level + 1 : fallen);
    Refinery::Change(player, *piece);
    return {isDone ? Success : fallen < level ? Lose : Failed, fallen};
}

/// It stays the same piece, with its gems, in its place.
GCGodEquipUpgradeResult GodEquipUpgrade(Player& player, const CGGodEquipUpgradeRequest& request) {
    using enum GCGodEquipUpgradeResult::EGodEquipUpgradeResult;
    Avatar& avatar = player.avatar;
    const std::shared_ptr<AEquip> piece = avatar.propContainer.FindEquipByID(request.iGodEquipID);
    const AGEUpgradeData* const upgrade =
        piece ? AGodEquipDataLoader::Instance().LookupUpgradeData(int(piece->equipContent()->m_iContentID)) : nullptr;
    const AEquipContent* const finer =
        upgrade ? APropDataLoader::Instance().Find<AEquipContent>(upgrade->m_iToID) : nullptr;
    if (!finer) return {SystemFailed};
    const bool isForHim = avatar.GetLevel() >= StaticFuns::MinLevelOf(*finer);  // or he couldn't put it on
    if (!isForHim || piece->GetStrengthenLevel() < upgrade->m_iFromLevel) return {NotEnoughLevel};
    if (avatar.GetGold() < upgrade->m_iConsumeGold) return {NotEnoughGold};
    if (!player.TakeItem(upgrade->m_iPropID, upgrade->m_iPropCount)) return {NotEnoughProp};
    player.Pay(Gold, upgrade->m_iConsumeGold);

    piece->UpdateByParamUpdates({{ContentID.index, std::to_string(upgrade->m_iToID)}});
    piece->SetParamValue(EquipCurQuality, int(finer->m_ePropQuality));
    piece->SetParamValue(StrengthenLevel, upgrade->m_iToLevel);
    Refinery::Change(player, *piece);
    if (avatar.IsEquiped(piece.get())) avatar.Wear(finer->m_eEquipType, piece.get());
    for (const ABagCell* const cell : avatar.inventoryComponentClient.AllCells()) {
        if (cell->ItemID != piece->m_iItemID()) continue;
        player.Update(GCBagCellUpdateData{.cells = {{cell->Position, cell->ItemID, upgrade->m_iToID, 1}}});
        break;
    }
    return {Success};
}

const Rules hallowRules{GodEquipStrengthen, GodEquipUpgrade};

}  // namespace
