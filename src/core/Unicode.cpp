#include "core/Unicode.h"

#include <cstdint>

std::u32string ToUnicode(std::string_view text) {
    std::u32string letters;
    for (std::size_t i = 0; i < text.size();) {
        const auto byte = [&](std::size_t at) { return at < text.size() ? std::uint8_t(text[at]) : std::uint8_t(0); };
        const std::uint8_t head = byte(i);
        const int length = head < 0x80                   ? 1
                           : head >= 0xC2 && head < 0xE0 ? 2
                           : head >= 0xE0 && head < 0xF0 ? 3
                           : head >= 0xF0 && head < 0xF5 ? 4
                                                         : 0;
        char32_t letter = length == 1 ? head : head & (0x7F >> length);
        int read = 1;
        while (read < length && (byte(i + std::size_t(read)) & 0xC0) == 0x80)
            letter = letter << 6 | (byte(i + std::size_t(read++)) & 0x3F);
        const bool isWhole = length > 0 && read == length;
        letters += isWhole ? letter : U'\uFFFD';
        i += isWhole ? std::size_t(length) : 1;
    }
    return letters;
}

std::string ToUtf8(std::u32string_view text) {
    constexpr std::uint8_t heads[] = {0, 0xC0, 0xE0, 0xF0};
    std::string bytes;
    for (const char32_t letter : text) {
        if (letter < 0x80) {
            bytes += char(letter);
            continue;
        }
        const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        bytes += char(heads[more] | letter >> 6 * more);
        for (int i = more - 1; i >= 0; --i) bytes += char(0x80 | (letter >> 6 * i & 0x3F));
    }
    return bytes;
}
