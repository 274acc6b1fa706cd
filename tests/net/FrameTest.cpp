/*
 * Checks the wire form of frames: what ToBytes builds is compared byte by byte, or given to a
 * FrameReader in two pieces or behind rubbish, to see that the same frames come out.
 */
#include "net/Frame.h"

#include <gtest/gtest.h>

#include "LogCapture.h"

using net::Frame;

namespace {

TEST(Frames, ARequestHasTheFormThatServersRead) {
    const std::string bytes = net::ToBytes({Frame::Type::Request, 5, "ServiceLogin.HeartBeat", {}});
    // The length 0x1D = 29 counts what comes after it: 1 byte of type, 4 of index, 2 for the
    // service's length (0x16 = 22) and its 22 letters. The 6 bytes in front make it 35, which is
    // given because the literal holds zeros.
    EXPECT_EQ(bytes, std::string("\xBE\xEF\x1D\0\0\0\x01\x05\0\0\0\x16\0ServiceLogin.HeartBeat", 35));
}

TEST(Frames, ComeOutWholeWhereverTheBytesAreCut) {
    const std::string bytes = net::ToBytes({Frame::Type::Request, 7, "A.B", "record"}) +
                              net::ToBytes({Frame::Type::Result, 8, {}, {}}) +
                              net::ToBytes({Frame::Type::Push, 260, {}, "x"});
    for (std::size_t cut = 0; cut <= bytes.size(); ++cut) {
        net::FrameReader reader;
        std::vector<Frame> frames;
        reader.Add(bytes.substr(0, cut), frames);
        reader.Add(bytes.substr(cut), frames);
        ASSERT_EQ(frames.size(), 3u) << cut;
        EXPECT_EQ(frames[0].service + frames[0].record, "A.Brecord");
        EXPECT_EQ(frames[1].index, 8u);
        EXPECT_EQ(frames[2].record, "x");
    }
}

TEST(Frames, StrayBytesAndImpossibleLengthsCostNoLaterFrameAndOneLineOfTheLog) {
    const std::string good = net::ToBytes({Frame::Type::Result, 1, {}, "ok"});
    const std::string noLength("\xBE\xEF\0\0\0\0\x02", 7), fourGigabytes("\xBE\xEF\xFF\xFF\xFF\xFF\x02", 7);
    const std::string unknownType("\xBE\xEF\x01\0\0\0\x09", 7);
    // In the run of lone \xBE bytes the last is followed by the good frame's own \xBE, so the
    // reader has to try each of them as a possible start.
    for (const std::string& stray :
         {std::string("abc"), std::string("\xBE") + "x", std::string("\xBE"), noLength, fourGigabytes, unknownType}) {
        const LogCapture log;
        std::string bytes;
        for (int i = 0; i < 1000; ++i) bytes += stray;
        net::FrameReader reader;
        std::vector<Frame> frames;
        reader.Add(bytes + good, frames);
        ASSERT_EQ(frames.size(), 1u);
        EXPECT_EQ(frames[0].record, "ok");
        EXPECT_EQ(log.Lines().size(), 1u);
    }
}

}  // namespace
