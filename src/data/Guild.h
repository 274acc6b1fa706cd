// A guild and its members, with the form in which the database keeps them. Nothing in the game has guilds yet.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>

#include "core/DBByteStream.h"

enum class EGildAuth { Master };

struct AGildMateData {
    std::int64_t avatarID = 0;
    std::string avatarName;
    std::int64_t gildExp = 0;
    int level = 0;
    EGildAuth auth = EGildAuth::Master;

    /// What an avatar of the model brings along.
    template <class Avatar>
    static AGildMateData Of(const Avatar& avatar) {
        return {avatar.AvatarID, avatar.AvatarName(), 0, avatar.GetLevel()};
    }

    DBByteStream OnWrite() const;
    void OnRead(DBByteStream stream);
};

struct AGildData {
    std::int64_t id = 0;
    std::string gildName;
    std::int64_t gildExp = 0;
    int gildLevel = 0;
    std::map<std::int64_t, AGildMateData> dGildMates;

    // False when that avatar is a member already.

    bool OnAddMate(const AGildMateData& mate) { return dGildMates.try_emplace(mate.avatarID, mate).second; }
    template <class Avatar>
    bool OnAddMate(const Avatar& avatar) {
        return OnAddMate(AGildMateData::Of(avatar));
    }
    bool OnAddMate(std::string sname, std::int64_t avatarid) { return OnAddMate({avatarid, std::move(sname)}); }

    DBByteStream OnWrite() const;
    /// Throws std::runtime_error when the blob is damaged; then nothing has changed.
    void OnRead(DBByteStream& stream);
};
