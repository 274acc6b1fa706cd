#include "Avatar.h"

#include "core/InitValueDefs.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

using Bytes = std::vector<std::uint8_t>;

const AMissionData* FirstMission() {
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        if (mission.missionType == EMissionType::main && mission.premissionID == 0) return &mission;
    }
    return nullptr;
}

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
                                                {Gold, 10000},
                                                {Money, 500},
                                                {SkillPoint, 10}};
    for (const auto& [param, value] : params) SetParamValue(param, value);
    SetLevel(1);

    GCSkillUpdateData skills;
    for (const auto& [skillID, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        if (skill->iOccupation == profession && skill->iLearnLevel <= 1) skills.skills.push_back({skillID});
    }
    skillComponentClient.OnReceiveSkillUpdate(skills);

    GCBagCellUpdateData bag{InitValueDefs::BagInitCellNum};
    const std::pair<int, int> items[] = {{InitValueDefs::cRestoreInBattleItemID, 5}, {InitValueDefs::cReviveItemID, 1}};
    for (const auto& [item, count] : items) bag.cells.push_back({int(bag.cells.size()) + 1, item, item, count});
    inventoryComponentClient.OnReceiveInventoryUpdate(bag);

    if (const AMissionData* const mission = FirstMission()) {
        missionComponentClient.AddAcceptedMission(mission->contentID);
    }
}

void Avatar::SetLevel(int level) {
    const std::pair<ParamName, int> params[] = {{Level, level},
                                                {Hp, 400 + 60 * level},
                                                {ParamNameDefs::CurHp, 400 + 60 * level},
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
    for (const auto& [param, value] : params) SetParamValue(param, value);
}

json Avatar::ToJson() const {
    json cells = json::array(), skills = json::array(), missions = json::array(), equips = json::array();
    for (const ABagCell* const cell : inventoryComponentClient.AllCells()) cells.push_back(cell->ToDBString());
    for (const ASkill& skill : skillComponentClient.AllSkills()) skills.push_back(skill.ToDBString());
    for (const auto& mission : missionComponentClient.GetAcceptedMissions()) missions.push_back(mission->ToString());
    for (const auto& [item, equip] : equipment) equips.push_back(equip->OnWrite().Data());
    return {{"id", AvatarID},
            {"params", OnWrite().Data()},
            {"cellCount", inventoryComponentClient.CurrentCellCount},
            {"cells", cells},
            {"skills", skills},
            {"missions", missions},
            {"equipment", equips},
            {"finishedMissions", finishedMissions},
            {"notes", notes}};
}

Avatar::Avatar(const json& stored) {
    AvatarID = stored.at("id");
    DBByteStream params(stored.at("params").get<Bytes>());
    OnRead(params);
    GCBagCellUpdateData bag{stored.at("cellCount")};
    for (const std::string text : stored.at("cells")) bag.cells.push_back(ToRecord(ABagCell::FromDBString(text)));
    inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    GCSkillUpdateData skills;
    for (const std::string text : stored.at("skills")) {
        ASkill skill;
        skill.InitFromDBString(text);
        skills.skills.push_back(ToRecord(skill));
    }
    skillComponentClient.OnReceiveSkillUpdate(skills);
    for (const std::string text : stored.at("missions")) {
        if (const auto mission = AMission::FromDB(text)) missionComponentClient.Accept(mission);
    }
    for (const json& bytes : stored.value("equipment", json::array())) {
        DBByteStream values(bytes.get<Bytes>());
        const auto equip = std::make_shared<AEquip>(0);
        equip->OnRead(values);
        equip->UpdateByParamUpdates(
            {{ParamNameDefs::ContentID.index, equip->GetStringParamValue(ParamNameDefs::ContentID)}});
        equipment[equip->m_iItemID()] = equip;
    }
    finishedMissions = stored.value("finishedMissions", std::set<int>());
    notes = stored.value("notes", json());
}
