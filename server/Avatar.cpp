#include "Avatar.h"

#include <fmt/format.h>

#include "Accounts.h"
#include "Clock.h"
#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "data/Honours.h"
#include "data/ItemRules.h"
#include "model/FightPower.h"
#include "rules/Astral.h"
#include "rules/Refinery.h"

using namespace ParamNameDefs;

namespace {

constexpr int plainWeapon = 400001, plainArmour = 402001, nextProfession = 10000;

}  // namespace

GCBagCellUpdateData::GCCell ToRecord(const ABagCell& cell) {
    return {cell.Position, cell.ItemID, int(cell.ContentID), cell.ItemCount};
}
GCSkillUpdateData::GCSkill ToRecord(const ASkill& skill) {
    return {skill.contentID, int(skill.quality), skill.level, skill.strenSuccessTimes, skill.hurtAddition};
}

Avatar::Avatar(std::int64_t id, const std::string& name, int profession) {
    AvatarID = id;
    SetParamValue(NickName, name);
    const std::pair<ParamName, int> params[] = {{ParamNameDefs::ContentID, profession},
                                                {Energy, AAvatarCommon::cFullEnergy},
                                                {Gold, 100000},
                                                {Money, 500},
                                                {SkillPoint, 10}};
    for (const auto& [param, value] : params) SetParamValue(param, value);
    SetLevel(1);
    skillComponentClient.OnReceiveSkillUpdate(NewSkills());

    GCBagCellUpdateData bag{InitValueDefs::BagInitCellNum};
    const std::pair<int, int> items[] = {{InitValueDefs::cRestoreInBattleItemID, 5},
                                         {InitValueDefs::cReviveItemID, 1},
                                         {InitValueDefs::cChoujiangItemID[0], 1}};
    for (const auto& [item, count] : items) bag.cells.push_back({int(bag.cells.size()) + 1, item, item, count});
    inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    for (const int plain : {plainWeapon, plainArmour}) {
        const AEquip& equip = AddEquipment(plain + nextProfession * profession);
        Wear(equip.equipContent()->m_eEquipType, &equip);
    }
    CountStats();
}

void Avatar::SetLevel(int level) {
    const std::pair<ParamName, int> params[] = {{Level, level},
                                                {HpBase, 400 + 60 * level},
                                                {PhyAttBase, 24 + 6 * level},
                                                {PhyDefBase, 10 + 4 * level},
                                                {SkillAttBase, 20 + 5 * level},
                                                {SkillDefBase, 10 + 4 * level},
                                                {CritBase, 100 + 10 * level},
                                                {CriResBase, 50 + 5 * level},
                                                {MpBase, 200},
                                                {CurMp, 200},
                                                {PhysicalStrengthBase, 10 + level},
                                                {IntelligenceBase, 10 + level},
                                                {MaxExp, 100 * level}};
    for (const auto& [param, value] : params) SetParamValue(param, value);
    Astral::OpenPlaces(astralComponentClient, level);
    CountStats();
    SetParamValue(ParamNameDefs::CurHp, GetHp());
}

GCSkillUpdateData Avatar::NewSkills() const {
    GCSkillUpdateData learned;
    for (const auto& [skillID, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        const bool isKnown = std::ranges::any_of(skillComponentClient.AllSkills(),
                                                 [id = skillID](const ASkill& known) { return known.contentID == id; });
        const bool isHis = skill->iOccupation == GetContentID();
        if (isHis && !isKnown && skill->iLearnLevel <= GetLevel()) learned.skills.push_back({skillID});
    }
    return learned;
}

void Avatar::CountStats() {
    std::map<std::string, int, std::less<>> added;
    const auto add = [&](const auto& stats) {
        for (const auto& [name, value] : stats) added[name] += value;
    };
    for (int place = 0; place < int(EEquipType::num); ++place) {
        const std::shared_ptr<AEquip> equip = OnGetEquipedItem(EEquipType(place));
        if (!equip) continue;
        const std::int64_t percent = 100 + equip->GetIntParamValue(SculptureAddPercent);
        for (const ParamName& name : sBattleParamName) {
            added[std::string(name.text)] += int(equip->GetIntParamValue(name) * percent / 100);
        }
        for (const GemSlot& slot : equip->GemSlots()) {
            if (slot.gem) added[slot.gem->m_sParamName] += slot.gem->m_iParamNum;
        }
    }
    for (const AAstral* const item : astralComponentClient.AllEquipAstral()) {
        added[item->PropName()] += item->PropValue();
    }
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(0)) {
        const bool isWhole = suitComponentClient.TestSuitValid(suit->contentID);
        const ASuitComponent::Stats* const drawn = suitComponentClient.OnGetParamData(suit->contentID);
        if (isWhole) add(drawn ? *drawn : suit->Params());
        added["hp"] += isWhole ? int(suit->lValidateNeededItem.size()) * suit->hpPerWidget
                               : suitComponentClient.GetAddedHp(suit->contentID);
    }
    if (const ATitleData* const title = ATitleDataLoader::Instance().GetDataByID(GetIntParamValue(CurTitleID))) {
        added[title->sParamName] += title->iParamValue;
        add(title->lPlusParams);
    }

    double power = GetFightPowerShares(*this).skill;
    for (const ParamName& name : sBattleParamName) {
        const int value = GetIntParamValue(fmt::format("{}base", name.text)) + added[std::string(name.text)];
        SetParamValue(name, value);
        power += StaticFuns::GetParamFightPower(name.text, value);
    }
    SetParamValue(FightPower, int(power));
}

AEquip& Avatar::AddEquipment(int contentID) {
    const std::int64_t item = firstItem + Accounts::NewID();
    const auto equip = std::make_shared<AEquip>(item);
    equip->UpdateByParamUpdates({{ParamNameDefs::ContentID.index, std::to_string(contentID)}});
    equip->SetParamValue(EquipCurQuality, int(equip->equipContent()->m_ePropQuality));
    equip->SetParamValue(EquipCreateTime, Now());
    Refinery::CountStats(*equip);
    propContainer.AddItemBase(equip);
    return *equip;
}

void Avatar::Wear(EEquipType place, const AEquip* equip) {
    const std::string slot = AEquip::GetSlotNameByEquipType(place);
    const int content = equip ? int(equip->equipContent()->m_iContentID) : 0;
    SetParamValue(slot, equip ? equip->m_iItemID() : 0);
    SetParamValue(slot + std::string(Slot_Suffix.text), content);
    // Everybody sees these.
    if (place == EEquipType::fashion) SetParamValue(CurSuit2, content);
    if (place == EEquipType::wing) SetParamValue(CurSuit3, content);
}

std::shared_ptr<AEquip> Avatar::OnGetEquipedItem(EEquipType eType) const {
    return propContainer.FindEquipByID(GetInt64ParamValue(AEquip::GetSlotNameByEquipType(eType)));
}

bool Avatar::StartsDay(const char* subject, std::uint64_t today) {
    nlohmann::json& noted = notes[subject];
    if (!noted.is_null() && !ApiDateTime::IsNewDay(today, noted)) return false;
    noted = today;
    return true;
}
