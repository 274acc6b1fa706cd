// What players own outlives damage, other tables, and whatever a client asks for.
#include <ctime>
#include <nlohmann/json.hpp>
#include <regex>

#include "Avatar.h"
#include "Seals.h"
#include "protocol/mail.h"
#include "protocol/signin.h"
#include "protocol/suits.h"
#include "rules/ActivePoints.h"
#include "rules/Gifts.h"
#include "server/RulesTest.h"

namespace {

using nlohmann::json;
namespace fs = std::filesystem;

class Saved : public LocalServerTest {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }

    const fs::path file = folder / "server.json";

    /// Two accounts with an avatar each. The first one has some gear, worn and not, and a letter.
    void Fill(const fs::path& content = CONTENT) {
        LocalServer server(folder, "127.0.0.1", content);
        Caller one(server.address + "/game"), other(server.address + "/game");
        rowan = one.Enter("device");
        wren = other.Enter("friend", "Wren", 2);
        const fs::path gifts = folder / fmt::format("give-{}.txt", rowan);
        std::ofstream(gifts) << "level 30, Gold 5000, worn 410021 9, item 410011, item 100005 30, letter 100005 3";
        while (fs::exists(gifts)) Caller::Listen();
    }
    void Write(const std::string& text) const { std::ofstream(file, std::ios::trunc) << text; }
    std::string Read() const { return engine::ReadFile(file).value_or(""); }

    static bool IsTold(const Caller& caller, const std::string& key) {
        const auto messages = caller.Pushed<GCGameMessage>();
        return std::ranges::any_of(messages, [&](const auto& each) { return std::string(each.content) == key; });
    }
    /// With that avatar, which must be there.
    static void Enter(Caller& caller, const std::string& account, std::int64_t avatar) {
        ASSERT_EQ(caller.ComeBack(account, avatar), avatar) << account;
        caller.Ask(CGHeartBeatRequestData{});
    }
    static int Count(const Caller& caller, int item) {
        AInventoryComponent bag;
        for (const auto& update : caller.Pushed<GCBagCellUpdateData>()) bag.OnReceiveInventoryUpdate(update);
        int count = 0;
        for (const ABagCell* const cell : bag.AllCells()) count += cell->ContentID == item ? cell->ItemCount : 0;
        return count;
    }

    std::int64_t rowan = 0, wren = 0;
};

TEST_F(Saved, AnAvatarOfAnEarlierVersionIsReadAsItWas) {
    const json all = json::parse(*engine::ReadFile(TEST_DATA "/saved.json"));
    const Avatar gwen(all.at("accounts").front().at(0));
    EXPECT_FALSE(gwen.isDamaged);
    using namespace ParamNameDefs;
    // From all over the list, and its last one.
    const std::pair<ParamName, int> params[] = {{ContentID, 2},          {Level, 30},          {Energy, 33},
                                                {SkillPoint, 55},        {PVPHonorValue, 66},  {VipExp, 77},
                                                {BuyDevilLevelCount, 8}, {DailyOnlineTime, 99}};
    for (const auto& [name, value] : params) EXPECT_EQ(gwen.GetIntParamValue(name), value) << name.text;
    EXPECT_EQ(gwen.AvatarName(), "Gwen");
    EXPECT_EQ(gwen.OnGetEquipedItem(EEquipType::weapon)->GetIntParamValue(StrengthenLevel), 9);
    EXPECT_EQ(gwen.inventoryComponentClient.GetItemCountsByItemID(100005), 30);
    EXPECT_EQ(gwen.skillComponentClient.AllSkills().size(), 4u);
    EXPECT_EQ(gwen.missionComponentClient.GetAcceptedMissions().size(), 1u);
    json hunter = all.at("accounts").front().at(0);
    hunter["missions"] = {"1101,10,0,0"};  // from when it asked for more monsters
    EXPECT_TRUE(Avatar(hunter).missionComponentClient.FindAcceptedMission(1101)->completed());
}

TEST_F(Saved, WhatWasPaidBeforeOffersWereNotedCountsForTheRunningOne) {
    Avatar gwen(json::parse(*engine::ReadFile(TEST_DATA "/saved.json")).at("accounts").front().at(0));
    gwen.AddTotalPayRMB(9999);
    Gifts::StartOffer(gwen);
    EXPECT_EQ(gwen.GetTotalPayRMB(), 9999);
    gwen.notes["payOffer"] = gwen.notes["payOffer"].get<int>() - 1;
    Gifts::StartOffer(gwen);
    EXPECT_EQ(gwen.GetTotalPayRMB(), 0);
}

TEST_F(Saved, DamagedNotesOfADaysPointsEndWithThatDay) {
    Avatar gwen(1, "Gwen", 1);
    gwen.notes = {{"activePointsDay", 20812}, {"activePoints", {{"done", 5}}}};
    EXPECT_ANY_THROW(ActivePoints::StartDay(gwen));
    EXPECT_TRUE(gwen.notes["activePoints"]["done"].is_object());
}

TEST_F(Saved, AnOutfitWhoseNumberIsHighIsKeptLikeAnyOther) {
    constexpr int weapon = 470001;
    const auto ownedBy = [](Caller& caller) { return caller.Ask(CGSuitListRequest{}).lValidatedSuits; };
    std::int64_t avatar = 0;
    {
        LocalServer server(folder);
        Caller caller(server.address + "/game");
        avatar = caller.Enter("device");
        caller.Ask(CGValidateSuitRequest{weapon});
        ASSERT_EQ(ownedBy(caller), std::vector{weapon});
    }
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    Enter(caller, "device", avatar);
    EXPECT_EQ(ownedBy(caller), std::vector{weapon});
}

TEST_F(Saved, WhatNoTableHasAnyMoreComesBackWithItsRow) {
    const fs::path content = folder / "content";
    fs::create_directories(folder);
    fs::copy(CONTENT, content, fs::copy_options::recursive);
    Fill(content);
    constexpr int sword = 410011, wornSword = 410021;
    const fs::path table = content / "Configs/EquipConfig.csv";
    const std::string whole = *engine::ReadFile(table);
    std::ofstream(table, std::ios::trunc) << std::regex_replace(whole, std::regex("\n4100[12]1,[^\n]*"), "");
    for (const bool isKnown : {false, true}) {
        if (isKnown) std::ofstream(table, std::ios::trunc) << whole;
        LocalServer server(folder, "127.0.0.1", content);
        Caller one(server.address + "/game"), other(server.address + "/game");
        Enter(one, "device", rowan);
        Enter(other, "friend", wren);
        EXPECT_EQ(Count(one, sword), isKnown);
        EXPECT_EQ(Count(one, wornSword), isKnown) << "it was worn";
        EXPECT_EQ(Count(one, 100005), 30);
        EXPECT_FALSE(IsTold(one, "savedDamaged"));
    }
}

TEST_F(Saved, DamageCostsOnlyWhatIsDamagedAndItsOwnerIsTold) {
    Fill();
    const std::string whole = Read();
    const auto with = [&](const char* pointer, const json& value) {
        json all = json::parse(whole);
        all[json::json_pointer(pointer)] = value;
        return all.dump();
    };
    const std::string broken = std::string(whole).replace(whole.find("\"cells\""), 3, "###");
    json twice = json::parse(whole)["accounts"]["device"][0];
    twice["notes"]["onlineCounted"] = "x";
    twice["seals"]["onlineCounted"] = "y";
    const std::string both = with("/accounts/device/0", twice);
    const struct {
        const char* what;
        std::string text;
        bool isRowanThere = true, isWrenThere = true, isWrenTold = false, isRowanTold = true;
    } cases[] = {
        {"a cell of the bag", with("/accounts/device/0/cells/0", 7)},
        {"how many cells there are", with("/accounts/device/0/cellCount", 2'000'000'000)},
        {"a letter, of which there is a copy", with("/accounts/device/0/notes/mail/0/id", "x"), true, true, false,
         false},
        {"all notes, which have one, too", with("/accounts/device/0/notes", 5), true, true, false, false},
        {"when gifts were counted, also in the copy", both},
        {"a whole avatar", with("/accounts/device/0", "x"), false},
        {"the text of one avatar", broken, false},
        {"the end of the file", whole.substr(0, whole.find("\"friend\"")), true, false, true},
        {"the last number", with("/lastAvatarID", "x"), true, true, true},
        {"what the world remembers, which has a copy", with("/world", 5), true, true, false, false},
    };
    for (const auto& [what, text, isRowanThere, isWrenThere, isWrenTold, isRowanTold] : cases) {
        SCOPED_TRACE(what);
        Write(text);
        LocalServer server(folder);
        ASSERT_FALSE(server.address.empty());
        Caller one(server.address + "/game"), other(server.address + "/game");
        if (isRowanThere) {
            Enter(one, "device", rowan);
            EXPECT_EQ(Count(one, 410011), 1);
            EXPECT_GT(one.Ask(CGSelectMailListRequest{1}).vMailInfos.size(), 0u);
        } else {
            one.Ask(CGEnterGameRequestData{"", 0, "device", 0, ""});
            one.Ask(CGHeartBeatRequestData{});
        }
        if (isWrenThere) Enter(other, "friend", wren);
        EXPECT_EQ(IsTold(one, "savedDamaged"), isRowanTold);
        EXPECT_EQ(IsTold(other, "savedDamaged"), isWrenTold && isWrenThere);
        EXPECT_GT(Caller(server.address + "/game").Enter("newcomer", "Ada"), std::max(rowan, wren));
    }
}

TEST_F(Saved, ADamagedLetterInTheNotesTakesNothingAndBringsNothingAgain) {
    const json notes = {{"payments", {{"A1001-1-6f", {{"transaction", "T3"}}}}},
                        {"vipRewards", 6},
                        {"missionDay", 20446},
                        {"mail", {{{"id", 1}, {"items", "100005:3"}}, {{"id", 2}, {"items", ""}}}}};
    const std::string whole = json{{"notes", notes}, {"seals", Seals::Of(notes)}}.dump();
    int read = 0;
    for (std::size_t place = 0; place < whole.size(); ++place) {
        for (const char letter : {'0', '7', 'S', '.'}) {
            std::string text = whole;
            text[place] = letter;
            const json stored = json::parse(text, nullptr, false);
            if (!stored.is_object()) continue;  // what is no list any more is another matter
            ++read;
            json found = stored.value("notes", json());
            EXPECT_TRUE(Seals::Check(found, stored.value("seals", json::object()))) << text;
            for (const auto& [subject, noted] : notes.items()) ASSERT_EQ(found.value(subject, json()), noted) << text;
        }
    }
    EXPECT_GT(read, 500);
}

TEST_F(Saved, WhatWasPaidStaysPaidWhereBothCopiesAreDamagedOrThereIsOne) {
    const json notes = {
        {"payments", {{"A1001-1-6f", {{"transaction", "T3"}}}, {"A1001-1-70", {{"transaction", "T4"}}}}}};
    json both = Seals::Of(notes);
    const json once = {{"payments", both["payments"][0]}};
    both["payments"][1]["A1001-1-6f"]["transaction"] = "03";
    const std::string whole = notes.dump();
    for (std::size_t place = whole.find("A1001"); place < whole.size(); ++place) {
        std::string text = whole;
        text[place] = 'S';
        const json damaged = json::parse(text, nullptr, false);
        if (!damaged.is_object()) continue;
        for (const json& seals : {once, both}) {
            json found = damaged;
            EXPECT_FALSE(Seals::Check(found, seals));
            for (const auto& [id, order] : notes["payments"].items()) {
                bool isPaid = found["payments"].contains(id);
                for (const json& each : found["payments"]) isPaid |= each == order;
                EXPECT_TRUE(isPaid) << text;
            }
        }
    }
}

TEST_F(Saved, AFileThatCannotBeReadIsNeverReplaced) {
    fs::create_directories(file);
    EXPECT_TRUE(LocalServer(folder).address.empty());
    EXPECT_TRUE(fs::is_directory(file));
}

TEST_F(Saved, WhoPlaysOnWithoutBeingSavedIsTold) {
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    caller.Enter("device");
    while (Read().empty()) Caller::Listen();
    fs::create_directory(folder / "server.json.new");  // as if the disk was full
    caller.Ask(CGCreateAvatarRequestData{"Wren", 2});
    while (!IsTold(caller, "notSaved")) Caller::Listen();
    EXPECT_TRUE(server.IsRunning());
}

TEST_F(Saved, TheListOfPaymentsMayHoldWhateverItLikes) {
    LocalServer server(folder);
    const std::int64_t avatar = Caller(server.address + "/game").Enter("device");
    for (const char* const list :
         {"[1]", "[null]", R"([{"order":5}])", R"([{"order":"A1-1-1","id":7}])", "{}", "[[]]"}) {
        std::ofstream(folder / "payments.json", std::ios::trunc) << list;
        Caller caller(server.address + "/game");
        Enter(caller, "device", avatar);
        ASSERT_TRUE(server.IsRunning()) << list;
    }
}

TEST_F(Saved, WhatPlayersWriteToTheTeamIsKept) {
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    caller.Enter("device");
    caller.Ask(CGUserResponseRequest{{"Somebody", "1", "More\ndragons!"}});
    const std::string kept = engine::ReadFile(folder / "feedback.txt").value_or("");
    EXPECT_NE(kept.find("Rowan ("), kept.npos) << kept;
    EXPECT_NE(kept.find("More dragons!"), kept.npos) << kept;
}

}  // namespace
