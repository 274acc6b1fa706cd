#include "core/DBByteStream.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>

#include "core/CommonUtil.h"

static_assert(std::endian::native == std::endian::little);

void DBByteStream::WriteBytes(const void* bytes, std::size_t count) {
    const std::size_t needed = writePosition + count;
    if (needed > buffer.size()) buffer.resize(std::max(needed, buffer.size() + 256));
    if (count > 0) std::memcpy(buffer.data() + writePosition, bytes, count);
    writePosition = needed;
}

void DBByteStream::WriteString(std::string_view text) {
    if (text.size() > 65535) throw std::length_error("String too Long >65535 bytes.");
    Write(std::uint16_t(text.size()));
    WriteBytes(text.data(), text.size());
}

void DBByteStream::WriteByteArray(const std::vector<std::uint8_t>& bytes) { WriteBytes(bytes.data(), bytes.size()); }

void DBByteStream::WriteGuid(std::string_view guid) { WriteString(CommonUtil::GuidOf(guid)); }
std::string DBByteStream::ReadGuid() { return CommonUtil::GuidOf(ReadString()); }

std::string DBByteStream::ReadString() {
    const auto bytes = ReadByteArray(Read<std::uint16_t>());
    return {bytes.begin(), bytes.end()};
}

std::vector<std::uint8_t> DBByteStream::ReadByteArray(std::size_t count) {
    const auto start = buffer.begin() + std::ptrdiff_t(readPosition);
    const std::size_t taken = std::min(count, Remaining());
    readPosition += taken;
    return {start, start + std::ptrdiff_t(taken)};
}
