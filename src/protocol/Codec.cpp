#include "protocol/Codec.h"

#include <charconv>
#include <cmath>

namespace protocol {
namespace {

/// Records nest four deep; groups that nobody knows may nest, too, but not without end.
constexpr int deepestGroup = 100;

}  // namespace

void Encoder::Grow(std::size_t length) {
    const std::size_t used = std::size_t(end - at), size = 2 * std::size_t(end - start) + length;
    std::unique_ptr<char[]> larger(new char[size]);
    char* const largerEnd = larger.get() + size;
    std::memcpy(largerEnd - used, at, used);
    longer = std::move(larger);
    start = longer.get();
    end = largerEnd;
    at = end - used;
}

void Encoder::FailUndeclared(const char* fieldName, std::int32_t value) {
    throw ProtocolError(std::string(fieldName) + " can't be " + std::to_string(value));
}

std::uint64_t Decoder::LongVarint() {
    std::uint64_t value = 0;
    for (int shift = 0; at != end; shift += 7) {
        const std::uint64_t part = std::uint8_t(*at++);
        if (shift == 63 && part > 1) Fail("is too large");
        value |= (part & 0x7F) << shift;
        if (part < 0x80) return value;
    }
    Fail("ends too early");
}

std::int64_t Decoder::Integer() {
    switch (type) {
        case WireType::Varint: return std::int64_t(Varint());
        case WireType::Fixed32: return Fixed<std::int32_t>();
        case WireType::Fixed64: return Fixed<std::int64_t>();
        default: Fail("has the wrong wire type");
    }
}

void Decoder::Read(float& value) {
    if (type == WireType::Fixed64) {
        const double read = Fixed<double>();
        value = float(read);
        if (std::isinf(value) && !std::isinf(read)) Fail("is too large");
        return;
    }
    Expect(WireType::Fixed32);
    value = Fixed<float>();
}

std::string_view Decoder::Bytes() {
    Expect(WireType::Bytes);
    const std::uint64_t length = Varint();
    if (length > std::uint64_t(end - at)) Fail("ends too early");
    const std::string_view bytes(at, std::size_t(length));
    at += length;
    return bytes;
}

void Decoder::Skip(int depth) {
    switch (type) {
        case WireType::Varint: Varint(); return;
        case WireType::Fixed32: Fixed<std::uint32_t>(); return;
        case WireType::Fixed64: Fixed<std::uint64_t>(); return;
        case WireType::Bytes: Bytes(); return;
        case WireType::GroupStart: {
            if (depth == deepestGroup) Fail("nests too deep");
            const std::uint32_t group = field;
            const char* const wholeStart = fieldStart;
            while (true) {
                if (!NextField(names)) Fail("has no end");
                if (type == WireType::GroupEnd) break;
                Skip(depth + 1);
            }
            if (field != group) Fail("ends another group");
            fieldStart = wholeStart;
            return;
        }
        default: Fail("has the wrong wire type");
    }
}

void Decoder::Fail(const std::string& what) const {
    std::uint32_t known = 0;
    while (known < field && names[known + 1]) ++known;
    const std::string fieldName = known == field && field ? names[field] : std::to_string(field);
    throw ProtocolError(std::string(names[0]) + "." + fieldName + " " + what);
}

void Printer::Name(const char* name) {
    if (text.back() != '{') text += ',';
    text += '"';
    text += name;
    text += "\":";
}

void Printer::Print(float value) {
    char shortest[32];
    text.append(shortest, std::to_chars(shortest, std::end(shortest), value).ptr);
}

void Printer::Print(const std::string& value) {
    text += '"';
    for (const char c : value) {
        if (c == '"' || c == '\\') text += '\\';
        text += std::uint8_t(c) < 0x20 ? ' ' : c;
    }
    text += '"';
}

}  // namespace protocol
