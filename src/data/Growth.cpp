/*
 * Keeps the growth tables of equipment and computes from them what a piece would become, what
 * stats it would have and what that costs. The Add methods fill the tables first; the others only
 * read, so a preview changes neither piece nor table. OnEquipQualityChange makes one strengthening
 * step, and Strengthen repeats it and adds up GetPrice. Sculpture walks its rows from front to
 * back, which makes their order part of the data. Holy pieces have a record for each level, and
 * the gains are summed up to the level asked for.
 */
#include "data/Growth.h"

#include "core/GameConfig.h"
#include "data/ParamNameDefs.h"

// An ignored name gives true as well, so false means a duplicate and nothing else; the earlier
// value then stays. GetValidParams returns the names in the order they were added here.
bool AStrengthenDataLoader::AddValue(EEquipType eType, EPropQuality eQuality, const std::string& sParamName,
                                     int iParamValue) {
    if (!ParamNameDefs::IsBattleParam(sParamName)) return true;
    auto& values = growths[{eType, eQuality}].values;
    for (const auto& [name, value] : values) {
        if (name == sParamName) return false;
    }
    values.emplace_back(sParamName, iParamValue);
    return true;
}

void AStrengthenDataLoader::AddBasePrice(EEquipType eType, EPropQuality eQuality, float fBasePrice) {
    Growth& growth = growths[{eType, eQuality}];
    // The flag tells whether a price was set, not the price itself: AddValue may have made the
    // entry already with price 0, and a first price of 0 has to hold too.
    if (!std::exchange(growth.hasPrice, true)) growth.basePrice = fBasePrice;
}

bool AStrengthenDataLoader::AddQualityTransfer(EPropQuality eQuality, int iold, int inew) {
    return dStrengthQualityTranfer.try_emplace(eQuality, iold, inew).second;
}

int AStrengthenDataLoader::GetValue(EEquipType eType, EPropQuality eQuality, std::string_view sParamName) const {
    const Growth* const growth = FindIn(growths, {eType, eQuality});
    if (!growth) return 0;
    for (const auto& [name, value] : growth->values) {
        if (name == sParamName) return value;
    }
    return 0;
}

std::vector<std::string> AStrengthenDataLoader::GetValidParams(EEquipType eType, EPropQuality eQuality) const {
    std::vector<std::string> names;
    if (const Growth* const growth = FindIn(growths, {eType, eQuality})) {
        for (const auto& [name, value] : growth->values) names.push_back(name);
    }
    return names;
}

float AStrengthenDataLoader::GetBasePrice(EEquipType eType, EPropQuality eQuality) const {
    const Growth* const growth = FindIn(growths, {eType, eQuality});
    return growth ? growth->basePrice : 0;
}

// Grows with the square of the level: level 10 at a base price of 2 costs 32 * 100 * 2 + 500 =
// 6900. The product is formed in 64 bits because an int would overflow from level 8192 on. Without
// a base price the flat 500 remains.
float AStrengthenDataLoader::GetPrice(EEquipType eType, EPropQuality eQuality, int strengthenLevel) const {
    return float(32 * std::int64_t(strengthenLevel) * strengthenLevel) * GetBasePrice(eType, eQuality) + 500;
}

std::pair<int, int> AStrengthenDataLoader::OnGetQualityTransfer(EPropQuality eQuality) const {
    return ValueIn(dStrengthQualityTranfer, eQuality);
}

bool AStrengthenDataLoader::OnEquipQualityChange(EPropQuality inQuality, int inStrenLv, EPropQuality& changedQuality,
                                                 int& changedStrengthLevel) const {
    // A White piece steps by the row of Green. Both outputs are written even when the answer is
    // false, so callers must go by the return value.
    changedQuality = std::max(inQuality, EPropQuality::Green);
    changedStrengthLevel = inStrenLv;
    const auto* const transfer = FindIn(dStrengthQualityTranfer, changedQuality);
    if (!transfer) return false;
    const auto [last, first] = *transfer;
    if (inStrenLv < last) {
        ++changedStrengthLevel;
        return true;
    }
    // Red16 is the last real quality; one more would be Num. The caller gets its own quality and
    // level back.
    if (changedQuality == EPropQuality::Red16) {
        changedQuality = inQuality;
        return false;
    }
    changedQuality = EPropQuality(int(changedQuality) + 1);
    // Levels beyond the last are carried over: with last 10 and first 1, level 10 becomes 1 and
    // level 12 becomes 3.
    changedStrengthLevel = Clamped(std::int64_t(inStrenLv) + first - last);
    return true;
}

Strengthenings AStrengthenDataLoader::Strengthen(EEquipType eType, EPropQuality quality, int level, int avatarLevel,
                                                 int most) const {
    Strengthenings all{quality, level};
    // The level can fall when the quality changes, which makes room for more steps below the
    // avatar's level.
    while (all.count < most && all.level < avatarLevel) {
        EPropQuality next{};
        int nextLevel = 0;
        if (!OnEquipQualityChange(all.quality, all.level, next, nextLevel)) break;
        // The right side is worked out from the old state, so a step is priced by the quality and
        // level it starts from. Each price loses its fraction before it is added.
        all = {next, nextLevel, all.count + 1, all.gold + std::int64_t(GetPrice(eType, all.quality, all.level))};
    }
    return all;
}

int AStrengthenDataLoader::GetStat(const AEquipContent& piece, EPropQuality quality, int level,
                                   std::string_view sParamName) const {
    // A finer quality brings as much more as it does for the ordinary piece of that profession and slot.
    const auto ordinary = [&](EPropQuality of) {
        return APropDataLoader::Instance().GetEquipBaseParamValue(piece.m_iAvatarContentID, piece.m_eEquipType, of,
                                                                  sParamName);
    };
    const int finer = quality == piece.m_ePropQuality ? 0 : ordinary(quality) - ordinary(piece.m_ePropQuality);
    // Level 1 is the ungrown piece: level 5 at 10 a level adds 40, and level 0 takes nothing away.
    const int grown = GetValue(piece.m_eEquipType, quality, sParamName) * std::max(level - 1, 0);
    return piece.GetParam(sParamName) + finer + grown;
}

bool ASculptureDataLoader::AddData(const ASculptureData& st) {
    // The quality fills the upper half of the key and the level the lower. The unsigned cast keeps
    // a negative level from spreading its sign over the quality bits.
    return m_vSculpture.Add(std::int64_t(st.m_iQuality) << 32 | std::uint32_t(st.m_iLevel), st);
}

int ASculptureDataLoader::FindRuneByEquipType(EEquipType eType) {
    switch (eType) {
        case EEquipType::armor: return 100001;
        case EEquipType::belt: return 100002;
        case EEquipType::boots: return 100003;
        case EEquipType::necklace: return 100004;
        case EEquipType::weapon: return 100005;
        case EEquipType::wristbands: return 100006;
        default: return 0;
    }
}

// Puts old and new experience together and spends it level by level. With 30 held and 100 added, a
// level of 50 at 2 gold and then one of 100 at 3 gold: the first costs 50 * 2 - 30 * 2 = 40, the
// remaining 80 cost 240, so one level is gained for 280 gold and 80 remain. Experience left after
// the last row costs nothing and is returned as the remainder.
UpgradeStatus ASculptureDataLoader::CheckUpgradeStatus(int iCurrentQuality, int iCurrentLevel, int iCurrentExp,
                                                       int iExp) const {
    UpgradeStatus status;
    std::int64_t rest = std::int64_t(iExp) + iCurrentExp;
    for (const ASculptureData& level : m_vSculpture) {
        if (std::pair(level.m_iQuality, level.m_iLevel) <= std::pair(iCurrentQuality, iCurrentLevel)) continue;
        // What the piece holds already was paid for.
        if (status.m_iAddLevel == 0) status.m_iSpendGold -= std::int64_t(iCurrentExp) * level.m_iGoldPerExp;
        const std::int64_t used = std::min<std::int64_t>(rest, level.m_iNeedExp);
        status.m_iSpendGold += used * level.m_iGoldPerExp;
        if (rest < level.m_iNeedExp) break;
        rest -= used;
        ++status.m_iAddLevel;
    }
    status.m_iRemainExp = Clamped(rest);
    return status;
}

int ASculptureDataLoader::GetSculptureMoneyByTimes(int iSculptureMoneyTimes) {
    // The prices run 1, 2, 4, 6 for 0 to 3 times.
    const int price = iSculptureMoneyTimes < 1 ? 1 : 2 * iSculptureMoneyTimes;
    return GameConfig::GetGameId() == 201 ? 20 * price : price;
}

const ASculptureData* ASculptureDataLoader::GetData(int iQuality, int iLevel) const {
    const ASculptureData* next = nullptr;
    bool hasQuality = false;
    for (const ASculptureData& level : m_vSculpture) {
        hasQuality |= level.m_iQuality == iQuality;
        if (level.m_iQuality == iQuality && level.m_iLevel == iLevel + 1) return &level;
        if (level.m_iQuality == iQuality + 1 && level.m_iLevel == 1) next = &level;
    }
    // A quality without rows has no next level, even if the quality after it has a level 1.
    return hasQuality ? next : nullptr;
}

std::pair<int, int> ASculptureDataLoader::LevelOf(int iTotalLevel) const {
    std::pair<int, int> reached{1, 0};
    for (const ASculptureData& level : m_vSculpture) {
        // Each row counts as one raise: if quality 1 has 10 rows, 12 raises end at quality 2,
        // level 2. None gives {1, 0}, and too many stop at the last row.
        if (iTotalLevel-- <= 0) break;
        reached = {level.m_iQuality, level.m_iLevel};
    }
    return reached;
}

int ASculptureDataLoader::RunesFor(int iQuality, int iLevel, int iExp, int held, std::int64_t gold) const {
    // The cap depends on the stock: 120 held allow 100 runes, 30 allow 10, and 7 allow just those
    // 7. Each rune counts as one point of experience when the gold is checked, and the number
    // drops by one until the gold suffices.
    const int most = held >= 500 ? 200 : held >= 100 ? 100 : held >= 50 ? 20 : 10;
    int runes = GetData(iQuality, iLevel) ? std::clamp(held, 0, most) : 0;
    while (runes > 0 && CheckUpgradeStatus(iQuality, iLevel, iExp, runes).m_iSpendGold > gold) --runes;
    return runes;
}

void AGodEquipDataLoader::AddGEStrengthenData(const AGEStrengthenData& ges) {
    strengthenings.try_emplace({ges.m_eEquipType, ges.m_eQuality, ges.m_iLevel}, ges);
}

const AGEStrengthenData* AGodEquipDataLoader::LookupStrengthenData(EEquipType eEquipType, EPropQuality ePropQuality,
                                                                   int iLevel) const {
    return FindIn(strengthenings, {eEquipType, ePropQuality, iLevel});
}

int AGodEquipDataLoader::GetStat(const AEquipContent& piece, int iLevel, std::string_view sParamName) const {
    int value = piece.GetParam(sParamName);
    // Every step holds only its own gain, so steps of 5, 7 and 9 add 21 at level 3. The first
    // missing step ends the sum.
    for (int level = 1; level <= iLevel; ++level) {
        const AGEStrengthenData* const step = LookupStrengthenData(piece.m_eEquipType, piece.m_ePropQuality, level);
        if (!step) break;
        for (const auto& [name, gain] : step->m_vParams) {
            if (name == sParamName) value += gain;
        }
    }
    return value;
}
