/*
 * Turns stats into power with GetParamFightPower and sums it by where it comes from. AddEquip
 * reckons one piece; the shares of an avatar run it over each worn place and then add skills,
 * astrals and suits. The forecast for another strengthening level takes today's power of the piece
 * and exchanges only the part that PowerOf finds for the two levels.
 */
#include "model/FightPower.h"

#include <fmt/format.h>

#include "core/InitValueDefs.h"
#include "data/Growth.h"
#include "data/ItemRules.h"
#include "model/AAvatarCommon.h"

using namespace ParamNameDefs;
using StaticFuns::GetParamFightPower;

namespace {

void AddEquip(FightPowerShares& shares, const AEquip& equip) {
    const double sculpted = equip.GetIntParamValue(SculptureAddPercent) / 100.0;
    for (const ParamName& name : sBattleParamName) {
        const double worth = GetParamFightPower(name.text, equip.GetIntParamValue(name));
        shares.equip += worth;
        // The sculpture adds a percentage of each stat's worth: at 15 percent, a stat worth 200
        // adds 30.
        shares.sculpture += worth * sculpted;
    }
    for (int slot = 0; slot < MaxSlotNum; ++slot) {
        const int gemID = equip.GetIntParamValue(fmt::format("{}{}", DiamondSlotPref.text, slot));
        const auto* const gem = APropDataLoader::Instance().Find<ADiamondContent>(gemID);
        // A slot whose id is not that of a gem in the table adds nothing.
        if (gem) shares.diamond += GetParamFightPower(gem->m_sParamName, gem->m_iParamNum);
    }
}

/// Without gems and sculptures.
double PowerOf(const AEquipContent& item, int strengthenLevel) {
    const auto& growth = AStrengthenDataLoader::Instance();
    // Strengthening can change the quality along with the level, so the stats below are asked for
    // with both results and not with the item's own quality.
    const Strengthenings grown = growth.Strengthen(item.m_eEquipType, item.m_ePropQuality, 1, strengthenLevel);
    double power = 0;
    for (const ParamName& stat : sBattleParamName) {
        // These items have a table of their own, which takes the level as it is.
        const int value = StaticFuns::IsShenqi(item)
                              ? AGodEquipDataLoader::Instance().GetStat(item, strengthenLevel, stat.text)
                              : growth.GetStat(item, grown.quality, grown.level, stat.text);
        power += GetParamFightPower(stat.text, value);
    }
    return power;
}

double OfSkill(const ASkill& skill) {
    const int times = skill.strenSuccessTimes;
    // A skill of level 5 with 3 successes gets 3 times the first factor and 2 * 5 = 10 times the
    // second.
    return float(times) * InitValueDefs::cFightPower_SkillTime +
           float((times - 1) * skill.level) * InitValueDefs::cFightPower_SkillTime2;
}

/// One that isn't complete counts by the life that its pieces add.
double OfSuit(const ASuitData& suit, const ASuitComponent& owned) {
    if (!owned.TestSuitValid(suit.contentID)) return GetParamFightPower("hp", owned.GetAddedHp(suit.contentID));
    // A complete suit counts each piece that it needs, whatever number is recorded as held: 4
    // pieces at 50 are worth 200 life.
    double worth = GetParamFightPower("hp", int(suit.lValidateNeededItem.size()) * suit.hpPerWidget);
    for (const auto& [name, value] : suit.Params()) {
        // RedDam has no part in the power of a suit.
        if (name != RedDam.text) worth += GetParamFightPower(name, value);
    }
    return worth;
}

}  // namespace

double GetFightPower(const AEquip& equip) {
    FightPowerShares shares;
    AddEquip(shares, equip);
    return shares.equip + shares.diamond + shares.sculpture;
}

// The piece must have its content, which is used here without a test. With a power of 900 now, and
// 500 at the new level against 300 at the present one, the result is 1100. Gems and sculptures
// stay at what they add today.
double GetFightPower(const AEquip& equip, int strengthenLevel) {
    const AEquipContent& item = *equip.equipContent();
    return GetFightPower(equip) + PowerOf(item, strengthenLevel) - PowerOf(item, equip.GetStrengthenLevel());
}

FightPowerShares GetFightPowerShares(const AAvatarCommon& avatar) {
    FightPowerShares shares;
    for (int place = 0; place < int(EEquipType::num); ++place) {
        // An empty place has no piece and adds nothing.
        if (const auto equip = avatar.OnGetEquipedItem(EEquipType(place))) AddEquip(shares, *equip);
    }
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) shares.skill += OfSkill(skill);
    for (const AAstral* const item : avatar.astralComponentClient.AllEquipAstral()) {
        shares.astral += GetParamFightPower(item->PropName(), item->PropValue());
    }
    // Goes through the suits of the table and not just the owned ones, since pieces of an
    // unfinished suit count too.
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(0)) {
        shares.suit += OfSuit(*suit, avatar.suitComponentClient);
    }
    return shares;
}
