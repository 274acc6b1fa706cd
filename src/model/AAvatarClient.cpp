#include "model/AAvatarClient.h"

#include <ranges>

#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "model/AArenaManagerClient.h"
#include "model/KeptForAvatar.h"
#include "net/AClientApis.h"
#include "protocol/invitations.h"

using namespace ParamNameDefs;

namespace {

/// Of a monster that all players share, the server reckons too. What others do to a tower they report themselves.
void ReportHit(const AAvatarClient& avatar, const ACreatureBase& monster, bool isAvatarHitting, int skillID,
               const std::vector<int>& skillArgs) {
    if (monster.creatureData->MonsterType == TYPE_MONSTER::Tower) {
        if (&avatar != &AGameClient::myAvatar()) return;
        std::int64_t attacker = avatar.AvatarID, target = monster.instanceID();
        if (!isAvatarHitting) std::swap(attacker, target);
        AClientApis::CombatWithMonsterRequest(attacker, target, skillID, skillArgs);
    } else if (monster.creatureData->MonsterType == TYPE_MONSTER::WorldBoss) {
        AClientApis::CombatWithWorldBossRequest(isAvatarHitting, skillID, skillArgs.empty() ? 0 : skillArgs[0]);
    }
}

std::shared_ptr<AAvatarClient>& Mine() {
    static std::shared_ptr<AAvatarClient> avatar;
    return avatar;
}

/// Of the player's avatars that were in the city since the start, by server and id.
AFriendComponent::Conversations& ConversationsOf(std::int64_t avatarID) {
    static std::map<std::pair<int, std::int64_t>, AFriendComponent::Conversations> all;
    return all[{AClientApis::myUserInfo().iSelectedGameServerID, avatarID}];
}

}  // namespace

std::shared_ptr<AAvatarClient> AAvatarClient::FromInfo(const GCCheckAvatarParamNotify& info) {
    const auto avatar = std::make_shared<AAvatarClient>();
    avatar->reinit(info.avatarID, info.avatarName, info.avatarContentID);
    if (info.lSuitIDs.size() == 3) {
        avatar->suitComponentClient.Wear(info.lSuitIDs[0], info.lSuitIDs[1], info.lSuitIDs[2]);
    }
    for (const std::int64_t contentID : info.lEquipContents) avatar->OnEquip(contentID);
    const std::pair<ParamName, int> params[] = {{Level, info.avatarLv},
                                                {PhyAtt, info.phyatt},
                                                {PhyDef, info.phydef},
                                                {SkillAtt, info.skiatt},
                                                {SkillDef, info.skidef},
                                                {Hp, info.hp},
                                                {ParamNameDefs::CurHp, info.curhp},
                                                {TruDam, info.trudam},
                                                {Crit, info.crit},
                                                {CriRes, info.crires},
                                                {RedDam, info.reddam},
                                                {CritDamage, info.critdam},
                                                {Mp, 200},
                                                {CurMp, 200}};
    for (const auto& [name, value] : params) avatar->SetParamValue(name, value);
    avatar->GenerateRandomSeeds(info.randomSeedsCursor);
    if (info.skillUpdateData) avatar->skillComponentClient.OnReceiveSkillUpdate(*info.skillUpdateData);
    return avatar;
}

void AAvatarClient::Move(int mapID, const GCMoveResultData::GCSyncAvatarInfo& to) {
    orignalMapData.CopyData(mapData);
    mapData.Move(mapID, {to.targetX, to.targetY, to.targetZ}, {to.rotationX, to.rotationY, to.rotationZ});
    mapData.bMoving = to.bMoving;
}

std::shared_ptr<AEquip> AAvatarClient::OnGetEquipedItem(EEquipType eType) const {
    const std::int64_t itemID = GetInt64ParamValue(AEquip::GetSlotNameByEquipType(eType));
    return itemID > 0 ? AEquipmentManagerClient::Instance().GetEquipByID(itemID) : nullptr;
}

void AAvatarClient::OnEquip(std::int64_t contentID) {
    const auto equip = std::make_shared<AEquip>(contentID);
    equip->UpdateByParamUpdates({{ParamNameDefs::ContentID.index, std::to_string(contentID)}});
    OnEquip(equip);
}

int AAvatarClient::HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs) {
    const int hurt = AAvatarCommon::HitTarget(target, bCrit, skillID, skillArgs);
    if (target && target->creatureData) ReportHit(*this, *target, true, skillID, skillArgs);
    return hurt;
}

int AAvatarClient::HitBy(ACreatureBase& attacker, bool& bCrit, int skillID, const std::vector<int>& skillArgs) {
    bCrit = false;
    if (!attacker.creatureData) {
        auto* const player = dynamic_cast<AAvatarClient*>(&attacker);
        if (!player) return 0;
        const bool isSkill = player->skillComponentClient.LookSkillByID(skillID);
        return GetHurt(Defended(player->OwnHit(skillID), isSkill ? GetSkillDef() : GetPhyDef()), bCrit);
    }
    // A monster may stand for another player.
    std::shared_ptr<AAvatarClient> player;
    if (attacker.creatureData->isRealAvatar) {
        player = otherAvatarComponentClient.OnGetAvatar(attacker.instanceID());
        if (!player) return 0;
    }
    const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(skillID);
    int hurt = 0;
    Hit hit;
    bool isHit = true;
    if (skill && player) {
        if (!player->skillComponentClient.LookSkillByID(skillID)) return 0;
        hit = Defended(player->OwnHit(skillID), GetSkillDef());
    } else {
        ParamName relation = PhyAtt;
        if (skill) relation = skill->sRelationParamName.empty() ? SkillAtt : ParamName(skill->sRelationParamName);
        isHit = relation == PhyAtt || relation == SkillAtt;
        const float attack = (skill ? skill->fRelationPercentage : 1) * ParamOf(attacker, relation);
        hit = Defended(HitOf(attacker, attack), GetPhyDef());
        if (isHit) hit.rdm = (player ? *player : *this).GetOneRandomSeed(10000);
    }
    if (isHit) {
        hit.perDamage = float(attacker.GetIntParamValue(PerDamage));
        hit.targetHp = GetHp();
        hurt = GetHurt(hit, bCrit);
    }
    ReportHit(*this, attacker, false, skillID, skillArgs);
    return hurt;
}

bool ACommonInvite::CheckOutOfTime(float seconds) const {
    return std::chrono::duration<float>(std::chrono::steady_clock::now() - startTime).count() > seconds;
}

ACommonInvite AAvatarClient::OnAddCommonInvite(const GCCommonInviteNotify& notify) {
    const auto held = std::ranges::find_if(allInvites, [&](const ACommonInvite& invite) {
        return invite.eType == notify.eType && invite.inviterID == notify.inviterID;
    });
    ACommonInvite& invite =
        held == allInvites.end() ? allInvites.emplace_back(notify.eType, notify.inviterID, notify.inviterName) : *held;
    invite.inviteArgs = notify.args;
    return invite;
}

std::optional<ACommonInvite> AAvatarClient::PopCommonInvite() {
    if (allInvites.empty()) return {};
    const ACommonInvite invite = std::move(allInvites.front());
    allInvites.pop_front();
    return invite;
}

void AAvatarClient::DropLapsedInvites() {
    const auto isOver = [](const ACommonInvite& invite) {
        return invite.CheckOutOfTime(float(ACommonInvite::Patience(invite.eType)));
    };
    std::erase_if(allInvites, isOver);
}

std::vector<ACommonInvite> AAvatarClient::GetInvites(ACommonInvite::EType eType) const {
    std::vector<ACommonInvite> invites(allInvites.begin(), allInvites.end());
    std::erase_if(invites, [&](const ACommonInvite& invite) { return invite.eType != eType; });
    return invites;
}

std::optional<GCAnnouncementNotify> AAvatarClient::OnPopOneAnnouncement() {
    if (lAnnouncements.empty()) return {};
    const GCAnnouncementNotify announcement = std::move(lAnnouncements.front());
    lAnnouncements.pop_front();
    return announcement;
}

std::shared_ptr<AAvatarClient> AOtherAvatarComponentClient::AddAvatar(const GCCheckAvatarParamNotify& avatarInfo) {
    return dOtherAvatars[avatarInfo.avatarID] = AAvatarClient::FromInfo(avatarInfo);
}

std::shared_ptr<AAvatarClient> AOtherAvatarComponentClient::OnGetAvatar(std::int64_t avatarID) const {
    return ValueIn(dOtherAvatars, avatarID);
}

std::vector<std::shared_ptr<AAvatarClient>> AOtherAvatarComponentClient::allAvatars() const {
    const auto all = std::views::values(dOtherAvatars);
    return {all.begin(), all.end()};
}

AArenaManagerClient& AArenaManagerClient::Instance() {
    static KeptForAvatar<AArenaManagerClient> instance;
    return *instance;
}

int AArenaManagerClient::GetColdTimeSeconds() const {
    return int(InitValueDefs::ARENA_CHALLENGE_COOLDOWN_TIME -
               ApiDateTime::SecondsSince(AGameClient::myAvatar().GetInt64ParamValue(ArenaCoolDown)));
}

int AArenaManagerClient::GetValidChallengeNum() const {
    const AAvatarClient& me = AGameClient::myAvatar();
    return me.GetIntParamValue(ArenaBuyNum) - me.GetIntParamValue(ArenaChallengeNum) +
           InitValueDefs::ARENA_VALID_CHALLENGE_NUM;
}

AAvatarClient& AGameClient::myAvatar() {
    if (!Mine()) Mine() = std::make_shared<AAvatarClient>();
    return *Mine();
}

void AGameClient::InitMyAvatar(std::int64_t avatarID, const std::string& avatarName, int contentID) {
    AAvatarClient& me = myAvatar();
    const bool isNew = me.AvatarID != avatarID;  // he is told once more when he has entered
    me.reinit(avatarID, avatarName, contentID);
    if (isNew) me.friendComponentClient.conversations = ConversationsOf(avatarID);
}

std::shared_ptr<AAvatarClient> AGameClient::KeepMyAvatar() {
    myAvatar();
    return Mine();
}

void AGameClient::DestroyMyAvatar() {
    if (Mine()) ConversationsOf(Mine()->AvatarID) = std::move(Mine()->friendComponentClient.conversations);
    Mine().reset();
    DataManager::SetCurTask(nullptr);
}
