// How records travel: Protocol Buffers on the wire, with presence and error rules of our own.
//
//     const std::string bytes = protocol::Encode(CGRushLevelRequest{levelID});
//     const auto result = protocol::Decode<GCRushLevelResult>(bytes);
//
// A field at its default isn't written, unless it is required; nothing need be present. A value that an enumeration
// doesn't declare is an error both ways: it must never be taken for the first declared one, which mostly means success.
// Fields that a record doesn't know are kept and written back.
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace protocol {

/// Names the record and the field.
class ProtocolError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A text that travels even when it is empty, but not when nobody ever set it.
class RequiredString : public std::string {
public:
    RequiredString() = default;
    /// Of anything that makes a text; a copy of another one stays as unset as that.
    template <class Text>
    requires(std::is_constructible_v<std::string, Text> && !std::same_as<std::remove_cvref_t<Text>, RequiredString>)
        RequiredString(Text&& text)
        : std::string(std::forward<Text>(text)), isSet(true) {}

    bool IsSet() const { return isSet || !empty(); }
    /// With another text it compares as any string does.
    template <std::same_as<RequiredString> Other>
    bool operator==(const Other& other) const {
        return IsSet() == other.IsSet() && std::string_view(*this) == std::string_view(other);
    }

private:
    bool isSet = false;
};

enum class WireType : std::uint32_t { Varint = 0, Fixed64 = 1, Bytes = 2, GroupStart = 3, GroupEnd = 4, Fixed32 = 5 };

constexpr std::uint32_t Tag(std::uint32_t field, WireType type) { return field << 3 | std::uint32_t(type); }

/// Writes from the end to the front: the length of what is nested is known once it has been written.
class Encoder {
public:
    Encoder() = default;
    Encoder(const Encoder&) = delete;

    std::string Take() const { return {at, std::size_t(end - at)}; }
    void Clear() { at = end; }

    // Each writes a value with its field in front; the caller goes through the fields from the last to the first.

    void Int(std::uint32_t field, std::int64_t value) {
        Reserve(15);
        Varint(std::uint64_t(value));
        Varint(Tag(field, WireType::Varint));
    }
    void ZigZag(std::uint32_t field, std::int64_t value) { Int(field, value << 1 ^ value >> 63); }
    void Float(std::uint32_t field, float value) {
        Reserve(9);
        at -= sizeof value;
        std::memcpy(at, &value, sizeof value);
        Varint(Tag(field, WireType::Fixed32));
    }
    void Bytes(std::uint32_t field, std::string_view value) {
        Raw(value);
        Length(field, value.size());
    }
    template <class Value>
    void Enumeration(std::uint32_t field, Value value, const char* fieldName) {
        if (!NameOf(value)) FailUndeclared(fieldName, std::int32_t(value));
        Int(field, std::int32_t(value));
    }
    template <class Record>
    void Nested(std::uint32_t field, const Record& record) {
        const std::ptrdiff_t behind = end - at;
        WriteFields(*this, record);
        Length(field, std::size_t(end - at - behind));
    }
    void Raw(std::string_view bytes) {
        Reserve(bytes.size());
        at -= bytes.size();
        if (!bytes.empty()) std::memcpy(at, bytes.data(), bytes.size());
    }

private:
    void Length(std::uint32_t field, std::size_t length) {
        Reserve(15);
        Varint(length);
        Varint(Tag(field, WireType::Bytes));
    }
    void Varint(std::uint64_t value) {
        if (value < 0x80) {
            *--at = char(value);
            return;
        }
        at -= (std::bit_width(value) + 6) / 7;
        char* to = at;
        for (; value >= 0x80; value >>= 7) *to++ = char(value | 0x80);
        *to = char(value);
    }
    void Reserve(std::size_t length) {
        if (std::size_t(at - start) < length) Grow(length);
    }
    void Grow(std::size_t length);
    [[noreturn]] static void FailUndeclared(const char* fieldName, std::int32_t value);

    char local[8192];  // enough for nearly every record
    std::unique_ptr<char[]> longer;
    char* start = local;
    char* end = local + sizeof local;
    char* at = end;
};

class Decoder {
public:
    explicit Decoder(std::string_view bytes) : at(bytes.data()), end(at + bytes.size()) {}

    /// The names of what is no record.
    static constexpr const char* plainValue[] = {"enumeration", "value", nullptr};

    /// The number of the next field; 0 at the end. For errors it takes the record's name and those of its fields, up to
    /// a null.
    std::uint32_t NextField(const char* const* recordNames) {
        if (at == end) return 0;
        names = recordNames;
        fieldStart = at;
        const std::uint64_t tag = Varint();
        type = WireType(tag & 7);
        field = std::uint32_t(tag >> 3);
        if (field == 0 || tag >> 32) Fail("is no field");
        return field;
    }

    // Each reads the value of the field that came last.

    void Read(std::int64_t& value) { value = Integer(); }
    void Read(std::int32_t& value) {
        const std::int64_t read = Integer();
        if (read != std::int32_t(read)) Fail("is too large");
        value = std::int32_t(read);
    }
    void Read(bool& value) {
        const std::int64_t read = Integer();
        if (read != 0 && read != 1) Fail("is neither yes nor no");
        value = read != 0;
    }
    void Read(float& value);
    void Read(std::string& value) { value = Bytes(); }
    void Read(RequiredString& value) { value = RequiredString(Bytes()); }
    void ReadZigZag(std::int64_t& value) {
        Expect(WireType::Varint);
        const std::uint64_t read = Varint();
        value = std::int64_t(read >> 1 ^ -(read & 1));
    }
    /// Of a field of bytes, several parts are joined.
    void ReadJoined(RequiredString& value) {
        if (!value.IsSet()) value = "";
        value += Bytes();
    }
    template <class Enumeration>
    requires std::is_enum_v<Enumeration>
    void Read(Enumeration& value) {
        const std::int64_t read = Integer();
        const auto enumeration = Enumeration(std::int32_t(read));
        if (read != std::int32_t(read) || !NameOf(enumeration)) Fail("has no value " + std::to_string(read));
        value = enumeration;
    }
    template <class Record>
    requires std::is_class_v<Record>
    void Read(Record& record) {
        const std::string_view bytes = Bytes();
        const char* const outerEnd = std::exchange(end, at);
        at = bytes.data();
        ReadFields(*this, record);
        end = outerEnd;
    }
    /// What comes again is merged into what is there.
    template <class Record>
    void Read(std::optional<Record>& record) {
        if (!record) record = Record();
        Read(*record);
    }
    template <class Value>
    void Read(std::vector<Value>& values) {
        constexpr bool isNumber = std::is_arithmetic_v<Value> || std::is_enum_v<Value>;
        if (!isNumber || type != WireType::Bytes) {
            Value value{};
            Read(value);
            values.push_back(std::move(value));
            return;
        }
        if constexpr (isNumber) ReadPacked(values);
    }

    /// Keeps the field whole.
    void KeepUnknown(std::string& unknownFields) {
        Skip(0);
        unknownFields.append(fieldStart, at);
    }

private:
    std::uint64_t Varint() {
        if (at != end && !(*at & 0x80)) return std::uint8_t(*at++);
        return LongVarint();
    }
    std::uint64_t LongVarint();
    std::int64_t Integer();  // also from the fixed widths
    std::string_view Bytes();
    template <class Value>
    Value Fixed() {
        Value value;
        if (std::size_t(end - at) < sizeof value) Fail("ends too early");
        std::memcpy(&value, at, sizeof value);
        at += sizeof value;
        return value;
    }
    template <class Value>
    void ReadPacked(std::vector<Value>& values) {
        const std::string_view bytes = Bytes();
        const char* const outerEnd = std::exchange(end, at);
        at = bytes.data();
        type = std::is_same_v<Value, float> ? WireType::Fixed32 : WireType::Varint;
        while (at != end) {
            Value value{};
            Read(value);
            values.push_back(value);
        }
        end = outerEnd;
    }
    void Skip(int depth);
    void Expect(WireType expected) const {
        if (type != expected) Fail("has the wrong wire type");
    }
    [[noreturn]] void Fail(const std::string& what) const;

    const char* at;
    const char* end;
    const char* fieldStart = nullptr;
    const char* const* names = plainValue;
    WireType type{};
    std::uint32_t field = 0;
};

/// Writes a record as compact JSON, for the log. Secrets show as "***".
class Printer {
public:
    std::string text;

    template <class Value>
    void Field(const char* name, const Value& value) {
        Name(name);
        Print(value);
    }
    void Secret(const char* name) {
        Name(name);
        text += "\"***\"";
    }

private:
    void Name(const char* name);
    void Print(bool value) { text += value ? "true" : "false"; }
    void Print(std::int32_t value) { text += std::to_string(value); }
    void Print(std::int64_t value) { text += std::to_string(value); }
    void Print(float value);
    void Print(const std::string& value);
    void Print(const RequiredString& value) {
        value.IsSet() ? Print(static_cast<const std::string&>(value)) : void(text += "null");
    }
    template <class Enumeration>
    requires std::is_enum_v<Enumeration>
    void Print(Enumeration value) {
        const char* const name = NameOf(value);
        name ? Print(std::string(name)) : Print(std::int32_t(value));
    }
    template <class Record>
    requires(std::is_class_v<Record> && !std::is_base_of_v<std::string, Record>) void Print(const Record& record) {
        text += '{';
        PrintFields(*this, record);
        text += '}';
    }
    template <class Record>
    void Print(const std::optional<Record>& record) {
        record ? Print(*record) : void(text += "null");
    }
    template <class Value>
    void Print(const std::vector<Value>& values) {
        text += '[';
        for (const auto& value : values) {
            if (text.back() != '[') text += ',';
            Print(value);
        }
        text += ']';
    }
};

// By itself, an enumeration travels as the field 1 of a record.

template <class Enumeration>
requires std::is_enum_v<Enumeration>
void WriteFields(Encoder& to, Enumeration value) { to.Enumeration(1, value, "the value"); }
template <class Enumeration>
requires std::is_enum_v<Enumeration>
void ReadFields(Decoder& from, Enumeration& value) {
    std::string others;
    while (const std::uint32_t field = from.NextField(Decoder::plainValue)) {
        field == 1 ? from.Read(value) : from.KeepUnknown(others);
    }
}

template <class Record>
std::string Encode(const Record& record) {
    Encoder encoder;
    WriteFields(encoder, record);
    return encoder.Take();
}

template <class Record>
Record Decode(std::string_view bytes) {
    Record record{};  // an enumeration, too, begins with something
    Decoder decoder(bytes);
    ReadFields(decoder, record);
    return record;
}

template <class Record>
std::string ToJson(const Record& record) {
    Printer printer;
    printer.text = "{";
    PrintFields(printer, record);
    return printer.text + "}";
}

}  // namespace protocol
