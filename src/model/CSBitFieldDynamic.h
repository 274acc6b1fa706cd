// Many yes-or-no answers as one hexadecimal number, the first in its last digit: suits owned, titles, days signed in.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class CSBitFieldDynamic {
public:
    CSBitFieldDynamic() = default;
    /// Of a text that is no such number nothing is set.
    explicit CSBitFieldDynamic(std::string_view sValue) { FromString(sValue); }

    /// False for an index that no field of the game reaches.
    bool Set(std::int64_t bitIndex, bool bValue);
    bool Test(std::int64_t bitIndex) const;
    /// Whether the field is that long already.
    bool InRange(std::int64_t bitIndex) const {
        return bitIndex >= 0 && bitIndex < 32 * std::int64_t(m_Bitfield.size());
    }

    std::string ToString() const;
    /// Bits beyond the text keep their value. False, with nothing changed, when it is no hexadecimal number.
    bool FromString(std::string_view sValue);

private:
    std::vector<std::uint32_t> m_Bitfield;
};
