// The names of the parameters that avatars, monsters, items and missions have. On the wire a parameter is known by 16
// bits of its name, its index.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace CRC {

/// CRC-16/XMODEM, one more byte.
constexpr std::uint16_t Next(std::uint32_t crc, std::uint8_t byte) {
    // The byte goes in over the upper half of the 16-bit register, bits 8 to 15, since the rounds
    // below take the highest bit first.
    crc ^= std::uint32_t(byte) << 8;
    // One round for each bit. Shifting binds tighter than ^, and both sides read the old crc, so
    // bit 15 is tested before it is shifted out. For crc 0 and byte 1 the register starts at
    // 0x0100, seven rounds only shift it to 0x8000, and the eighth shifts it out and leaves
    // 0x1021.
    for (int bit = 0; bit < 8; ++bit) crc = crc << 1 ^ (crc & 0x8000 ? 0x1021 : 0);
    // Bits pushed above bit 15 pile up in the 32-bit value without touching the lower ones. The
    // cast drops them, so the result can go in again as the next crc.
    return std::uint16_t(crc);
}

/// Of the first `count` bytes.
constexpr std::uint16_t CRC16(std::span<const std::uint8_t> bytes, int count) {
    // With a start of 0, no bytes give 0, and zero bytes at the front change nothing: {0, 1} and
    // {1} both give 0x1021.
    std::uint16_t crc = 0;
    // Ends at the shorter of the two, so a count beyond the span reads nothing outside it. The
    // comparison is signed, which makes a negative count read nothing instead of everything.
    for (std::size_t place = 0; place < bytes.size() && int(place) < count; ++place) crc = Next(crc, bytes[place]);
    return crc;
}

/// Whether the byte only goes on with the letter before it.
constexpr bool IsInsideLetter(char byte) { return (std::uint8_t(byte) & 0xC0) == 0x80; }
// The cast comes before the comparison because char may be signed: a byte such as 0xC3 would be
// negative there and pass as ASCII.
constexpr std::uint8_t AsciiOf(char letter) { return std::uint8_t(letter) < 0x80 ? std::uint8_t(letter) : '?'; }

/// Of a text; each letter beyond ASCII counts as "?".
constexpr std::uint16_t CRC16(std::string_view text) {
    std::uint16_t crc = 0;
    for (const char letter : text) {
        // In UTF-8 the first byte of a longer letter counts as one "?" and its other bytes are
        // skipped. "é" is C3 A9: C3 becomes "?", A9 is left out, so it has the same sum as a plain
        // "?". Names that differ only in such letters therefore share a sum.
        if (!IsInsideLetter(letter)) crc = Next(crc, AsciiOf(letter));
    }
    return crc;
}

/// A frame of five bytes: one that isn't looked at, two that count, and their sum.
constexpr bool Check(std::span<const std::uint8_t> frame) {
    // The size is tested first, since subspan and the two reads need it. The sum stands with its
    // high byte first: bytes 0 and 1 have the sum 0x1021, so a frame of x, 0, 1, 0x10, 0x21 passes
    // whatever x is. Bytes after the fifth have no influence.
    return frame.size() >= 5 && CRC16(frame.subspan(1), 2) == (frame[3] << 8 | frame[4]);
}
/// The same as a text.
constexpr bool Check(std::string_view text) {
    std::array<std::uint8_t, 5> frame{};
    std::size_t count = 0;
    for (const char letter : text) {
        // Fills the frame letter by letter, by the same rule as the sum of a text, so a long
        // letter takes one place and not two or three. Letters after the fifth are dropped. What
        // lands here is at most 0x7F, the bytes of the sum included.
        if (!IsInsideLetter(letter) && count < frame.size()) frame[count++] = AsciiOf(letter);
    }
    // The count has to be tested, or a text that is too short would be judged with the zeros that
    // fill up the frame. The array goes to the overload for bytes, so this is no recursion.
    return count == frame.size() && Check(frame);
}

}  // namespace CRC

/// A parameter by its name or its index. Those that the code knows stand below, so that a misspelt one doesn't compile.
struct ParamName {
    // Lets a literal be passed where a ParamName is expected: by way of string_view it would take
    // two conversions, and C++ makes only one by itself. The pointer must not be null.
    constexpr ParamName(const char* name) : ParamName(std::string_view(name)) {}
    // The index is worked out at once and stays good, but text only looks at the caller's
    // characters. Whoever keeps a ParamName and reads text later has to keep those characters
    // alive.
    constexpr ParamName(std::string_view name) : text(name), index(CRC::CRC16(name)) {}
    // Spares callers with a std::string the second conversion too. Made from a temporary string,
    // text is good only until the end of that expression.
    ParamName(const std::string& name) : ParamName(std::string_view(name)) {}
    // The number is taken as it is, not cut to 16 bits. One outside 0 to 65535 equals no parameter
    // that was made from a name.
    constexpr ParamName(std::int32_t index) : index(index) {}

    // Only the index counts, so a parameter read as a bare number equals the one that was made
    // from its name. Two names with the same sum would be equal as well.
    constexpr bool operator==(const ParamName& other) const { return index == other.index; }

    std::string_view text;  // empty when only the index is known
    // From a name it is 0 to 65535, and 0 for an empty name.
    std::int32_t index;
};

namespace ParamNameDefs {

// The literal makes the index, not the constant's name, and the two can differ: VIPLevel is
// "VipLevel". Changing a literal, even in the case of one letter, gives another index. Some
// literals are pieces to build names from: "Slot_weapon" and "Content" join to the name of
// Slot_weaponContent, and "DiamondSlot" with a digit to one of DiamondSlot0 to DiamondSlot9. A
// joined name gets the same index as its constant. A new name must not share its index with an old
// one, because comparisons see nothing else.
inline constexpr ParamName NickName{"nn"}, ContentID{"cid"}, OnlineTime{"ot"}, SavedMapID{"mid"}, SavedX{"mx"},
    SavedY{"my"}, Level{"level"}, Exp{"Exp"}, Energy{"Energy"}, OfflineTime{"OfflineTime"}, RefreshTime{"RefreshTime"},
    Gold{"Gold"}, Money{"Money"}, Prestige{"Prestige"}, Cookie{"Cookie"}, ArenaRank{"aR"}, ArenaChallengeNum{"aCN"},
    ArenaBuyNum{"aBN"}, ArenaCoolDown{"aCD"}, ArenaContinueWinNum{"aCWN"}, CurHp{"curhp"}, PhyAtt{"phyatt"},
    PhyAttBase{"phyattbase"}, PhyDef{"phydef"}, PhyDefBase{"phydefbase"}, SkillAtt{"skiatt"},
    SkillAttBase{"skiattbase"}, SkillDef{"skidef"}, SkillDefBase{"skidefbase"}, Hp{"hp"}, HpBase{"hpbase"},
    CurMp{"curmp"}, Mp{"mp"}, MpBase{"mpbase"}, TruDam{"trudam"}, TruDamBase{"trudambase"}, RedDam{"reddam"},
    RedDamBase{"reddambase"}, Crit{"crit"}, CritBase{"critbase"}, CriRes{"crires"}, CriResBase{"criresbase"},
    PhysicalStrength{"phystr"}, PhysicalStrengthBase{"phystrbase"}, Intelligence{"skiint"},
    IntelligenceBase{"skiintbase"}, CritDamage{"critdam"}, CritDamageBase{"critdambase"}, PerDamage{"perdam"},
    BattleParamsDiamonPlusSuffix{"DiamonSuffix"}, Slot_weapon{"Slot_weapon"}, Slot_armor{"Slot_armor"},
    Slot_boots{"Slot_boots"}, Slot_necklace{"Slot_necklace"}, Slot_belt{"Slot_belt"}, Slot_wing{"Slot_wing"},
    Slot_wristbands{"Slot_wristbands"}, Slot_god1{"Slot_god1"}, Slot_god2{"Slot_god2"}, Slot_god3{"Slot_god3"},
    Slot_god4{"Slot_god4"}, Slot_god5{"Slot_god5"}, Slot_fasion{"Slot_fasion"}, Slot_Suffix{"Content"},
    Slot_weaponContent{"Slot_weaponContent"}, Slot_armorContent{"Slot_armorContent"},
    Slot_bootsContent{"Slot_bootsContent"}, Slot_necklaceContent{"Slot_necklaceContent"},
    Slot_beltContent{"Slot_beltContent"}, Slot_wristbandsContent{"Slot_wristbandsContent"},
    Slot_wingContent{"Slot_wingContent"}, Slot_god1Content{"Slot_god1Content"}, Slot_god2Content{"Slot_god2Content"},
    Slot_god3Content{"Slot_god3Content"}, Slot_god4Content{"Slot_god4Content"}, Slot_god5Content{"Slot_god5Content"},
    Slot_fasionContent{"Slot_fasionContent"}, ItemID{"ItemID"}, Args0{"Args0"}, Args1{"Args1"}, TargetID{"TargetID"},
    StrengthenLevel{"StrengthenLevel"}, RandomShopGoods{"RandomShopGoods"},
    RandomShopLastRefreshTime{"RandomShopLastRefreshTime"}, CompletedMission{"CompletedMission"}, VIPLevel{"VipLevel"},
    SuitData{"SuitData"}, SuitValidatedProcess{"SuitValidatedProcess"}, CurSuitPre{"CurSuit"}, CurSuit1{"CurSuit1"},
    CurSuit2{"CurSuit2"}, CurSuit3{"CurSuit3"}, SkillPoint{"SkillPoint"}, DiamondSlotPref{"DiamondSlot"},
    DiamondSlot0{"DiamondSlot0"}, DiamondSlot1{"DiamondSlot1"}, DiamondSlot2{"DiamondSlot2"},
    DiamondSlot3{"DiamondSlot3"}, DiamondSlot4{"DiamondSlot4"}, DiamondSlot5{"DiamondSlot5"},
    DiamondSlot6{"DiamondSlot6"}, DiamondSlot7{"DiamondSlot7"}, DiamondSlot8{"DiamondSlot8"},
    DiamondSlot9{"DiamondSlot9"}, DailyCheckNum{"DailyCheckNum"}, DailyCheckTime{"DailyCheckTime"}, SavedZ{"mz"},
    SculptureTotalLevel{"SculptureTotalLevel"}, SculptureCurrentQuality{"SculptureCurrentQuality"},
    SculptureCurrentLevel{"SculptureCurrentLevel"}, SculptureCurrentExp{"SculptureCurrentExp"},
    SculptureAddPercent{"SculptureAddPercent"}, SculptureMoneyTimesToday{"SculptureMoneyTimeToday"},
    SculptureLastMoneyTime{"SculptureLastMoneyTime"}, MaxExp{"MaxExp"}, TeamID{"TeamID"},
    EquipCurQuality{"EquipCurQuality"}, SkillContentID{"SkillContentID"}, SkillQuality{"SkillQuality"},
    SkillLevel{"SkillLevel"}, SkillHurt{"SkillHurt"}, SkillStrenSuccessTimes{"SkillStrenSuccessTimes"},
    CurLevelID{"CurLevelID"}, CurLevelTimeStamp{"CurLevelTimeStamp"}, CurMissions{"CurMissions"},
    DailyMissions{"DailyMissions"}, LevelDatas{"LevelDatas"}, DailyMissionCompletedTimes{"DailyMissionCompletedTimes"},
    DailyMissionProgress{"DailyMissionProgress"}, DailyMissionRefreshTimes{"DailyMissionRefreshTimes"}, BaTi{"bati"},
    XuanYun{"xuanyun"}, WuDi{"wudi"}, BuyEnergyTimeDaily{"BuyEnergyTimeDaily"}, FightPower{"FightPower"},
    AvatarParamStart{"aps"}, AvatarParamEnd{"ape"}, ExchargeGoldCount{"ExchargeGoldCount"},
    OneDayGiftCount{"OneDayGiftCount"}, TowerCurCount{"TowerCurCount"}, TowerMaxCount{"TowerMaxCount"},
    TowerRewards{"TowerRewards"}, TowerFreeTime{"TowerFreeTime"}, TowerBuyTime{"TowerBuyTime"},
    TowerDoubleReward{"TowerDoubleReward"}, LevelReviveTime{"lrt"}, ActivePointStatus{"ActivePS"},
    RestoreInBattleTime{"rit"}, CurTitleID{"cti"}, ValidTitles{"vt"}, LastArenaRewardRank{"larr"},
    LastArenaRewardTime{"lart"}, EnergyRestoreTime{"ert"}, ExternalActivation{"ea"}, PVPTotalTimes{"pvptt"},
    PVPWinTimes{"pvpwt"}, PVPContinueWinTimes{"pvpcwt"}, PVPEscapeTimes{"pvpet"}, PVPHonorValue{"pvphv"},
    PVPHonorFightTimes{"pvphft"}, PVPHistory{"pvph"}, PVPHonorFightBuyNum{"pvphfbt"}, ActiveKeyUsed{"vku"},
    Weihu417{"wh417"}, Weihu418{"wh418"}, Weihu4181{"wh4181"}, Weihu419{"wh419"}, Weihu422{"wh422"}, Weihu{"wh"},
    Weihu423{"wh423"}, Weihu4231{"wh4231"}, Weihu424{"wh424"}, VipExp{"vex"}, VipRewardStat{"VipRewardStat"},
    KingGameCheck{"kgc"}, KingGameCheckGen{"kgcg"}, KingGameCheckTime{"kgct"}, KilledMonser{"kmc"},
    KilledMonserThisLevel{"kmcl"}, PayLotteryItemPrefix{"plip"}, PayLotteryCount{"plic"}, PayCouponID{"pc"},
    PayCouponDay{"pcd"}, PayCouponTime{"pct"}, PayPlusRewardID{"ppr"}, KingGamePreparedAvatars{"kgpa"},
    KingGameCurSection{"kgcs"}, KingGameWinAvatarsCID{"kgwacid"}, KingGameWinAvatarsID{"kgwaid"},
    KingGameWinAvatarsName{"kgwan"}, KingGameWinAvatarsRank{"kgwar"}, KingGameWinAvatarsOut{"kgwao"},
    KingGameKingID{"kgkid"}, KingGameKingBetrayID{"kgkbid"}, KingGameKingName{"kgkn"}, KingGameKingContentID{"kgkcid"},
    KingGameKingCurSuit1{"kgkcs1"}, KingGameKingCurSuit2{"kgkcs2"}, KingGameKingWing{"kgkw"}, KingGameKingRose{"kgkr"},
    KingGameKingShit{"kgks"}, KingGameKingDefensed{"kgkd"}, KingGameKingGen{"kgkg"}, KingGameRankData{"kgr"},
    CommonLotteryLog{"cll"}, DummyHp{"dm"}, PvpTowerBattleCount{"tbc"}, PvpTowerWinCount{"twc"},
    PvpTowerContinuesWinCount{"tcwc"}, PvpTowerEscapeCount{"tec"}, EvilTreasureEnterCount{"eec"},
    ZentroLevelCount{"elc"}, DevilLevelCount{"dlc"}, BuyZentroLevelCount{"blc1"}, BuyDevilLevelCount{"blc2"},
    TotalPayRMB{"tpr"}, FirstPayReward{"fpr"}, TowerPvpDailyCount{"tpdc"}, TowerPvpDailyCountDoubleReward{"tcd"},
    LastDailyEnergyBottleTime{"ldebt"}, DailyEnergyBottle{"deb"}, SuitRandomParam{"srp"}, SuitRandomParamTemp{"srpt"},
    BuyGoldMinerCount{"bgmc"}, ExchangePregstigeCount{"epc"}, PaymentHistory{"payhis"}, VipLevelTemp{"VipLevelT"},
    VipLevelTime{"vltime"}, EquipCreateTime{"ect"}, CurHpPercentage{"curhpp"}, RoleCreateTime{"rct"},
    DailySignin{"daysign"}, DailyOnlineTime{"dot"};

inline constexpr int MaxSlotNum = 10, cPayLotteryItemNum = 10;

/// The stats that count in a fight.
inline constexpr std::array sBattleParamName = {PhyAtt,       PhyDef,     SkillAtt, SkillDef, Hp,
                                                Crit,         CriRes,     TruDam,   RedDam,   PhysicalStrength,
                                                Intelligence, CritDamage, Mp};
// The name is summed once and its index looked for among the thirteen above. The match is for
// whole names: "phyatt" is found, while "phyattbase" and "curhp" are not.
constexpr bool IsBattleParam(std::string_view name) {
    return std::find(sBattleParamName.begin(), sBattleParamName.end(), ParamName(name)) != sBattleParamName.end();
}

}  // namespace ParamNameDefs

namespace ParamIndex {

// The same number as the index of a ParamName made from that name, for callers who need no object.
// Widened from 16 unsigned bits, it is not negative.
constexpr std::int32_t getParamIndex(std::string_view name) { return CRC::CRC16(name); }

}  // namespace ParamIndex
