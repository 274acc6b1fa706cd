// Values as databases keep them.
#include "core/DBByteStream.h"

#include <gtest/gtest.h>

namespace {

TEST(DBByteStream, ReadsBackWhatItWroteAndZerosBehind) {
    // 40000 letters are more than a signed 16-bit length could count, so reading them back shows
    // that the length is unsigned.
    const std::string guid = "0123abcd-0000-4567-89ef-00000000ffff", letters(40000, 'a');
    DBByteStream stream;
    stream.WriteInt(1);
    stream.WriteString("ab");
    // The int fills bytes 0 to 3, so byte 4 is the low byte of the length.
    EXPECT_EQ(stream.Data()[4], 2) << "a text stands behind its length";
    stream.WriteInt16(-7);
    stream.WriteGuid("0123ABCD-0000-4567-89EF-00000000FFFF");
    stream.WriteString(letters);
    EXPECT_THROW(stream.WriteString(std::string(65536, 'a')), std::length_error);
    EXPECT_THROW(stream.WriteGuid("ab"), std::invalid_argument);
    DBByteStream read(stream.Data());
    EXPECT_EQ(read.ReadInt(), 1);
    EXPECT_EQ(read.ReadString(), "ab");
    EXPECT_EQ(read.ReadShort(), -7);
    EXPECT_EQ(read.ReadGuid(), guid);
    EXPECT_EQ(read.ReadString(), letters);
    // Behind the end come zeros, which read as the number 0 but make no guid.
    EXPECT_THROW(read.ReadGuid(), std::invalid_argument);
    EXPECT_EQ(read.ReadInt64(), 0);
}

}  // namespace
