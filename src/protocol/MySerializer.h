// All types of the contract by a number, for tools that take whatever comes.
//
// The number is the type's place in the order of their full names, family by family and whatever the case of the
// letters. It lasts as long as the program: neither messages nor files hold one.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <typeinfo>

#include "protocol/Codec.h"

namespace MySerializer {

/// A record or an enumeration, whatever its type; or nothing. Copies share it.
class Value {
public:
    Value() = default;
    template <class T>
    requires(!std::same_as<T, Value>) Value(T value)
        : type(&typeid(T)), content(std::make_shared<T>(std::move(value))) {}
    Value(const std::type_info& type, std::shared_ptr<void> content) : type(&type), content(std::move(content)) {}

    const std::type_info& Type() const { return *type; }
    void* Content() const { return content.get(); }
    /// Throws std::bad_cast when it is something else.
    template <class T>
    T& As() const {
        if (*type != typeid(T)) throw std::bad_cast();
        return *static_cast<T*>(Content());
    }

private:
    const std::type_info* type = &typeid(void);
    std::shared_ptr<void> content;
};

struct KnownType {
    const char* name;
    const std::type_info& type;
    bool isRecord;
    void* (*make)();
    void (*destroy)(void* content);
    void (*write)(protocol::Encoder& to, const void* content);
    void (*read)(protocol::Decoder& from, void* content);
    std::string (*toJson)(const void* content);  // of a record, for the log
};
std::span<const KnownType> knownTypes();

/// -1 for any other type.
int GetKeyImpl(const std::type_info& type);

// What isn't of the key's type throws std::bad_cast. Any enumeration does for another one, and so does a plain
// std::int32_t. A key that no type has does nothing.

/// Behind what the encoder has already.
void Serialize(int key, const Value& value, protocol::Encoder& encoder);
/// Into the given record, or into a new one. For an enumeration the decoder stands in front of the number, behind the
/// head of its field.
Value Deserialize(int key, const Value& value, protocol::Decoder& decoder);

}  // namespace MySerializer
