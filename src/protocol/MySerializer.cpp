#include "protocol/MySerializer.h"

#include <typeindex>
#include <unordered_map>

#include "protocol/dbcache.h"
#include "protocol/game.h"
#include "protocol/gm.h"
#include "protocol/login.h"
#include "protocol/master.h"
#include "protocol/pay.h"

namespace MySerializer {
namespace {

template <class Type>
void* Make() {
    return new Type();
}
template <class Type>
void Destroy(void* content) {
    delete static_cast<Type*>(content);
}
template <class Record>
void WriteRecord(protocol::Encoder& to, const void* content) {
    WriteFields(to, *static_cast<const Record*>(content));
}
template <class Enumeration>
void WriteNumber(protocol::Encoder& to, const void* content) {
    Enumeration value;
    std::memcpy(&value, content, sizeof value);  // it may be another one
    protocol::WriteFields(to, value);
}
template <class Record>
void ReadRecord(protocol::Decoder& from, void* content) {
    ReadFields(from, *static_cast<Record*>(content));
}
template <class Enumeration>
void ReadNumber(protocol::Decoder& from, void* content) {
    from.Read(*static_cast<Enumeration*>(content));
}
template <class Record>
std::string Json(const void* content) {
    return protocol::ToJson(*static_cast<const Record*>(content));
}

const KnownType types[] = {
#define RECORD(type) \
    {type::name, typeid(type), true, Make<type>, Destroy<type>, WriteRecord<type>, ReadRecord<type>, Json<type>},
#define ENUMERATION(type, name) \
    {name, typeid(type), false, Make<type>, Destroy<type>, WriteNumber<type>, ReadNumber<type>, nullptr},
#include "protocol/dbcache.types"
#include "protocol/game.types"
#include "protocol/gm.types"
#include "protocol/login.types"
#include "protocol/master.types"
#include "protocol/pay.types"
#undef RECORD
#undef ENUMERATION
};

bool IsKey(int key) { return key >= 0 && key < int(std::size(types)); }

/// All enumerations are numbers of 32 bits.
bool IsNumber(const std::type_info& type) {
    const int key = GetKeyImpl(type);
    return type == typeid(std::int32_t) || (IsKey(key) && !types[key].isRecord);
}

void Check(const KnownType& type, const Value& value) {
    if (type.isRecord ? value.Type() != type.type : !IsNumber(value.Type())) throw std::bad_cast();
}

}  // namespace

std::span<const KnownType> knownTypes() { return types; }

int GetKeyImpl(const std::type_info& type) {
    static const auto keys = [] {
        std::unordered_map<std::type_index, int> places;
        for (const KnownType& known : types) places.emplace(known.type, int(places.size()));
        return places;
    }();
    const auto found = keys.find(type);
    return found == keys.end() ? -1 : found->second;
}

void Serialize(int key, const Value& value, protocol::Encoder& encoder) {
    if (!IsKey(key)) return;
    Check(types[key], value);
    protocol::Encoder own;
    types[key].write(own, value.Content());
    const std::string before = encoder.Take();
    encoder.Clear();
    encoder.Raw(own.Take());  // it writes from the end to the front
    encoder.Raw(before);
}

Value Deserialize(int key, const Value& value, protocol::Decoder& decoder) {
    if (!IsKey(key)) return {};
    const KnownType& type = types[key];
    if (value.Content()) Check(type, value);
    const bool isFilled = value.Content() && type.isRecord;
    const Value read = isFilled ? value : Value(type.type, {type.make(), type.destroy});
    type.read(decoder, read.Content());
    return read;
}

}  // namespace MySerializer
