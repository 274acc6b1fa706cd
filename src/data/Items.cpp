/*
 * Holds the catalogue of item records and reads equipment stats by name. AddContent takes
 * ownership of each record and enters it in the indexes that the lookups use.
 */
#include "data/Items.h"

int AEquipContent::GetParam(std::string_view name) const {
    // Pairs each name with a member pointer, so a further stat needs only another row.
    constexpr struct {
        std::string_view name;
        int AEquipContent::*field;
    } params[] = {{"phyatt", &AEquipContent::m_iPhyAtt},   {"phydef", &AEquipContent::m_iPhyDef},
                  {"skiatt", &AEquipContent::m_iSkillAtt}, {"skidef", &AEquipContent::m_iSkillDef},
                  {"hp", &AEquipContent::m_iHp},           {"trudam", &AEquipContent::m_iTruDam},
                  {"crit", &AEquipContent::m_iCrit},       {"crires", &AEquipContent::m_iCriRes},
                  {"reddam", &AEquipContent::m_iRedDam}};
    for (const auto& param : params) {
        if (param.name == name) return this->*param.field;
    }
    return 0;
}

bool APropDataLoader::AddContent(std::unique_ptr<AContentBase> pb) {
    // With a taken id the new record is destroyed on return and the first one stays.
    if (!m_vContents.try_emplace(pb->m_iContentID, pb.get()).second) return false;
    // Moving the owner into the vector leaves the record at its address, so the pointers in the
    // indexes stay good.
    const AContentBase& content = *contents.emplace_back(std::move(pb));
    if (const auto* const gem = dynamic_cast<const ADiamondContent*>(&content)) {
        m_vTypedDiamonds[gem->m_iDetailType].push_back(gem);
    }
    const auto* const equip = dynamic_cast<const AEquipContent*>(&content);
    // Only level 1 equipment that isn't precious can become the base piece that
    // GetEquipBaseParamValue reads.
    if (!equip || equip->m_iLevel != 1 || equip->m_bPrecious) return true;
    return baseEquipment.try_emplace({equip->m_iAvatarContentID, equip->m_eEquipType, equip->m_ePropQuality}, equip)
        .second;
}

const AContentBase* APropDataLoader::FindContentByContentID(std::int64_t iContentID) const {
    return ValueIn(m_vContents, iContentID);
}

int APropDataLoader::GetEquipBaseParamValue(int avatarContentID, EEquipType equipType, EPropQuality quality,
                                            std::string_view sparam) const {
    const AEquipContent* const equip = ValueIn(baseEquipment, {avatarContentID, equipType, quality});
    return equip ? equip->GetParam(sparam) : 0;
}
