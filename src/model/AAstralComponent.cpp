#include "model/AAstralComponent.h"

#include <fmt/format.h>

#include <limits>
#include <tuple>

#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "engine/Log.h"
#include "protocol/astral.h"

using namespace InitValueDefs;

AAstral::AAstral(int astralID, int level, int exp, int position)
    : AstralID(astralID),
      Level(level),
      Exp(exp),
      BagPosition(position),
      data(DataSet::Keep(AAstralDataLoader::Instance().LookupAstralData(astralID))),
      levelData(DataSet::Keep(AAstralDataLoader::Instance().LookupAstralLevelData(astralID, level))) {}

void AAstral::AddExp(int iExp) {
    Exp += iExp;
    while (CheckIfCanUpgrade() && Exp >= levelData->iUpgradeExp) {
        const AAstralLevelData* const next = AAstralDataLoader::Instance().LookupAstralLevelData(AstralID, Level + 1);
        if (!next) return;
        levelData = DataSet::Keep(next);
        ++Level;
    }
}

std::string AAstral::ToDBString() const { return fmt::format("{}:{}:{}:{}", AstralID, Level, Exp, BagPosition); }

AAstral AAstral::FromDBString(std::string_view dbString) {
    const auto parts = typeParser::Split(dbString, ':');
    if (parts.size() < 4) return {};
    const auto number = [&](std::size_t place) { return typeParser::intParse(parts[place], -1); };
    return {number(0), number(1), number(2), number(3)};
}

std::vector<const AAstral*> AAstralComponent::Between(int first, int end) const {
    std::vector<const AAstral*> found;
    for (auto item = items.lower_bound(first); item != items.end() && item->first < end; ++item) {
        found.push_back(&item->second);
    }
    return found;
}

std::vector<const AAstral*> AAstralComponent::AllEquipAstral() const {
    std::vector<const AAstral*> worn;
    for (const AAstral* const item : Between(AstralEquipStartCellNo, AstralTempBagStartCellNo)) {
        // Of two with one effect only the first counts.
        const bool isRepeated =
            std::ranges::any_of(worn, [&](const AAstral* other) { return other->PropName() == item->PropName(); });
        if (!isRepeated) worn.push_back(item);
    }
    return worn;
}

std::vector<const AAstral*> AAstralComponent::AllTempBagAstral() const {
    return Between(AstralTempBagStartCellNo, AstralBagStartCellNo);
}

std::vector<const AAstral*> AAstralComponent::AllBagAstral() const {
    return Between(AstralBagStartCellNo, std::numeric_limits<int>::max());
}

const AAstral* AAstralComponent::LookupAstralByPosition(int iPosition) const { return FindIn(items, iPosition); }

bool AAstralComponent::CheckIfEquipByPropName(std::string_view sPropName) const {
    return std::ranges::any_of(AllEquipAstral(), [&](const AAstral* item) { return item->PropName() == sPropName; });
}

int AAstralComponent::GetStartLevelByEquipCellNum(int iCellNum) {
    if (iCellNum < 1 || iCellNum > AstralEquipMaxCellNum) return -1;
    return AstralEquipInitLevel + (iCellNum - 1) * AstralEquipCellAddLevelSpace;
}

int AAstralComponent::BestOf(const std::vector<const AAstral*>& items) {
    const AAstral* best = nullptr;
    for (const AAstral* const item : items) {
        if (item->Level >= AstralMaxLevel || !item->CheckIfCanUpgrade()) continue;
        if (!best || std::tuple(item->Quality(), item->Level) > std::tuple(best->Quality(), best->Level)) best = item;
    }
    return best ? best->BagPosition : 0;
}

int AAstralComponent::FirstFree(int first, int count) const {
    for (int position = first; position < first + count; ++position) {
        if (!items.contains(position)) return position;
    }
    return 0;
}

int AAstralComponent::GetTempBagEmptyPosition() const {
    return FirstFree(AstralTempBagStartCellNo, AstralTempBagInitCellNum);
}

int AAstralComponent::GetBagEmptyPosition() const { return FirstFree(AstralBagStartCellNo, BagCellNum); }

void AAstralComponent::OnReceiveAstralUpdate(const GCAstralUpdateData& update) {
    EquipCellNum = update.iEquipCellNum;
    CurrentLevel = update.iCurrentLevel;
    PointValue = update.iPointValue;
    SplitValue = update.iSplitValue;
    for (const AstralItemInfo& info : update.vAstrals) {
        if (!items.contains(info.iPosition)) OnAstralUpdate(info);
    }
}

void AAstralComponent::OnAstralUpdate(const AstralItemInfo& info) {
    items.erase(info.iPosition);
    if (info.iAstralID <= 0 || info.iPosition <= 0) return;
    items.emplace(info.iPosition, AAstral(info.iAstralID, info.iLevel, info.iExp, info.iPosition));
}

void AAstralComponent::ClearTempBag() {
    items.erase(items.lower_bound(AstralTempBagStartCellNo), items.lower_bound(AstralBagStartCellNo));
}

void AAstralComponent::ClearBag() { items.erase(items.lower_bound(AstralBagStartCellNo), items.end()); }

void AAstralComponent::ClearAllAstrals() { items.clear(); }

void AAstralComponent::PrintStatus() const {
    engine::log::Info("EquipCellNum:{}, BagCellNum:{}, CurrentLevel:{}, PointValue:{}, SplitValue:{}", EquipCellNum,
                      BagCellNum, CurrentLevel, PointValue, SplitValue);
    const std::pair<const char*, std::vector<const AAstral*>> regions[] = {
        {"Equip:", AllEquipAstral()}, {"TempBag:", AllTempBagAstral()}, {"Bag:", AllBagAstral()}};
    for (const auto& [name, items] : regions) {
        engine::log::Info("{}", name);
        for (const AAstral* const item : items) engine::log::Info("{}", item->ToDBString());
    }
}

void AAstralComponent::OnOTUpgrade(EOTUpgradeType eType, const AstralItemInfo& best) {
    for (const AAstral* const item : eType == EOTUpgradeType::TempBag ? AllTempBagAstral() : AllBagAstral()) {
        if (item->Level < AstralMaxLevel) items.erase(item->BagPosition);
    }
    OnAstralUpdate(best);
}
