// What all things of the game have in common: a fixed set of parameters, each of one type. A value of another type is
// turned into it; a text that is no number counts as 0.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "core/DBByteStream.h"
#include "data/ParamNameDefs.h"
#include "protocol/common.h"

/// In the order of the value's types.
enum class EParamType { Int, String, Int64, Float };
using ParamValue = std::variant<std::int32_t, std::string, std::int64_t, float>;

/// Who knows a parameter besides the server.
enum class ParamRoad {
    Everybody,  // the client and the database
    Server,     // the database
    Passing,    // the client
    Own         // nobody
};

struct ParamDef {
    ParamName name;
    EParamType type = EParamType::Int;
    ParamRoad road = ParamRoad::Everybody;
    std::int64_t most = type == EParamType::Int64 ? INT64_MAX : INT32_MAX;  // that can be gained

    bool IsForClient() const { return road == ParamRoad::Everybody || road == ParamRoad::Passing; }
    bool IsStored() const { return road == ParamRoad::Everybody || road == ParamRoad::Server; }
};

/// The parameters of one kind of object.
class ParamTable {
public:
    explicit ParamTable(std::span<const ParamDef> defs);

    std::span<const ParamDef> defs;
    /// The place of a parameter, or -1.
    int Find(ParamName name) const {
        const auto found = places.find(name.index);
        return found == places.end() ? -1 : found->second;
    }

private:
    std::unordered_map<std::int32_t, int> places;
};

namespace ParamIndex {

/// "param1234" for an index that belongs to no parameter of this program.
std::string getParamName(std::int32_t index);

}  // namespace ParamIndex

class AGameObj {
public:
    explicit AGameObj(const ParamTable& table);
    virtual ~AGameObj() = default;

    // A parameter that the object doesn't have is 0, or "Invalid Param"; setting it does nothing.

    std::int32_t GetIntParamValue(ParamName name) const { return std::get<std::int32_t>(Get(name, EParamType::Int)); }
    std::int64_t GetInt64ParamValue(ParamName name) const {
        return std::get<std::int64_t>(Get(name, EParamType::Int64));
    }
    float GetFloatParamValue(ParamName name) const { return std::get<float>(Get(name, EParamType::Float)); }
    std::string GetStringParamValue(ParamName name) const {
        return std::get<std::string>(Get(name, EParamType::String));
    }
    void SetParamValue(ParamName name, const ParamValue& value);
    void SetParamValue(const ParamUpdate& update) { SetParamValue(update.paramNameHash, update.sParamValue); }
    /// Called after each change of something that a database keeps.
    void RegistSaveFunc(std::function<void()> saveFunc) { saveFunction = std::move(saveFunc); }
    /// Gives the new value, which stays at 0 or above when protected. What goes beyond the highest is lost.
    int AddParamValue(ParamName name, int value, bool zeroProtect);
    /// The highest that can be gained.
    std::int64_t MostOf(ParamName name) const;

    /// All that a client may know; or only what has changed since the last list.
    std::vector<ParamUpdate> GetParamUpdates();
    std::vector<ParamUpdate> GetDirtyParamUpdates();
    bool IsDirty() const { return std::ranges::any_of(params, &Param::isDirty); }

    /// What a database keeps, one value after the other in the order of the table.
    DBByteStream OnWrite() const;
    void OnRead(DBByteStream& stream);

private:
    ParamValue Get(ParamName name, EParamType type) const;
    /// False when it stays as it was.
    bool Store(std::size_t place, const ParamValue& value);
    std::vector<ParamUpdate> TakeUpdates(bool isOnlyDirty);

    struct Param {
        ParamValue value;
        bool isDirty = false;
    };
    const ParamTable& table;
    std::vector<Param> params;
    std::function<void()> saveFunction;
};
