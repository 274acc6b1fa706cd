// An avatar, with what only the server knows of it.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <set>
#include <string>

#include "model/AAvatarCommon.h"

class Avatar : public AAvatarCommon {
public:
    /// What a player begins with.
    Avatar(std::int64_t id, const std::string& name, int profession);
    explicit Avatar(const nlohmann::json& stored);

    nlohmann::json ToJson() const;

    /// Its strength follows, before anything that it wears.
    void SetLevel(int level);

    std::map<std::int64_t, std::shared_ptr<AEquip>> equipment;  // by item: in the bag, or worn
    std::set<int> finishedMissions;
    nlohmann::json notes;  // whatever else rules have to remember, by subject
};

GCBagCellUpdateData::GCCell ToRecord(const ABagCell& cell);
GCSkillUpdateData::GCSkill ToRecord(const ASkill& skill);
