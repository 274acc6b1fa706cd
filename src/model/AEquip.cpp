/*
 * Turns the parameters sent for a piece of equipment into what the game asks about it: its record,
 * where it is worn, its gems, its expiry and the price of strengthening it. A new piece knows just
 * its item id; the record and the slot name come with an update of ContentID, and until then the
 * methods that need the record give 0, false or an empty list. Static functions convert strengthen
 * levels without a piece at hand. Two holders keep pieces by item id: a container that refuses
 * duplicates, and a client-wide manager that creates a piece on its first update.
 */
#include "model/AEquip.h"

#include <fmt/format.h>

#include "core/ApiDateTime.h"
#include "data/Growth.h"

namespace {

using namespace ParamNameDefs;
/// New ones go to the end, as in AvatarParams.cpp.
const ParamDef equipParams[] = {
    {ItemID, EParamType::Int64},
    {ContentID},
    {PhyAtt},
    {PhyDef},
    {SkillAtt},
    {SkillDef},
    {Hp},
    {TruDam},
    {Crit},
    {CriRes},
    {StrengthenLevel},
    {DiamondSlot0},
    {DiamondSlot1},
    {DiamondSlot2},
    {DiamondSlot3},
    {DiamondSlot4},
    {DiamondSlot5},
    {DiamondSlot6},
    {DiamondSlot7},
    {DiamondSlot8},
    {DiamondSlot9},
    {SculptureTotalLevel, EParamType::Int, ParamRoad::Server},
    {SculptureCurrentQuality, EParamType::Int, ParamRoad::Passing},
    {SculptureCurrentLevel, EParamType::Int, ParamRoad::Passing},
    {SculptureCurrentExp},
    {SculptureAddPercent},
    {SculptureMoneyTimesToday},
    {SculptureLastMoneyTime, EParamType::Int64},
    {EquipCurQuality},
    {PhysicalStrength},
    {Intelligence},
    {CritDamage},
    {"phyattDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"phydefDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"skiattDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"skidefDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"hpDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"trudamDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"critDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"criresDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"phystrDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"skiintDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {"critdamDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {EquipCreateTime, EParamType::Int64},
    {"reddamDiamonSuffix", EParamType::Int, ParamRoad::Server},
    {RedDam, EParamType::Int, ParamRoad::Passing},
};

// Pieces hold a reference to this table, so it has to outlive them. As a local static it is built
// on first use, whatever the order in which other statics are initialised.
const ParamTable& TheTable() {
    static const ParamTable table(equipParams);
    return table;
}

// Fixed, whatever the tables say: every quality has 41 strengthen levels, of which the first 10 repeat the last of the
// quality before.
constexpr int levelsOfQuality = 41, levelsPerQuality = 31, lastQuality = 21;

constexpr char noSlot[] = "invalid slot name";

}  // namespace

AEquip::AEquip(std::int64_t itemID, bool bMine) : AGameObj(TheTable()), bMine(bMine), slotName(noSlot) {
    SetParamValue(ItemID, itemID);
}

// The valid time counts in minutes, and below 1 the piece doesn't expire. Created at second 1000
// with a valid time of 2, it ends at 1120 and is out of time from 1121 on. Widening before the
// multiplication keeps long times from overflowing an int.
bool AEquip::IsOutOfTime() const {
    if (!content || content->m_iValidTime < 1) return false;
    const std::int64_t end = GetInt64ParamValue(EquipCreateTime) + std::int64_t(content->m_iValidTime) * 60;
    return end < std::int64_t(ApiDateTime::SecondsFromBegin());
}

std::int64_t AEquip::GetCost() const {
    if (!content) return 0;
    const auto& growth = AStrengthenDataLoader::Instance();
    return std::int64_t(growth.GetPrice(content->m_eEquipType, GetQuality(), GetStrengthenLevel()));
}

std::int64_t AEquip::GetCostUtmost(int avatarLevel, int& upLv) const {
    // Set before the early return, so that the caller gets a defined count even without a record.
    upLv = 0;
    if (!content) return 0;
    const Strengthenings all = AStrengthenDataLoader::Instance().Strengthen(content->m_eEquipType, GetQuality(),
                                                                            GetStrengthenLevel(), avatarLevel);
    upLv = all.count;
    return all.gold;
}

std::vector<GemSlot> AEquip::GemSlots() const {
    std::vector<GemSlot> slots;
    if (!content) return slots;
    const auto& items = APropDataLoader::Instance();
    for (const int kind : content->m_lDiamonds) {
        // The index is the number of slots gathered so far, so it follows the order of m_lDiamonds
        // and also completes the parameter's name in the next line.
        GemSlot slot{int(slots.size())};
        slot.gemID = GetIntParamValue(fmt::format("{}{}", DiamondSlotPref.text, slot.index));
        slot.gem = items.Find<ADiamondContent>(slot.gemID);
        // An empty slot, or a gem id without a record, asks for level 1; a gem of level 3 asks for
        // level 4. When the kind has no gem of exactly that level, `next` stays null.
        const int level = slot.gem ? slot.gem->m_iLevel + 1 : 1;
        if (const auto* const gems = items.GetTypedDiamonds(kind)) {
            const auto next = std::ranges::find(*gems, level, &AContentBase::m_iLevel);
            if (next != gems->end()) slot.next = *next;
        }
        slots.push_back(slot);
    }
    return slots;
}

void AEquip::UpdateByParamUpdates(const std::vector<ParamUpdate>& lParams) {
    for (const ParamUpdate& update : lParams) {
        SetParamValue(update);
        // The parameter is stored first and then read back as an integer, since the update carries
        // text. An id without a record leaves the content null and replaces the slot name with an
        // error text, so a piece can also lose its record here.
        if (update.paramNameHash == ContentID.index) {
            content = DataSet::Keep(APropDataLoader::Instance().Find<AEquipContent>(GetIntParamValue(ContentID)));
            slotName = content ? GetSlotNameByEquipType(content->m_eEquipType) : "invalid equip type";
        }
    }
}

std::string AEquip::GetSlotNameByEquipType(EEquipType eType) {
    // The order has to follow the numeric values of EEquipType, which serve as the index. Fashion
    // is handled apart, before the lookup; a negative value becomes a huge size_t and so ends at
    // `noSlot` like one past the end.
    constexpr ParamName slots[] = {Slot_weapon, Slot_necklace, Slot_armor, Slot_wristbands, Slot_belt, Slot_boots,
                                   Slot_wing,   Slot_god1,     Slot_god2,  Slot_god3,       Slot_god4, Slot_god5};
    if (eType == EEquipType::fashion) return std::string(Slot_fasion.text);
    const auto place = std::size_t(eType);
    return place < std::size(slots) ? std::string(slots[place].text) : noSlot;
}

// Puts the levels of all qualities on one scale, where each quality above the first starts 31
// further on: level 14 of quality 2 is 14 + 31 * 1 = 45. Quality 0 counts like quality 1.
int AEquip::CalculateRealStrenghthenLevel(const AEquipContent* equipContent, int iTargetStrengthenLevel) {
    if (!equipContent) return 0;
    const int quality = int(equipContent->m_ePropQuality);
    return quality > 0 ? iTargetStrengthenLevel + levelsPerQuality * (quality - 1) : iTargetStrengthenLevel;
}

// Unlike the member without arguments, which reads the piece's own parameter, this works out the
// quality from the scale. Level 45 of an item of quality 1 gives 45 / 41 = 1 band, hence quality
// 2.
EPropQuality AEquip::GetQuality(const AEquipContent* equipContent, int iTargetStrengthenLevel) {
    const int bands = CalculateRealStrenghthenLevel(equipContent, iTargetStrengthenLevel) / levelsOfQuality;
    return equipContent && bands < lastQuality ? EPropQuality(bands + 1) : EPropQuality::White;
}

int AEquip::GetStrengthenLevel(const AEquipContent* equipContent, int iTargetStrengthenLevel) {
    if (!equipContent) return 0;
    const int real = CalculateRealStrenghthenLevel(equipContent, iTargetStrengthenLevel);
    const int bands = real / levelsOfQuality;
    // For the same 45 this leaves 45 - 31 * 1 = 14, the level within quality 2 that GetQuality
    // gives.
    return bands < lastQuality ? real - levelsPerQuality * bands : real + levelsPerQuality;
}

int AEquip::StrengthenLevelToStrengthenCounts(EPropQuality eQuality, int strLevel) {
    int counts = 0;
    for (int quality = int(eQuality); quality >= 2; --quality) {
        const auto [last, first] = AStrengthenDataLoader::Instance().OnGetQualityTransfer(EPropQuality(quality));
        counts += strLevel + 1 - first + last;
        strLevel = last;
    }
    return counts;
}

// `iQuality` is both the starting quality and the result. With a transfer of last 40 and first 10,
// 45 counts from quality 1 become 45 + 10 - 40 - 1 = 14, and the loop goes on at quality 2.
void AEquip::StrenthenCountsToStrenthenLevel(int counts, int& iQuality, int& iLevel) {
    iQuality = std::max(iQuality, 1);
    for (;; ++iQuality) {
        const auto [last, first] = AStrengthenDataLoader::Instance().OnGetQualityTransfer(EPropQuality(iQuality));
        if (last == 0 && first == 0 && counts >= 0) {
            // Beyond the table a quality takes one count each, until none is left.
            iQuality += counts + 1;
            // Being below `last`, which is 0 here, this ends the loop at the next check, and the
            // caller gets -1 as the level.
            counts = -1;
        }
        if (counts < last) break;
        counts += first - last - 1;
    }
    iLevel = counts;
}

bool APropContainer::AddItemBase(std::shared_ptr<AEquip> propBase) {
    const std::int64_t itemID = propBase ? propBase->m_iItemID() : 0;
    // The id is read before the pointer is moved away. A piece whose id is taken doesn't replace
    // the one held.
    return itemID != 0 && m_vItems.try_emplace(itemID, std::move(propBase)).second;
}

AEquipmentManagerClient& AEquipmentManagerClient::Instance() {
    static AEquipmentManagerClient instance;
    return instance;
}

std::shared_ptr<AEquip> AEquipmentManagerClient::GetEquipByID(std::int64_t itemID) const {
    return ValueIn(dEquipments, itemID);
}

std::shared_ptr<AEquip> AEquipmentManagerClient::UpdateEquipment(std::int64_t itemID,
                                                                 const std::vector<ParamUpdate>& lParams, bool bMine) {
    // Creates an empty entry for an unknown id; the check below fills it.
    std::shared_ptr<AEquip>& equip = dEquipments[itemID];
    // It may have been seen among the ranks before it turns out to be the player's own.
    if (!equip || (bMine && !equip->bMine)) equip = std::make_shared<AEquip>(itemID, bMine);
    equip->UpdateByParamUpdates(lParams);
    return equip;
}
