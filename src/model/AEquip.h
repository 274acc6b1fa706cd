// A piece of equipment with what was made of it: strengthened, set with gems, sculpted.
#pragma once

#include <map>
#include <memory>

#include "data/Items.h"
#include "model/AGameObj.h"

/// A place for a gem, with what is in it and what can take its place: the next level of the kind that fits.
struct GemSlot {
    int index = 0;
    int gemID = 0;
    const ADiamondContent* gem = nullptr;   // nothing when it is empty
    const ADiamondContent* next = nullptr;  // nothing when there is no better one
};

class AEquip : public AGameObj {
public:
    explicit AEquip(std::int64_t itemID, bool bMine = false);

    const bool bMine;  // the player's own, not a piece that another player has shown

    std::int64_t m_iItemID() const { return GetInt64ParamValue(ParamNameDefs::ItemID); }
    /// Nothing until the server has told which item it is.
    const AEquipContent* equipContent() const { return content.get(); }
    /// The avatar's parameter for the place where it is worn, once the item is known.
    const std::string& equipSlotName() const { return slotName; }
    EPropQuality GetQuality() const { return EPropQuality(GetIntParamValue(ParamNameDefs::EquipCurQuality)); }
    int GetStrengthenLevel() const { return GetIntParamValue(ParamNameDefs::StrengthenLevel); }
    bool IsOutOfTime() const;

    /// In gold, of the next strengthening.
    std::int64_t GetCost() const;
    /// Of strengthening it as far as an avatar of that level may; `upLv` is how many times that is.
    std::int64_t GetCostUtmost(int avatarLevel, int& upLv) const;

    std::vector<GemSlot> GemSlots() const;

    void UpdateByParamUpdates(const std::vector<ParamUpdate>& lParams);

    /// The avatar's parameter that holds the item worn in that place.
    static std::string GetSlotNameByEquipType(EEquipType eType);

    // Where so many strengthen levels lead from the quality of the item's record: 0 without one.

    static int CalculateRealStrenghthenLevel(const AEquipContent* equipContent, int iTargetStrengthenLevel);
    static EPropQuality GetQuality(const AEquipContent* equipContent, int iTargetStrengthenLevel);
    static int GetStrengthenLevel(const AEquipContent* equipContent, int iTargetStrengthenLevel);

    /// How many strengthenings a piece has behind it; and what so many make of one of quality `iQuality`.
    static int StrengthenLevelToStrengthenCounts(EPropQuality eQuality, int strLevel);
    static void StrenthenCountsToStrenthenLevel(int counts, int& iQuality, int& iLevel);

private:
    std::shared_ptr<const AEquipContent> content;
    std::string slotName;
};

/// The pieces that an avatar owns, worn or not. Only a server knows them all.
class APropContainer {
public:
    /// False for nothing, for a piece without an id, and for one whose id is taken.
    bool AddItemBase(std::shared_ptr<AEquip> propBase);
    bool RemoveItemBase(std::int64_t iItemID) { return m_vItems.erase(iItemID) > 0; }
    std::shared_ptr<AEquip> FindEquipByID(std::int64_t iItemID) const { return ValueIn(m_vItems, iItemID); }
    const std::map<std::int64_t, std::shared_ptr<AEquip>>& Items() const { return m_vItems; }

private:
    std::map<std::int64_t, std::shared_ptr<AEquip>> m_vItems;
};

/// The equipment that the client has heard of by its id, whoever wears it. It outlives the avatar.
class AEquipmentManagerClient {
public:
    static AEquipmentManagerClient& Instance();

    std::shared_ptr<AEquip> GetEquipByID(std::int64_t itemID) const;
    std::shared_ptr<AEquip> UpdateEquipment(std::int64_t itemID, const std::vector<ParamUpdate>& lParams,
                                            bool bMine = false);

private:
    std::unordered_map<std::int64_t, std::shared_ptr<AEquip>> dEquipments;
};
