#include "Accounts.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "NewAvatar.h"
#include "engine/Log.h"

using nlohmann::json;

namespace {

json ToJson(const AAvatarCommon& avatar) {
    json cells = json::array(), skills = json::array(), missions = json::array();
    for (const ABagCell* const cell : avatar.inventoryComponentClient.AllCells()) cells.push_back(cell->ToDBString());
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) skills.push_back(skill.ToDBString());
    for (const auto& mission : avatar.missionComponentClient.GetAcceptedMissions())
        missions.push_back(mission->ToString());
    return {{"id", avatar.AvatarID},
            {"params", avatar.OnWrite().Data()},
            {"cellCount", avatar.inventoryComponentClient.CurrentCellCount},
            {"cells", cells},
            {"skills", skills},
            {"missions", missions}};
}

std::shared_ptr<AAvatarCommon> FromJson(const json& stored) {
    const auto avatar = std::make_shared<AAvatarCommon>();
    avatar->AvatarID = stored.at("id");
    DBByteStream params(stored.at("params").get<std::vector<std::uint8_t>>());
    avatar->OnRead(params);
    GCBagCellUpdateData bag{stored.at("cellCount")};
    for (const std::string text : stored.at("cells")) bag.cells.push_back(ToRecord(ABagCell::FromDBString(text)));
    avatar->inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    GCSkillUpdateData skills;
    for (const std::string text : stored.at("skills")) {
        ASkill skill;
        skill.InitFromDBString(text);
        skills.skills.push_back(ToRecord(skill));
    }
    avatar->skillComponentClient.OnReceiveSkillUpdate(skills);
    for (const std::string text : stored.at("missions")) {
        if (const auto mission = AMission::FromDB(text)) avatar->missionComponentClient.Accept(mission);
    }
    return avatar;
}

}  // namespace

GCBagCellUpdateData::GCCell ToRecord(const ABagCell& cell) {
    return {cell.Position, cell.ItemID, int(cell.ContentID), cell.ItemCount};
}
GCSkillUpdateData::GCSkill ToRecord(const ASkill& skill) {
    return {skill.contentID, int(skill.quality), skill.level, skill.strenSuccessTimes, skill.hurtAddition};
}

Accounts::Accounts(std::filesystem::path path) : file(std::move(path)) {
    std::ifstream stream(file);
    if (!stream) return;
    try {
        const json stored = json::parse(stream);
        lastAvatarID = stored.at("lastAvatarID");
        for (const auto& [account, avatars] : stored.at("accounts").items()) {
            for (const json& avatar : avatars) accounts[account].push_back(FromJson(avatar));
        }
    } catch (const std::exception& error) {
        const std::filesystem::path aside = file.string() + ".damaged";
        std::filesystem::rename(file, aside);
        accounts.clear();
        engine::log::Error("{} is damaged and was put aside as {}: {}", file.string(), aside.string(), error.what());
    }
}

std::shared_ptr<AAvatarCommon> Accounts::NewAvatar(const std::string& account, const std::string& name,
                                                   int profession) {
    const std::shared_ptr<AAvatarCommon> avatar = ::NewAvatar(name, profession);
    avatar->AvatarID = ++lastAvatarID;
    accounts[account].push_back(avatar);
    Save();
    return avatar;
}

bool Accounts::IsNameTaken(const std::string& name) const {
    for (const auto& [account, avatars] : accounts) {
        for (const auto& avatar : avatars) {
            if (avatar->AvatarName() == name) return true;
        }
    }
    return false;
}

void Accounts::Save() const {
    json stored{{"lastAvatarID", lastAvatarID}, {"accounts", json::object()}};
    for (const auto& [account, avatars] : accounts) {
        for (const auto& avatar : avatars) stored["accounts"][account].push_back(ToJson(*avatar));
    }
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path fresh = file.string() + ".new";
    std::ofstream stream(fresh);
    stream << stored.dump(-1, ' ', false, json::error_handler_t::replace);
    stream.close();
    if (!stream) return engine::log::Error("{} can't be written", file.string());
    std::filesystem::rename(fresh, file);
}
