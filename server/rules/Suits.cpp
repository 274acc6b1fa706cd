#include "rules/Suits.h"

#include <fmt/format.h>

#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Recipes.h"
#include "protocol/suits.h"

using namespace ParamNameDefs;

namespace {

using Stats = ASuitComponent::Stats;

const ASuitData* SuitOf(int suitID) { return ASuitDataLoader::Instance().FindSuitDataByContent(suitID); }

/// Those that the suit has, drawn or from the beginning.
Stats StatsOf(ASuitComponent& suits, int suitID) {
    const Stats* const saved = suits.OnGetParamData(suitID);
    return saved ? *saved : TemplateSuit::Instance().GetSuitParamList(suitID);
}

// ---- what is kept

/// The entries for suits that no table has any more: they stay.
std::string UnknownIn(const std::string& text) {
    std::string unknown;
    for (const std::string_view entry : typeParser::Split(text, '|')) {
        const int suitID = typeParser::intParse(entry.substr(0, entry.find_first_of(":,")));
        if (suitID > 0 && !SuitOf(suitID)) unknown += fmt::format("{}{}", unknown.empty() ? "" : "|", entry);
    }
    return unknown;
}

std::string TextOf(const Avatar& avatar, ParamName before, const Stats* (ASuitComponent::*stats)(int)) {
    std::string text = UnknownIn(avatar.GetStringParamValue(before));
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(0)) {
        const Stats* const held = (const_cast<ASuitComponent&>(avatar.suitComponentClient).*stats)(suit->contentID);
        if (!held) continue;
        text += fmt::format("{}{}:", text.empty() ? "" : "|", suit->contentID);
        for (const auto& [name, value] : *held) text += fmt::format("{}.{},", name, value);
    }
    return text;
}

void Keep(Avatar& avatar) {
    avatar.SetParamValue(SuitRandomParam, TextOf(avatar, SuitRandomParam, &ASuitComponent::OnGetParamData));
    avatar.SetParamValue(SuitRandomParamTemp, TextOf(avatar, SuitRandomParamTemp, &ASuitComponent::OnGetParamDataTemp));
    std::string pieces = UnknownIn(avatar.GetStringParamValue(SuitValidatedProcess));
    for (const int suitID : avatar.suitComponentClient.curSuits()) {
        pieces += fmt::format("{}{}", pieces.empty() ? "" : "|", suitID);
        for (const int piece : avatar.suitComponentClient.GetWidgets(suitID)) pieces += fmt::format(",{}", piece);
    }
    avatar.SetParamValue(SuitValidatedProcess, pieces);
}

// ---- owning and wearing

GCSuitListResult ListOf(const Avatar& avatar) {
    const ASuitComponent& suits = avatar.suitComponentClient;
    GCSuitListResult list{suits.curSuits(), suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()};
    for (const int suitID : suits.curSuits()) list.lWidgets.push_back({suitID, suits.GetWidgets(suitID)});
    return list;
}

GCSuitListResult SuitList(Player& player, const CGSuitListRequest&) {
    ParamUpdateList drawn;
    for (const ParamName name : {SuitRandomParam, SuitRandomParamTemp}) {
        drawn.lParams.push_back({name.index, player.avatar.GetStringParamValue(name)});
    }
    player.Push(drawn);
    return ListOf(player.avatar);
}

GCValidateSuitResult ValidateSuit(Player& player, const CGValidateSuitRequest& request) {
    using enum GCValidateSuitResult::EResult;
    Avatar& avatar = player.avatar;
    const ASuitData* const suit = SuitOf(request.suitContentID);
    if (!suit || suit->avatarContentID != avatar.GetContentID()) return {SystemError, request.suitContentID};
    if (avatar.suitComponentClient.TestSuitValid(suit->contentID)) return {AlreadyValidated, suit->contentID};
    if (avatar.GetLevel() < suit->avatarLevel) return {LowLevel, suit->contentID};
    const auto& pieces = suit->lValidateNeededItem;
    const bool isComplete = std::ranges::all_of(pieces, [&](const auto& piece) {
        return avatar.inventoryComponentClient.CheckIfHaveItem(piece.first, piece.second);
    });
    if (!isComplete) return {NotEnoughItems, suit->contentID};
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByTargetItem(suit->propId);
    if (!player.Pay(Gold, recipe ? recipe->neededGold : suit->neededGold)) return {NotEnoughGold, suit->contentID};
    GCValidateSuitResult result{Success, suit->contentID};
    for (const auto& [piece, count] : pieces) {
        player.TakeItem(piece, count);
        result.lWidgets.push_back(piece);
    }
    avatar.suitComponentClient.OnValidated(result);
    Keep(avatar);
    return result;
}

GCEquitSuitResult EquipSuit(Player& player, const CGEquipSuitRequest& request) {
    Avatar& avatar = player.avatar;
    const ASuitData* const suit = SuitOf(request.suitContentID);
    const bool isOwned = suit && avatar.suitComponentClient.TestSuitValid(suit->contentID);
    if (isOwned) {
        constexpr ParamName places[] = {CurSuit1, CurSuit2, CurSuit3};
        avatar.SetParamValue(places[std::clamp(suit->modelType, 1, 3) - 1], suit->contentID);
    }
    const ASuitComponent& suits = avatar.suitComponentClient;
    return {isOwned, suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()};
}

// ---- drawn stats

GCRandomSuitParamResult ResultOf(int suitID, const Stats& stats, bool isTemporary) {
    GCRandomSuitParamResult result{GCRandomSuitParamResult::EResult::Success, suitID};
    for (const auto& [name, value] : stats) {
        result.sParam.push_back(name);
        result.iCurValue.push_back(value);
    }
    result.bTemp = isTemporary;
    return result;
}

/// One that isn't among them yet, if there is any; its value lies within a tier that was drawn by weight.
std::pair<std::string, int> Draw(int suitID, const Stats& others) {
    const auto* const all = ASuitRandomParamLoader::Instance().OnGetDataList(suitID);
    std::vector<const ASuitRandomParamData*> fresh;
    for (std::size_t i = 0; all && i < all->size(); ++i) {
        const ASuitRandomParamData& param = (*all)[i];
        const auto isSame = [&](const auto& other) { return other.first == param.sParam; };
        if (!param.lParamCells.empty() && std::ranges::none_of(others, isSame)) fresh.push_back(&param);
    }
    const ASuitRandomParamData* const param = ApiRandom::AnyOf(fresh);
    if (!param) throw std::runtime_error("there are no further stats for this suit");
    const auto& tiers = param->lParamCells;
    const AParamCell* const tier = ApiRandom::RandomOne(tiers);
    const bool isLast = tier == &tiers.back();
    return {param->sParam,
            isLast ? tier->iParamValue : ApiRandom::Instance().Next(tier->iParamValue, tier[1].iParamValue)};
}

ASuitRandomParamCostData CostOf(std::size_t count) {
    const ASuitRandomParamCostData* const cost = TemplateSuitRandomParamCost::Instance().GetCostData(int(count));
    return cost ? *cost : ASuitRandomParamCostData();
}

GCRandomSuitParamResult RandomSuitParam(Player& player, const CGRandomSuitParamRequest& request) {
    using enum GCRandomSuitParamResult::EResult;
    Avatar& avatar = player.avatar;
    ASuitComponent& suits = avatar.suitComponentClient;
    const int suitID = request.suitID;
    if (!suits.TestSuitValid(suitID)) return {NotValidSuit, suitID};
    const std::set<int> locked(request.lLockedParamIndex.begin(), request.lLockedParamIndex.end());
    const Stats before = StatsOf(suits, suitID);
    Stats kept;
    for (std::size_t i = 0; i < before.size(); ++i) {
        if (locked.contains(int(i))) kept.push_back(before[i]);
    }
    if (kept.size() == before.size()) return {AtLeastUnlockOne, suitID};

    const ASuitRandomParamCostData cost = CostOf(before.size() - kept.size());
    const int lockPrice = CostOf(kept.size()).iLockMoneyCost;
    Stats drawn;
    for (std::size_t i = 0; i < before.size(); ++i) {
        const bool isLocked = locked.contains(int(i));
        if (!isLocked) kept.push_back(Draw(suitID, kept));
        drawn.push_back(isLocked ? before[i] : kept.back());
    }

    if (avatar.GetGold() < cost.iGoldCost) return {NotEnoughGold, suitID};
    if (avatar.GetMoney() < lockPrice) return {NotEnoughMoney, suitID};
    if (request.bUseStone) {
        if (cost.iItemCost > 0 && !player.TakeItem(InitValueDefs::cRandomSuitParamItemID, cost.iItemCost))
            return {NotEnoughItem, suitID};
    } else if (avatar.GetPrestige() < cost.iPrestigeCost) {
        return {NotEnoughPrestige, suitID};
    } else {
        avatar.AddParamValue(Prestige, -cost.iPrestigeCost, true);
    }
    player.Pay(Gold, cost.iGoldCost);
    player.Pay(Money, lockPrice);
    suits.OnChangeSuitParamDataTemp(suitID, drawn);
    Keep(avatar);
    return ResultOf(suitID, drawn, true);
}

/// One more, which is there for good.
GCRandomSuitParamResult UnlockSuitParam(Player& player, const CGUnlockSuitParamRequest& request) {
    using enum GCRandomSuitParamResult::EResult;
    ASuitComponent& suits = player.avatar.suitComponentClient;
    const int suitID = request.suitID;
    if (!suits.TestSuitValid(suitID)) return {NotValidSuit, suitID};
    if (suits.OnGetParamDataTemp(suitID)) return {NotSaved, suitID};
    Stats stats = StatsOf(suits, suitID);
    if (int(stats.size()) >= SuitOf(suitID)->maxParamCount) return {SlotFull, suitID};
    const auto added = Draw(suitID, stats);
    if (!player.Pay(Money, CostOf(stats.size()).iUnlockMoneyCost)) return {NotEnoughMoney, suitID};
    stats.push_back(added);
    suits.OnChangeSuitParamData(suitID, stats);
    Keep(player.avatar);
    return ResultOf(suitID, stats, false);
}

GCSaveSuitRandomParamResult SaveSuitRandomParam(Player& player, const CGSaveSuitRandomParamRequest& request) {
    using enum GCSaveSuitRandomParamResult::EResult;
    ASuitComponent& suits = player.avatar.suitComponentClient;
    if (!suits.OnGetParamDataTemp(request.suitID)) return {NoNeedToSave, request.suitID};
    suits.SaveDrawn(request.suitID);
    Keep(player.avatar);
    return {Success, request.suitID};
}

const Rules suitsRules{SuitList, ValidateSuit, EquipSuit, RandomSuitParam, UnlockSuitParam, SaveSuitRandomParam};

}  // namespace

void Suits::Restore(Avatar& avatar, std::vector<int> owned) {
    const CSBitFieldDynamic told(avatar.GetStringParamValue(SuitData));
    GCSuitListResult list{std::move(owned)};
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(0)) {
        if (told.Test(suit->contentID)) list.lValidatedSuits.push_back(suit->contentID);
    }
    avatar.suitComponentClient.OnReceiveSuitList(list);
    avatar.suitComponentClient.ReadValidatedProcess(avatar.GetStringParamValue(SuitValidatedProcess));
}
