/*
 * Stores the bits in words of 32, lowest word first, and grows when a higher bit is set. The text
 * runs the other way, highest word first, so both conversions go backwards.
 */
#include "model/CSBitFieldDynamic.h"

#include <fmt/format.h>

namespace {

/// Ids come from servers; one that is out of all proportion must not take the memory.
constexpr std::int64_t highestBit = 1 << 20;

int NibbleOf(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
    return digit >= 'a' && digit <= 'f' ? digit - 'a' + 10 : -1;
}

}  // namespace

bool CSBitFieldDynamic::Set(std::int64_t bitIndex, bool bValue) {
    if (bitIndex < 0 || bitIndex > highestBit) return false;
    const auto word = std::size_t(bitIndex / 32);
    // New words start as zeros. Bit 37 needs word 1, where it is bit 5.
    if (word >= m_Bitfield.size()) m_Bitfield.resize(word + 1);
    const std::uint32_t bit = 1u << bitIndex % 32;
    m_Bitfield[word] = bValue ? m_Bitfield[word] | bit : m_Bitfield[word] & ~bit;
    return true;
}

bool CSBitFieldDynamic::Test(std::int64_t bitIndex) const {
    // The range is asked first, so an index beyond the field is false and reads no memory.
    return InRange(bitIndex) && (m_Bitfield[std::size_t(bitIndex / 32)] >> bitIndex % 32 & 1) != 0;
}

std::string CSBitFieldDynamic::ToString() const {
    std::string text;
    // Eight digits for each word: without the leading zeros the higher words would slip down to
    // wrong places.
    for (auto word = m_Bitfield.rbegin(); word != m_Bitfield.rend(); ++word) text += fmt::format("{:08X}", *word);
    return text;
}

bool CSBitFieldDynamic::FromString(std::string_view sValue) {
    // All digits are tested before the first bit changes, so a bad text leaves the field whole.
    for (const char digit : sValue) {
        if (NibbleOf(digit) < 0) return false;
    }
    std::int64_t index = 0;
    for (auto digit = sValue.rbegin(); digit != sValue.rend(); ++digit) {
        // Zeros are written too: "A" sets bits 1 and 3 and clears 0 and 2.
        for (int bit = 0; bit < 4; ++bit) Set(index++, (NibbleOf(*digit) >> bit & 1) != 0);
    }
    return true;
}
