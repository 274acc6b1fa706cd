#include "model/AAvatarCommon.h"

#include <fmt/format.h>

#include <random>

#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Levels.h"

using namespace ParamNameDefs;

const ParamTable& AvatarParams();

namespace {

constexpr int seedLimit = 10000;

/// Fixed for good: the server draws from the same table.
const std::array<int, 2000>& RandomSeedsTable() {
    static const auto table = [] {
        std::array<int, 2000> seeds;
        std::mt19937 generator(20150601);
        for (int& seed : seeds) seed = int(generator() % seedLimit);
        return seeds;
    }();
    return table;
}

}  // namespace

AAvatarCommon::AAvatarCommon() : ACreatureBase(AvatarParams()) {}

void AAvatarCommon::reinit(std::int64_t avatarID, const std::string& avatarName, int contentID) {
    AvatarID = avatarID;
    mAvatarName = avatarName;
    SetParamValue(ParamNameDefs::ContentID, contentID);
}

std::string AAvatarCommon::AvatarName() const {
    return mAvatarName.empty() ? GetStringParamValue(NickName) : mAvatarName;
}

std::int64_t AAvatarCommon::FormatAvatarID(const std::string& sname, std::int64_t avatarID) {
    return avatarID * 9 + CRC::CRC16(sname + std::to_string(avatarID)) % 9;
}

void AAvatarCommon::GenerateRandomSeeds(int startCursor) {
    const int count = int(RandomSeedsTable().size());
    if (startCursor < 0) startCursor = ApiRandom::Instance().Next(count);
    iStartCursor = iCurCursor = std::min(startCursor, count);
    bHasRandom = true;
}

int AAvatarCommon::GetOneRandomSeed(int max) {
    if (!bHasRandom) return ApiRandom::Instance().Next(max);
    const auto& seeds = RandomSeedsTable();
    if (++iCurCursor >= int(seeds.size())) {
        iCurCursor = 0;
        if (++iStartCursor >= int(seeds.size())) iStartCursor = 0;
    }
    return seeds[std::size_t(iCurCursor)];
}

int AAvatarCommon::GetHp() const {
    const int standIn = GetIntParamValue(DummyHp);
    return standIn > 0 ? standIn : GetIntParamValue(Hp);
}

int AAvatarCommon::GetMp() const {
    const int mp = GetIntParamValue(Mp);
    return mp < 1 ? 200 : mp;
}

int AAvatarCommon::AddCurHp(int iValue) {
    const int hp = int(std::min<std::int64_t>(std::int64_t(GetCurHp()) + iValue, GetHp()));
    SetParamValue(ParamNameDefs::CurHp, hp);
    return hp;
}

int AAvatarCommon::AddCurMp(int iValue) { return AddParamValue(CurMp, std::min(iValue, GetMp() - GetCurMp()), true); }

int AAvatarCommon::GetVipLevel() const { return std::max(GetIntParamValue(VIPLevel), GetIntParamValue(VipLevelTemp)); }

int AAvatarCommon::VipValue(EVipWelfare welfare) const {
    return AVipDataLoader::Instance().GetVipValue(GetVipLevel(), welfare);
}

int AAvatarCommon::GetTempVipLevel() const {
    const int lent = GetIntParamValue(VipLevelTemp);
    return GetIntParamValue(VIPLevel) < lent ? lent : 0;
}

bool AAvatarCommon::CanGetVipReward(int vipLevel) const {
    return std::int32_t(std::uint32_t(GetIntParamValue(VipRewardStat)) & 1u << (vipLevel & 31)) > 0;
}

int AAvatarCommon::GetLastLevelCount(CGBuySubLevelCountRequest::EType eType) const {
    switch (eType) {
        case CGBuySubLevelCountRequest::EType::Elite: return GetEliteLevelCount();
        case CGBuySubLevelCountRequest::EType::Devil: return GetDevilLevelCount();
        default: return 0;
    }
}

int AAvatarCommon::GetLastDevilTreasureCount() const {
    return VipValue(EVipWelfare::DevilTreasure) - GetIntParamValue(EvilTreasureEnterCount);
}
int AAvatarCommon::GetLastGoldMinerCount() const {
    return VipValue(EVipWelfare::GoldMinerCount) - GetIntParamValue(BuyGoldMinerCount);
}
int AAvatarCommon::GetLastExchangePrestigeCount() const {
    return VipValue(EVipWelfare::ExchangePrestigeCount) - GetIntParamValue(ExchangePregstigeCount);
}
int AAvatarCommon::GetHonorFightMaxBuyTimes() const {
    return VipValue(EVipWelfare::MatchPvpBuyCount) + InitValueDefs::PVPHonorFightBuyNum;
}
int AAvatarCommon::GetTowerRushAccPrice() const {
    return InitValueDefs::cTowerRushAccPrice * std::max(GetMaxTowerCount() - GetCurTowerCount(), 0);
}

bool AAvatarCommon::CheckLevelUnlocked(int levelID) const {
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
    return level && (level->preLevelID <= 0 || levelComponentClient.FindLevelInfo(level->preLevelID));
}

bool AAvatarCommon::CheckLevelHasThrough(int levelID) const {
    return TemplateLevelA::Instance().GetLevelAByID(levelID) && levelComponentClient.FindLevelInfo(levelID);
}

std::map<int, int> AAvatarCommon::LookupAllPaymentHistory() const {
    std::map<int, int> history;  // 3:1,7:2
    const std::string text = GetStringParamValue(PaymentHistory);
    for (const std::string_view record : typeParser::Split(text, ',')) {
        const auto parts = typeParser::Split(record, ':');
        if (parts.size() < 2) continue;
        const int product = typeParser::intParse(parts[0], -1), times = typeParser::intParse(parts[1], -1);
        if (product > 0 && times > 0) history.try_emplace(product, times);
    }
    return history;
}

int AAvatarCommon::LookupBuyTimesByProductID(int iProductID) const {
    return ValueIn(LookupAllPaymentHistory(), iProductID);
}

bool AAvatarCommon::TestTitleValid(int titleID) const {
    return CSBitFieldDynamic(GetStringParamValue(ValidTitles)).Test(titleID);
}

bool AAvatarCommon::TestActiveKey(int activeKeyType) const {
    return CSBitFieldDynamic(GetStringParamValue(ActiveKeyUsed)).Test(activeKeyType);
}

void AAvatarCommon::UseActiveKey(int activeKeyType) {
    CSBitFieldDynamic used(GetStringParamValue(ActiveKeyUsed));
    if (used.Set(activeKeyType, true)) SetParamValue(ActiveKeyUsed, used.ToString());
}

std::shared_ptr<AEquip> AAvatarCommon::OnGetEquipedItem(EEquipType eType) const { return ValueIn(lEquips, eType); }

std::shared_ptr<AEquip> AAvatarCommon::OnEquip(std::shared_ptr<AEquip> ep) {
    if (!ep || !ep->equipContent()) return nullptr;
    return std::exchange(lEquips[ep->equipContent()->m_eEquipType], ep);
}

bool AAvatarCommon::IsEquiped(const AEquip* equip) const {
    if (!equip || !equip->equipContent()) return false;
    const std::shared_ptr<AEquip> worn = OnGetEquipedItem(equip->equipContent()->m_eEquipType);
    return worn && worn->m_iItemID() == equip->m_iItemID();
}

std::shared_ptr<AMonster> AAvatarCommon::ToCreatureBase() {
    if (!creatureBase) creatureBase = AMonster::Born(*this);
    return creatureBase;
}

GCTeammateData AAvatarCommon::ToTeammateData() const {
    const std::shared_ptr<AEquip> wing = OnGetEquipedItem(EEquipType::wing);
    const ASuitComponent& suits = suitComponentClient;
    return {.iAvatarID = AvatarID,
            .sAvatarName = AvatarName(),
            .iAvatarLevel = GetLevel(),
            .iAvatarFightPower = GetFightPower(),
            .iAvatarContentID = GetContentID(),
            .args = {suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3(),
                     wing ? wing->GetIntParamValue(ParamNameDefs::ContentID) : 0}};
}

Hit AAvatarCommon::OwnHit(int skillID) {
    const ASkill* const skill = skillComponentClient.LookSkillByID(skillID);
    return {.damage = skill ? float(GetSkillAtt()) * skill->GetHurtPercentage() : float(GetPhyAtt()),
            .trudam = float(GetTruDam()),
            .cri = float(GetCrit()),
            .critdam = float(GetCritDamage()),
            .rdm = GetOneRandomSeed(seedLimit)};
}

Hit AAvatarCommon::HitOf(const ACreatureBase& monster, float attack) const {
    return {.damage = attack,
            .trudam = ParamOf(monster, TruDam),
            .cri = ParamOf(monster, Crit),
            .critdam = ParamOf(monster, CritDamage)};
}

Hit AAvatarCommon::Defended(Hit hit, int defense) const {
    hit.defense = float(defense);
    hit.damred = float(GetRedDam());
    hit.crires = float(GetCriRes());
    return hit;
}

int AAvatarCommon::HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs) {
    bCrit = false;
    if (!target) return -5;
    if (!target->creatureData) return target->HitBy(*this, bCrit, skillID, skillArgs);
    Hit hit = OwnHit(skillID);
    hit.defense = ParamOf(*target, skillComponentClient.LookSkillByID(skillID) ? SkillDef : PhyDef);
    hit.damred = ParamOf(*target, RedDam);
    hit.crires = ParamOf(*target, CriRes);
    return GetHurt(hit, bCrit);
}

int AAvatarCommon::HitBy(ACreatureBase& attacker, bool& bCrit, int skillID, const std::vector<int>&) {
    bCrit = false;
    if (!attacker.creatureData) return 0;
    float attack = ParamOf(attacker, PhyAtt);
    int defense = GetPhyDef();
    if (const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(skillID)) {
        const ParamName relation = skill->sRelationParamName.empty() ? SkillAtt : ParamName(skill->sRelationParamName);
        if (relation != PhyAtt && relation != SkillAtt) return 0;
        if (relation == SkillAtt) defense = GetSkillDef();
        attack = float(attacker.GetIntParamValue(relation)) * skill->fRelationPercentage;
        attack = std::trunc(attack * (monsterParamUp + 1));
    }
    Hit hit = Defended(HitOf(attacker, attack), defense);
    hit.rdm = GetOneRandomSeed(seedLimit);
    hit.perDamage = float(attacker.GetIntParamValue(PerDamage));
    hit.targetHp = GetHp();
    return GetHurt(hit, bCrit);
}
