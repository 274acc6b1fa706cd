// Who plays here: the avatars of every account, kept in one file.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "model/AAvatarCommon.h"

// What the player owns, as he is told of it.

GCBagCellUpdateData::GCCell ToRecord(const ABagCell& cell);
GCSkillUpdateData::GCSkill ToRecord(const ASkill& skill);

class Accounts {
public:
    using Avatars = std::vector<std::shared_ptr<AAvatarCommon>>;

    /// A file that can't be read is put aside, and told of.
    explicit Accounts(std::filesystem::path file);

    Avatars& Of(const std::string& account) { return accounts[account]; }
    std::shared_ptr<AAvatarCommon> NewAvatar(const std::string& account, const std::string& name, int profession);
    bool IsNameTaken(const std::string& name) const;

    void Save() const;

private:
    std::filesystem::path file;
    std::map<std::string, Avatars> accounts;
    std::int64_t lastAvatarID = 1000;
};
