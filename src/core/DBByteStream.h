// Parameters as the database stores them: little-endian numbers, and texts behind their length.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class DBByteStream {
public:
    DBByteStream() : buffer(256) {}
    explicit DBByteStream(std::vector<std::uint8_t> data) : buffer(std::move(data)) {}

    void WriteInt(std::int32_t value) { Write(value); }
    void WriteInt64(std::int64_t value) { Write(value); }
    void WriteInt16(std::int16_t value) { Write(value); }
    void WriteByte(std::uint8_t value) { Write(value); }
    void WriteFloat(float value) { Write(value); }
    /// Throws std::length_error beyond 65,535 bytes.
    void WriteString(std::string_view text);
    void WriteByteArray(const std::vector<std::uint8_t>& bytes);
    /// As a text in small letters. Throws std::invalid_argument when it is none.
    void WriteGuid(std::string_view guid);

    // What lies beyond the end reads as zeros.

    std::int32_t ReadInt() { return Read<std::int32_t>(); }
    std::int64_t ReadInt64() { return Read<std::int64_t>(); }
    std::int16_t ReadShort() { return Read<std::int16_t>(); }
    std::uint8_t ReadByte() { return Read<std::uint8_t>(); }
    float ReadFloat() { return Read<float>(); }
    std::string ReadString();
    /// Throws std::invalid_argument when there stands something else.
    std::string ReadGuid();
    /// Fewer than asked for when there are no more.
    std::vector<std::uint8_t> ReadByteArray(std::size_t count);

    std::size_t Remaining() const { return buffer.size() - readPosition; }
    /// What was written, and zeros up to the size of the buffer.
    const std::vector<std::uint8_t>& Data() const { return buffer; }

private:
    void WriteBytes(const void* bytes, std::size_t count);
    template <class Number>
    void Write(Number value) {
        WriteBytes(&value, sizeof value);
    }
    template <class Number>
    Number Read() {
        Number value{};
        const auto bytes = ReadByteArray(sizeof value);
        std::copy(bytes.begin(), bytes.end(), reinterpret_cast<std::uint8_t*>(&value));
        return value;
    }

    std::vector<std::uint8_t> buffer;
    std::size_t writePosition = 0, readPosition = 0;
};
