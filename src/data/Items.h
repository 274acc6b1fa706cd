// Everything that a player can hold: one content record for each kind of item, and the catalogue of them all.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "data/DataSet.h"

enum class EPropType { CommonProp = 1, Equip, ParamProp, Diamond, Consume };

/// Named kinds of common items; there are others.
enum class EPropDetailType {
    Common = 0,
    EquipPaper = 11,
    HuashenBujian_Feihecheng = 16,  // unlocks a suit by itself, without a recipe
    GodStrenNeedItem = 22,
    GodStrenNeedItem2 = 26,
    DiamondPaper_Min = 30,  // up to Max: scrolls, the first input of a gem's recipe
    DiamondPaper_Max = 40
};

enum class EEquipType {
    weapon,
    necklace,
    armor,
    wristbands,
    belt,
    boots,
    wing,
    God1,
    God2,
    God3,
    God4,
    God5,
    fashion = 15,
    num
};

enum class EPropQuality {
    White,
    Green,
    Blue,
    Purple,
    Orange,
    Yellow,
    Red,
    Red2,
    Red3,
    Red4,
    Red5,
    Red6,
    Red7,
    Red8,
    Red9,
    Red10,
    Red11,
    Red12,
    Red13,
    Red14,
    Red15,
    Red16,
    Num  // also: there is no further one
};

struct AContentBase {
    AContentBase(std::int64_t id, EPropType type) : m_iContentID(id), m_ePropType(type) {}
    virtual ~AContentBase() = default;
    bool IsFor(int profession) const { return m_iAvatarContentID == 0 || m_iAvatarContentID == profession; }

    std::int64_t m_iContentID;
    std::string m_sName;
    EPropType m_ePropType;  // the tables may contradict the class of the record; screens go by this
    int m_iDetailType = 0;  // the slot of equipment, the kind of a gem, an EPropDetailType
    int m_iLevel = 0, m_iMinUseLevel = 0;
    int m_iBuyPrice = 0, m_iSellPrice = 0;
    int m_iMaxStack = 1;
    EPropQuality m_ePropQuality = EPropQuality::White;
    int m_iAvatarContentID = 0;  // the profession it is made for
    bool m_bInstance = false;    // each piece has parameters of its own
    std::string m_sDes, m_sIconName;
    bool m_bCanUse = false, m_bCanLotUse = false, m_bCanSell = false, m_bCanLotSell = false;
    bool m_bPrecious = false;
    std::string m_sColor;
    std::string m_sDropModelName;
    int m_targetLevelID = 0;  // the level where it can be found
};

struct ACommonPropContent : AContentBase {
    ACommonPropContent(std::int64_t id = 0) : AContentBase(id, EPropType::CommonProp) {}
};
struct AParamPropContent : AContentBase {
    AParamPropContent(std::int64_t id = 0) : AContentBase(id, EPropType::ParamProp) {}
    std::string m_sAttr;
};
struct AConsumeContent : AContentBase {
    AConsumeContent(std::int64_t id = 0) : AContentBase(id, EPropType::Consume) {}
};

/// A gem: adds that amount to a stat of the piece it is set into.
struct ADiamondContent : AContentBase {
    ADiamondContent(std::int64_t id = 0) : AContentBase(id, EPropType::Diamond) {}
    std::string m_sParamName;
    int m_iParamNum = 0;
    int m_iCostType = 0;  // of setting it: 1 gold, otherwise diamonds
    int m_iCostPrice = 0;
};

struct AEquipContent : AContentBase {
    AEquipContent(std::int64_t id = 0) : AContentBase(id, EPropType::Equip) { m_bInstance = true; }
    EEquipType m_eEquipType = EEquipType::weapon;
    int m_iPhyAtt = 0, m_iPhyDef = 0, m_iSkillAtt = 0, m_iSkillDef = 0, m_iHp = 0;
    int m_iTruDam = 0, m_iRedDam = 0, m_iCrit = 0, m_iCriRes = 0;
    std::vector<int> m_lDiamonds;  // for each gem slot the kind of gem that fits
    std::vector<int> m_lModels;    // what is shown for each profession
    int m_iValidTime = 0;          // minutes it lasts; below 1 for ever

    /// The base value of a stat by its name, such as "phyatt"; 0 for others.
    int GetParam(std::string_view name) const;
};

class APropDataLoader : public Registry<APropDataLoader> {
public:
    /// False when the id is taken; also when there is already a first, ordinary piece of equipment of that profession,
    /// slot and quality, though then the record is registered.
    bool AddContent(std::unique_ptr<AContentBase> pb);

    /// Nothing for an id that no table holds.
    const AContentBase* FindContentByContentID(std::int64_t iContentID) const;
    template <class Kind>
    const Kind* Find(std::int64_t id) const {
        return dynamic_cast<const Kind*>(FindContentByContentID(id));
    }

    /// The gems of one kind in the order of the table, or nothing.
    const std::vector<const ADiamondContent*>* GetTypedDiamonds(int iDetailType) const {
        return FindIn(m_vTypedDiamonds, iDetailType);
    }
    /// The stat of the first, ordinary piece of that kind; 0 when there is none.
    int GetEquipBaseParamValue(int avatarContentID, EEquipType equipType, EPropQuality quality,
                               std::string_view sparam) const;

    const std::vector<std::unique_ptr<AContentBase>>& All() const { return contents; }

private:
    std::vector<std::unique_ptr<AContentBase>> contents;
    std::unordered_map<std::int64_t, const AContentBase*> m_vContents;
    std::unordered_map<int, std::vector<const ADiamondContent*>> m_vTypedDiamonds;
    std::map<std::tuple<int, EEquipType, EPropQuality>, const AEquipContent*> baseEquipment;
};

/// Nothing for an id that no table holds.
inline const AContentBase* FindItem(std::int64_t contentID) {
    return APropDataLoader::Instance().FindContentByContentID(contentID);
}

/// The gems by their level, for the composition screen.
struct TemplateDiamond : Registry<TemplateDiamond> {
    std::map<int, std::vector<const ADiamondContent*>> dicDiamonds;
    const auto& GetAllDiamond() const { return dicDiamonds; }
};
