// Whose orders the server obeys, and that nobody else hears of them.
#include "core/Testers.h"
#include "protocol/levels.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

using EResult = GCChatResultData::EResult;
using EChannel = CGChatRequestData::EChannel;

namespace {

GCChatResultData Say(Caller& caller, const std::string& text, EChannel channel = EChannel::world) {
    return caller.Ask(CGChatRequestData{channel, text, 0});
}

class GameMasters : public RulesTest {
protected:
    std::string Order(const std::string& order) {
        const GCChatResultData answer = Say(caller, fmt::format(fmt::runtime(order), fmt::arg("id", avatar)));
        EXPECT_EQ(answer.eResult, EResult::Success) << order;
        EXPECT_EQ(answer.avatarID, 0) << "it comes from the server";
        return answer.sContent;
    }
};

TEST_F(GameMasters, AreNotThereByDefaultAndNobodyHearsTheTry) {
    Caller other(server.address + "/game");
    other.Enter("other", "Wren");
    const std::int64_t gold = Me().gold;
    for (const EChannel channel : {EChannel::world, EChannel::team, EChannel::gild, EChannel::personal}) {
        const auto answer = Say(caller, fmt::format("!zcmd param add {} Gold 5000", avatar), channel);
        EXPECT_EQ(answer.eResult, EResult::Forbidden);
    }
    EXPECT_EQ(Say(caller, "!zcmd help").eResult, EResult::Forbidden);
    EXPECT_EQ(Me().gold, gold);
    other.Ask(CGHeartBeatRequestData{});
    for (const auto& line : other.Pushed<GCChatResultData>()) EXPECT_EQ(line.sContent.find("zcmd"), std::string::npos);
}

TEST_F(GameMasters, ChangeWhatAnAvatarHas) {
    Give("gamemaster");
    const Owned before = Me();
    for (const char* order : {"!zcmd param add {id} Gold 5000", "!zcmd PARAM Add {id}  SkillPoint 7 ",
                              "!zcmd levelup {id}", "!zcmd expup {id} 100000", "!zcmd bag-add-tool {id} 100005 3",
                              "!zcmd amp {id} 1000000", "!zcmd bag-add-equip {id} 410011"}) {
        EXPECT_TRUE(Order(order).starts_with("OK")) << order;
    }
    const Owned after = Me();
    EXPECT_EQ(after.gold, before.gold + 5000);
    EXPECT_EQ(after.skillPoints, before.skillPoints + 7);
    EXPECT_GT(after.level, before.level + 1);
    EXPECT_EQ(after.Count(100005), before.Count(100005) + 3);
    const auto cells = after.bag.AllCells();
    EXPECT_EQ(std::ranges::count(cells, 410011, [](const ABagCell* cell) { return cell->ContentID; }), 1);

    for (const char* wrong :
         {"!zcmd levelup", "!zcmd levelup 5", "!zcmd levelup {id} 5", "!zcmd param add {id} Nonsense 5",
          "!zcmd param add {id} Gold much", "!zcmd expup {id} -5", "!zcmd bag-add-tool {id} 1 99999999999",
          "!zcmd bag-add-equip {id} 100005", "!zcmd amp {id} 99999999999999999999"}) {
        EXPECT_TRUE(Order(wrong).starts_with("? ")) << wrong;
    }
    EXPECT_EQ(Me().level, after.level);
    const std::string help = Order("!zcmd help");
    EXPECT_NE(help.find(Testers::helpMark), help.npos);
    EXPECT_NE(help.find("\nlevelup\tAVATAR\n"), help.npos);
}

TEST_F(GameMasters, EnterLevelsThatAreClosedToOthers) {
    constexpr int late = 10076;
    EXPECT_EQ(caller.Ask(CGEnterLevelRequest{late}).eResult, GCEnterLevelResult::EResult::LowLevel);
    Give("gamemaster");
    EXPECT_EQ(caller.Ask(CGEnterLevelRequest{late}).eResult, GCEnterLevelResult::EResult::Success);
}

TEST_F(GameMasters, AreNamedByASetting) {
    const std::filesystem::path content = folder / "content";
    create_directories(content);
    for (const auto& each : std::filesystem::directory_iterator(CONTENT)) {
        if (each.path().filename() != "conf.txt") create_symlink(each.path(), content / each.path().filename());
    }
    std::ofstream(content / "conf.txt") << std::ifstream(CONTENT "/conf.txt").rdbuf() << "\ngamemasters = ann, bob\n";
    const LocalServer named(folder / "data", "127.0.0.1", content);
    for (const auto& [account, name, isNamed] :
         {std::tuple("bob", "Rowan", true), {"ann, bob", "Wren", false}, {"eve", "Gwen", false}}) {
        Caller player(named.address + "/game");
        player.Enter(account, name);
        EXPECT_EQ(Say(player, "!zcmd help").eResult, isNamed ? EResult::Success : EResult::Forbidden) << account;
    }
}

}  // namespace
