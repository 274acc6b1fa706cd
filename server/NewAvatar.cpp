#include "NewAvatar.h"

#include "core/InitValueDefs.h"

using namespace ParamNameDefs;

std::shared_ptr<AAvatarCommon> NewAvatar(const std::string& name, int profession) {
    const auto avatar = std::make_shared<AAvatarCommon>();
    avatar->SetParamValue(NickName, name);
    const std::pair<ParamName, int> params[] = {
        {ContentID, profession}, {Level, 1},   {Energy, AAvatarCommon::cFullEnergy},
        {Gold, 10000},           {Money, 500}, {SkillPoint, 10}};
    for (const auto& [param, value] : params) avatar->SetParamValue(param, value);
    SetStrength(*avatar);

    GCSkillUpdateData skills;
    for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        if (skill->iOccupation == profession && skill->iLearnLevel <= 1) skills.skills.push_back({id});
    }
    avatar->skillComponentClient.OnReceiveSkillUpdate(skills);

    GCBagCellUpdateData bag{InitValueDefs::BagInitCellNum};
    const std::pair<int, int> items[] = {{InitValueDefs::cRestoreInBattleItemID, 5}, {InitValueDefs::cReviveItemID, 1}};
    for (const auto& [item, count] : items) bag.cells.push_back({int(bag.cells.size()) + 1, item, item, count});
    avatar->inventoryComponentClient.OnReceiveInventoryUpdate(bag);

    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        if (mission.missionType != EMissionType::main || mission.premissionID != 0) continue;
        avatar->missionComponentClient.AddAcceptedMission(mission.contentID);
        break;
    }
    return avatar;
}

void SetStrength(AAvatarCommon& avatar) {
    const int level = avatar.GetLevel();
    const std::pair<ParamName, int> params[] = {{Hp, 400 + 60 * level},
                                                {CurHp, 400 + 60 * level},
                                                {PhyAtt, 24 + 6 * level},
                                                {PhyDef, 10 + 4 * level},
                                                {SkillAtt, 20 + 5 * level},
                                                {SkillDef, 10 + 4 * level},
                                                {Crit, 100 + 10 * level},
                                                {CriRes, 50 + 5 * level},
                                                {CritDamage, 0},
                                                {Mp, 200},
                                                {CurMp, 200},
                                                {PhysicalStrength, 10 + level},
                                                {Intelligence, 10 + level},
                                                {MaxExp, 100 * level * level},
                                                {FightPower, 300 + 80 * level}};
    for (const auto& [param, value] : params) avatar.SetParamValue(param, value);
}
