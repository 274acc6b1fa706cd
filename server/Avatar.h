// An avatar, with what only the server knows of it.
#pragma once

#include <cstdint>
#include <memory>
#include <nlohmann/json.hpp>
#include <set>
#include <string>

#include "core/ApiDateTime.h"
#include "model/AAvatarCommon.h"

class Avatar : public AAvatarCommon {
public:
    /// What a player begins with.
    Avatar(std::int64_t id, const std::string& name, int profession);
    /// Throws when that is none. One without an id has lost it, and needs another.
    explicit Avatar(const nlohmann::json& stored);

    nlohmann::json ToJson() const;
    /// Its parameters, without the field of owned outfits: one bit can make that too long for a database.
    DBByteStream OnWrite() const;
    void OnRead(DBByteStream& stream);

    /// With the strength that every avatar has at that level.
    void SetLevel(int level);
    /// What it could learn there and hasn't yet.
    GCSkillUpdateData NewSkills() const;
    /// Its stats, with all that it wears and owns, and the fight power that follows.
    void CountStats();

    std::shared_ptr<AEquip> OnGetEquipedItem(EEquipType eType) const override;
    /// A piece of that kind, which nobody wears yet.
    AEquip& AddEquipment(int contentID);
    /// Instead of what is worn there; nothing takes it off.
    void Wear(EEquipType place, const AEquip* equip);

    /// True at the first call of each day, by the name of what is asked for; then its counts begin anew. Other spans of
    /// time count as days, too, when they are numbered as these are.
    bool StartsDay(const char* subject, std::uint64_t today = ApiDateTime::DayOf(ApiDateTime::SecondsFromBegin()));

    std::set<int> finishedMissions;
    nlohmann::json notes;  // whatever else rules have to remember, by subject

    static constexpr std::int64_t firstItem = 1'000'000'000;  // beyond the ids of all kinds of items
    bool isDamaged = false;                                   // something of what was stored had to be left out

private:
    nlohmann::json unknown;  // by list, what no table has any more
};

GCBagCellUpdateData::GCCell ToRecord(const ABagCell& cell);
GCSkillUpdateData::GCSkill ToRecord(const ASkill& skill);
