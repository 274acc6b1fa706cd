/*
 * Stores an object's parameters in a vector that runs parallel to its table, converts values
 * between the four types, and tracks what has changed. A value is converted to the table's type
 * when it is stored and to the requested type when it is read. Changes set a mark that lasts until
 * the parameter is listed in an update, and changes to stored parameters through SetParamValue
 * also call the save function. The database stream holds bare values, so writing and reading have
 * to walk the same table in the same order.
 */
#include "model/AGameObj.h"

#include <fmt/format.h>

#include <limits>

#include "core/typeParser.h"
#include "data/DataSet.h"

namespace {

// A local static, so that tables built during static initialisation find it ready. The views don't
// own their text: the names in a table have to live as long as this map is used.
std::unordered_map<std::int32_t, std::string_view>& KnownNames() {
    static std::unordered_map<std::int32_t, std::string_view> names;
    return names;
}

/// The value as an integer of that width; 0 when it is none, or out of range.
template <class Integer>
Integer ToInteger(const ParamValue& value) {
    // For 64 bits the double rounds up to 2^63, which no longer fits; the strict comparison below
    // keeps it out.
    constexpr double limit = double(std::numeric_limits<Integer>::max());
    // Works because EParamType lists the types in the order of the variant; the two can only be
    // changed together.
    switch (EParamType(value.index())) {
        case EParamType::Int: return std::get<std::int32_t>(value);
        case EParamType::Int64: {
            const std::int64_t number = std::get<std::int64_t>(value);
            return std::in_range<Integer>(number) ? Integer(number) : 0;
        }
        case EParamType::Float: {
            const float number = std::get<float>(value);
            // A fraction such as 2.5 gives 0 instead of being cut to 2. NaN fails the first test
            // and infinity the second.
            return number == std::trunc(number) && std::abs(number) < limit ? Integer(number) : 0;
        }
        case EParamType::String: return typeParser::Parse<Integer>(std::get<std::string>(value)).value_or(0);
    }
    return 0;
}

float ToFloat(const ParamValue& value) {
    switch (EParamType(value.index())) {
        case EParamType::Int: return float(std::get<std::int32_t>(value));
        case EParamType::Int64: return float(std::get<std::int64_t>(value));
        case EParamType::Float: return std::get<float>(value);
        case EParamType::String: return typeParser::Parse<float>(std::get<std::string>(value)).value_or(0);
    }
    return 0;
}

std::string ToText(const ParamValue& value) {
    return std::visit([](const auto& held) { return fmt::format("{}", held); }, value);
}

ParamValue As(EParamType type, const ParamValue& value) {
    if (EParamType(value.index()) == type) return value;
    switch (type) {
        case EParamType::Int: return ToInteger<std::int32_t>(value);
        case EParamType::Int64: return ToInteger<std::int64_t>(value);
        case EParamType::Float: return ToFloat(value);
        case EParamType::String: return ToText(value);
    }
    return {};
}

ParamValue Nothing(EParamType type) {
    // Text needs its own case, since converting the integer would give "0" and not an empty
    // string.
    return type == EParamType::String ? ParamValue(std::string()) : As(type, std::int32_t{0});
}

}  // namespace

// The span doesn't copy the definitions, so the array has to outlive the table.
ParamTable::ParamTable(std::span<const ParamDef> defs) : defs(defs) {
    for (std::size_t place = 0; place < defs.size(); ++place) {
        const ParamName& name = defs[place].name;
        // If a name occurs twice, the first place counts.
        places.try_emplace(name.index, int(place));
        KnownNames().try_emplace(name.index, name.text);
    }
}

std::string ParamIndex::getParamName(std::int32_t index) {
    const std::string_view* const name = FindIn(KnownNames(), index);
    return name ? std::string(*name) : fmt::format("param{}", index);
}

AGameObj::AGameObj(const ParamTable& table) : table(table) {
    // One parameter for each definition, in the same order: a place found in the table is also an
    // index into `params`. The initial values count as unchanged.
    for (const ParamDef& def : table.defs) params.push_back({Nothing(def.type)});
}

ParamValue AGameObj::Get(ParamName name, EParamType type) const {
    const int place = table.Find(name);
    if (place < 0) return type == EParamType::String ? "Invalid Param" : Nothing(type);
    return As(type, params[std::size_t(place)].value);
}

void AGameObj::SetParamValue(ParamName name, const ParamValue& value) {
    const int place = table.Find(name);
    // Storing a value equal to the held one ends here, without a save.
    if (place < 0 || !Store(std::size_t(place), value)) return;
    if (saveFunction && table.defs[std::size_t(place)].IsStored()) saveFunction();
}

bool AGameObj::Store(std::size_t place, const ParamValue& value) {
    Param& param = params[place];
    ParamValue wanted = As(table.defs[place].type, value);
    // Compared after the conversion, so the text "5" is no change to an integer that holds 5. An
    // earlier mark survives an equal value, and also a return to the former one.
    const bool isChange = param.value != wanted;
    param.isDirty |= isChange;
    param.value = std::move(wanted);
    return isChange;
}

std::int64_t AGameObj::MostOf(ParamName name) const {
    const int place = table.Find(name);
    // An unknown parameter still gets a limit, so that AddParamValue has a valid range to clamp
    // to.
    return place < 0 ? INT32_MAX : table.defs[std::size_t(place)].most;
}

int AGameObj::AddParamValue(ParamName name, int value, bool zeroProtect) {
    const std::int64_t held = GetInt64ParamValue(name), lowest = zeroProtect ? 0 : INT32_MIN;
    // The sum is taken in 64 bits, so two large ints don't overflow. With a highest value of 100,
    // 98 + 5 becomes 100, while a held 120 stays 120 and isn't cut down to the limit. Protected, 3
    // - 10 gives 0, otherwise -7.
    const std::int64_t sum = std::clamp(held + value, lowest, std::max(held, MostOf(name)));
    SetParamValue(name, sum);
    // The stored value of a 64-bit parameter may be larger than what is returned here.
    return int(std::min<std::int64_t>(sum, INT32_MAX));
}

std::vector<ParamUpdate> AGameObj::GetParamUpdates() { return TakeUpdates(false); }
std::vector<ParamUpdate> AGameObj::GetDirtyParamUpdates() { return TakeUpdates(true); }

// Both lists clear the marks of what they contain, so a change is not repeated in the next dirty
// list once a full list has carried it.
std::vector<ParamUpdate> AGameObj::TakeUpdates(bool isOnlyDirty) {
    std::vector<ParamUpdate> updates;
    for (std::size_t place = 0; place < params.size(); ++place) {
        if (isOnlyDirty ? !params[place].isDirty : !table.defs[place].IsForClient()) continue;
        updates.push_back({table.defs[place].name.index, ToText(params[place].value)});
        params[place].isDirty = false;
    }
    return updates;
}

DBByteStream AGameObj::OnWrite() const {
    DBByteStream stream;
    for (std::size_t place = 0; place < params.size(); ++place) {
        if (!table.defs[place].IsStored()) continue;
        const ParamValue& value = params[place].value;
        switch (table.defs[place].type) {
            // std::get throws when the type differs; it fits because the constructor and Store
            // give each value the type of its definition.
            case EParamType::Int: stream.WriteInt(std::get<std::int32_t>(value)); break;
            case EParamType::String: stream.WriteString(std::get<std::string>(value)); break;
            case EParamType::Int64: stream.WriteInt64(std::get<std::int64_t>(value)); break;
            case EParamType::Float: stream.WriteFloat(std::get<float>(value)); break;
        }
    }
    return stream;
}

// Uses Store and not SetParamValue, so loading doesn't trigger a save for each value. Values that
// differ from the present ones are marked as changed.
void AGameObj::OnRead(DBByteStream& stream) {
    for (std::size_t place = 0; place < params.size(); ++place) {
        if (!table.defs[place].IsStored()) continue;
        switch (table.defs[place].type) {
            case EParamType::Int: Store(place, stream.ReadInt()); break;
            case EParamType::String: Store(place, stream.ReadString()); break;
            case EParamType::Int64: Store(place, stream.ReadInt64()); break;
            case EParamType::Float: Store(place, stream.ReadFloat()); break;
        }
    }
}
