// Single records, byte by byte.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "protocol/dbcache.h"
#include "protocol/friends.h"
#include "protocol/gm.h"
#include "protocol/login.h"
#include "protocol/master.h"
#include "protocol/payments.h"
#include "protocol/shops.h"
#include "protocol/sweep.h"

using protocol::Decode;
using protocol::Encode;
using protocol::ProtocolError;
using protocol::ToJson;

namespace {

// Each step of three covers two digits and a space, and the last pair needs no space after it. An
// empty text gives no bytes.
std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

std::string Hex(std::string_view bytes) {
    std::string hex;
    // The cast keeps bytes from 0x80 on positive, so that FF isn't shown as a negative number.
    for (const char byte : bytes) hex += fmt::format("{}{:02X}", hex.empty() ? "" : " ", std::uint8_t(byte));
    return hex;
}

/// The record as bytes, and the bytes as the same record again.
template <class Record>
void ExpectBytes(const Record& record, const std::string& hex) {
    // The second check needs equality of whole records, so an unset text that came back as an
    // empty one would be noticed.
    EXPECT_EQ(Hex(Encode(record)), hex) << ToJson(record);
    EXPECT_EQ(Decode<Record>(Bytes(hex)), record) << hex;
}

TEST(Records, RequiredFieldsAlwaysTravelAndOthersOnlyOffTheirDefault) {
    ExpectBytes(CLHeartBeatRequestData{}, "");
    // The heads are field * 8 + wire type: 08 is field 1 and 28 is field 5, both varints. They
    // travel even with the value 0.
    ExpectBytes(LCLoginResultData{}, "08 00 28 00");
    ExpectBytes(GDSelectAvatarListRequest{}, "08 00 18 00");
    GDSelectAvatarListRequest named;
    // An unset text and an empty one are different things: the empty one is sent as 12 00, field 2
    // with length 0.
    named.username = "";
    ExpectBytes(named, "08 00 12 00 18 00");
    CLRegistRequestData unnamed;
    // Copying a text that was never set keeps it unset, so the new record has nothing to send.
    ExpectBytes(LCTimeInfoData{unnamed.sAccount}, "");

    GMSearchPlayerRequest search;
    // The 0 has to travel because it isn't the default. If it were left out, the other side would
    // read 20.
    search.iPageNum = 0;  // 20 by default
    ExpectBytes(search, "20 00");
    EXPECT_EQ(Decode<GMSearchPlayerRequest>("").iPageNum, 20);

    EXPECT_EQ(int(Decode<GMLoginResult::EGMLoginResult>("")), 0);

    CGCombatActionRequest action;
    action.eType = CGCombatActionRequest::EType::EStart;
    ExpectBytes(action, "08 01 10 00 30 00");
}

TEST(Records, NumbersOfEachKindKeepTheirForm) {
    GMSearchPlayerInform::GMPlayerInfo player;
    player.iGold = -1;
    // A negative plain number is extended to 64 bits, which takes ten bytes: nine of seven bits
    // each and a last one with the remaining bit.
    ExpectBytes(player, "08 00 30 FF FF FF FF FF FF FF FF FF 01");
    LCServerTimeResultData time;
    // This field is zigzag coded, so that small negative numbers stay short: -1 becomes 1, and the
    // smallest number becomes 2^64 - 1 with its ten bytes.
    time.iTotalSeconds = -1;
    ExpectBytes(time, "08 01");
    time.iTotalSeconds = std::numeric_limits<std::int64_t>::min();
    ExpectBytes(time, "08 FF FF FF FF FF FF FF FF FF 01");

    CGMoveRequestData move;
    // Compares equal to 0, the default, and so gives the same bytes as an untouched record.
    move.targetX = -0.0f;
    EXPECT_EQ(Encode(move), Encode(CGMoveRequestData{}));
    move.targetX = std::bit_cast<float>(1);  // the smallest float marks "where I am"
    // Compared by its bits, because the number must arrive exactly and not be rounded to 0.
    EXPECT_EQ(std::bit_cast<int>(Decode<CGMoveRequestData>(Encode(move)).targetX), 1);
}

TEST(Records, ListsTakeBothFormsAndTextsTheLast) {
    GMLoginResult login;
    login.eResult = GMLoginResult::EGMLoginResult::Success;
    // The empty text doesn't travel here, unlike the username above, because it is this field's
    // default.
    login.sDisplayName = "";
    login.auths = {EGMFuncType::Index, EGMFuncType::GMUser, EGMFuncType::Setting};
    EXPECT_EQ(Hex(Encode(login)), "08 01 18 00 18 02 18 05");
    // The packed form of the same list: 1A is field 3 with a length, followed by 3 bytes, one for
    // each value. Written, it is always 18 before each value.
    EXPECT_EQ(Decode<GMLoginResult>(Bytes("08 01 1A 03 00 02 05")), login);

    EXPECT_EQ(Decode<LCTimeInfoData>(Bytes("0A 01 61 0A 02 62 63")).sInfo, "bc");
    DGGetAllNickNameResult names;
    names.lNickNames.resize(2);
    names.lNickNames[0].sNickName = "a";
    names.lNickNames[0].avatarID = 1;
    names.lNickNames[1].avatarID = 2;
    // The first name takes 5 bytes, its text and its number. The second has no text and takes 2.
    // The last 10 00 belongs to the outer record.
    ExpectBytes(names, "0A 05 0A 01 61 10 01 0A 02 10 02 10 00");
}

TEST(Records, ANestedRecordThatComesTwiceIsMergedAndSplitBytesAreJoined) {
    GCAddFriendResult first, second;
    first.eResult = second.eResult = GCAddFriendResult::EResult::Success;
    first.newFriend.emplace().avatarName = "Ann";
    second.newFriend.emplace().avatarLevel = 7;
    // Two encodings one after the other read like one message, so the friend's name comes from the
    // first and the level from the second.
    const auto merged = Decode<GCAddFriendResult>(Encode(first) + Encode(second));
    EXPECT_EQ(merged.newFriend->avatarName, "Ann");
    EXPECT_EQ(merged.newFriend->avatarLevel, 7);

    // The three pieces "a", "" and "b" of field 6 are joined, whereas a text would keep only the
    // last.
    EXPECT_EQ(Decode<GDCommonDataRequest>(Bytes("32 01 61 32 00 32 01 62")).bytes, "ab");
    GDSelectDataResult data;
    data.bytes = "";
    ExpectBytes(data, "0A 00 10 00 18 00");
}

TEST(Records, WhatARecordDoesNotKnowIsKeptAndWrittenLast) {
    // Fields 9 (4A 01 61) and 10 (the group from 53 to 54) are unknown here. They move behind the
    // known fields 1 and 5 but keep their own order and bytes.
    const auto known = Decode<LCLoginResultData>(Bytes("4A 01 61 08 05 53 08 01 54 28 00"));
    EXPECT_EQ(known.iResult, 5);
    EXPECT_EQ(Hex(Encode(known)), "08 05 28 00 4A 01 61 53 08 01 54");
}

TEST(Records, AnUnsetOrUnknownCodeNeverPassesForSuccess) {
    EXPECT_THROW(Encode(GCRushLevelResult{}), ProtocolError);
    // Reading lets the missing code pass and leaves it unset. Only writing insists on one.
    EXPECT_EQ(Decode<GCRushLevelResult>(""), GCRushLevelResult{});
    EXPECT_THROW(Decode<GCRushLevelResult>(Bytes("08 07")), ProtocolError);
    EXPECT_THROW(Decode<GCRushLevelResult>(Bytes("08 81 80 80 80 10")), ProtocolError);  // 1 in its low 32 bits
}

TEST(Records, AnErrorNamesTheRecordAndItsField) {
    const auto error = [](const auto& step) -> std::string {
        try {
            step();
            return "none";
        } catch (const ProtocolError& error) {
            return error.what();
        }
    };
    EXPECT_EQ(error([] { Encode(GCRushLevelResult{}); }), "GCRushLevelResult.eResult can't be 0");
    EXPECT_EQ(error([] { Decode<GCRushLevelResult>(Bytes("08 07")); }), "GCRushLevelResult.eResult has no value 7");
    // The first server is whole. The second ends after 1A 05, which announces five letters, and
    // the message gives the path through the nested record down to the text.
    EXPECT_EQ(error([] { Decode<LCGameServerListResultData>(Bytes("0A 02 08 01 0A 02 1A 05")); }),
              "LCGameServerListResultData.GameServer.sGameServerName ends too early");
    // A field that the record doesn't know is named by its number: 4B opens group 9.
    EXPECT_EQ(error([] { Decode<LCHeartBeatResultData>(Bytes("4B")); }), "LCHeartBeatResultData.9 has no end");
}

TEST(Records, BytesThatAreNoRecordAreRefused) {
    // In these bytes 4B opens group 9, 4C closes it, and 54 closes group 10.
    const struct {
        const char *hex, *why;
    } cases[] = {
        {"00 00", "field 0"},
        {"4C", "end of a group outside one"},
        {"4B 10 01", "a group without an end"},
        {"4B 54", "a group that ends as another"},
        {"4B 4B 4C", "a group that only ends within"},
        {"0D 01 00 00 00 80", "cut within a field's head"},
        {"08", "cut before the value"},
        {"08 80", "cut within the value"},
        {"0A 05 61", "a text longer than its message"},
        {"0A FF FF FF FF FF FF FF FF FF 01", "a length beyond all bounds"},
        {"08 FF FF FF FF FF FF FF FF FF 02", "more than 64 bits"},
        {"08 80 80 80 80 10", "a whole number beyond 32 bits"},
        {"0A 00", "a text for a number"},
        {"20 02", "neither yes nor no"},
    };
    for (const auto& [hex, why] : cases) EXPECT_THROW(Decode<LCLoginResultData>(Bytes(hex)), ProtocolError) << why;

    std::string groups;
    // The groups nest 100,000 deep and never close. They have to end in an exception and not in an
    // exhausted stack.
    for (int i = 0; i < 100'000; ++i) groups += '\x4B';
    EXPECT_THROW(Decode<LCLoginResultData>(groups), ProtocolError);
}

TEST(Records, TheLogShowsEverythingButSecrets) {
    CLLoginRequestData login;
    login.sParams = "password=tulip";
    const std::string shown = ToJson(login);
    EXPECT_EQ(shown.find("tulip"), shown.npos) << shown;
    GCMoveResultData move;
    move.lAvatars.resize(1);
    move.lAvatars[0].avatarName = "A\"b";
    // The log shows targetX although it has its default, and escapes the quotation mark within the
    // name.
    EXPECT_NE(ToJson(move).find(R"("avatarName":"A\"b","targetX":0)"), std::string::npos) << ToJson(move);
}

TEST(Records, ARequestNamesItsServiceAndItsReply) {
    EXPECT_STREQ(CGRushLevelRequest::service, "GameServerEnter.RushLevelRequest");
    EXPECT_TRUE((std::is_same_v<CGRushLevelRequest::Reply, GCRushLevelResult>));
    EXPECT_TRUE(CGRushLevelRequest::isThrottled);
    EXPECT_FALSE(CGMoveRequestData::isThrottled);
    EXPECT_TRUE((std::is_same_v<CGVerifyReceiptRequest::Reply, NoReply>));
    // One push record can arrive under more than one id.
    EXPECT_EQ(std::size(GCRandomShopListResult::pushIds), 2u);
}

}  // namespace
