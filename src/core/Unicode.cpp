/*
 * Decodes UTF-8 into single code points and encodes them again; widths are measured on the decoded
 * letters, so the number of bytes in a letter doesn't matter.
 */
#include "core/Unicode.h"

#include <cstdint>

#include "engine/Font.h"

std::u32string ToUnicode(std::string_view text) {
    std::u32string letters;
    while (!text.empty()) letters += engine::TakeLetter(text);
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
        // `more` is the number of bytes after the head: U+20AC has 2, which gives 0xE2, 0x82,
        // 0xAC.
        bytes += char(heads[more] | letter >> 6 * more);
        for (int i = more - 1; i >= 0; --i) bytes += char(0x80 | (letter >> 6 * i & 0x3F));
    }
    return bytes;
}

int StringUtils::GetRealLength(std::string_view text) {
    int length = 0;
    for (const char32_t letter : ToUnicode(text)) length += letter < 0x80 ? 1 : 2;
    return length;
}
