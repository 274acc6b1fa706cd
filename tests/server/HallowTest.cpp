// What the local server makes of wings and holy pieces, and what the shop takes for them.
#include "core/InitValueDefs.h"
#include "data/Growth.h"
#include "protocol/bag.h"
#include "protocol/refinery.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

using namespace ParamNameDefs;

namespace {

constexpr int featherWings = 450101, wingsOfFlame = 450102;
constexpr int stone = 300501, crystal = 300502, charmOfSafety = 300503, charmOfLuck = 300205;

class Hallow : public RulesTest {
protected:
    /// The piece as the player was told, the last one that he got.
    std::shared_ptr<AEquip> Piece() {
        caller.Ask(CGHeartBeatRequestData{});
        std::shared_ptr<AEquip> piece;
        for (const auto& update : caller.Pushed<GCEquipParamUpdateNotify>()) {
            if (!piece || piece->m_iItemID() != update.itemID) piece = std::make_shared<AEquip>(update.itemID);
            piece->UpdateByParamUpdates(update.paramUpdates);
        }
        return piece;
    }
};

TEST_F(Hallow, AStrengtheningTakesWhatTheTableSaysAndEndsOnTheLevelItTells) {
    using enum GCGodEquipStrengthenResult::EGodEquipStrengthenResult;
    Give("worn 450101, Gold 2000000000, item 300501 900, item 300503 150, item 300205 150");
    const std::int64_t wings = Piece()->m_iItemID();
    EXPECT_EQ(Piece()->GetStrengthenLevel(), 0);
    std::set<GCGodEquipStrengthenResult::EGodEquipStrengthenResult> seen;
    for (int attempt = 0; attempt < 100 && seen.size() < 3; ++attempt) {
        const bool isSafe = attempt % 3 == 0, isLucky = attempt % 2 == 0;
        const int level = Piece()->GetStrengthenLevel();
        const AGEStrengthenData* const step =
            AGodEquipDataLoader::Instance().LookupStrengthenData(EEquipType::wing, EPropQuality::Blue, level + 1);
        if (!step) break;
        const Owned before = Me();
        const auto result = caller.Ask(CGGodEquipStrengthenRequest{wings, isSafe, isLucky});
        const Owned after = Me();
        const std::shared_ptr<AEquip> piece = Piece();
        seen.insert(result.eResult);
        const int expected = result.eResult == Success ? level + 1 : result.eResult == Lose ? level - 1 : level;
        EXPECT_EQ(piece->GetStrengthenLevel(), expected) << NameOf(result.eResult);
        EXPECT_TRUE(result.eResult != Lose || !isSafe);
        EXPECT_EQ(piece->GetIntParamValue("phyatt"), 10 + 2 * expected);
        EXPECT_EQ(piece->GetIntParamValue("hp"), 100 + 20 * expected);
        EXPECT_EQ(before.gold - after.gold, 10000 * (level + 1));
        EXPECT_EQ(before.Count(stone) - after.Count(stone), level + 1);
        const double chance = step->m_dSuccessProbability;
        const bool isSure = chance + (isLucky ? InitValueDefs::GodEquipProbabilityPropValue : 0) >= 1;
        EXPECT_EQ(before.Count(charmOfLuck) - after.Count(charmOfLuck), isLucky && chance < 1);
        EXPECT_EQ(before.Count(charmOfSafety) - after.Count(charmOfSafety), isSafe && !isSure) << "nothing could fail";
    }
    EXPECT_TRUE(seen.contains(Success));
}

TEST_F(Hallow, ARefusedStrengtheningTakesNothing) {
    using enum GCGodEquipStrengthenResult::EGodEquipStrengthenResult;
    Give("worn 450101 1");
    const std::int64_t wings = Piece()->m_iItemID();
    const struct {
        const char* gifts;
        bool isLucky;
        GCGodEquipStrengthenResult::EGodEquipStrengthenResult result;
    } cases[] = {{"Gold 19990", false, NotEnoughProp},
                 {"item 300501 2", false, NotEnoughGold},
                 {"Gold 20000", true, NotEnoughProp},
                 {"item 300205", true, Success}};
    for (const auto& [gifts, isLucky, result] : cases) {
        Give(gifts);
        const Owned before = Me();
        EXPECT_EQ(caller.Ask(CGGodEquipStrengthenRequest{wings, false, isLucky}).eResult, result) << gifts;
        EXPECT_EQ(Me().Count(stone), result == Success ? 0 : before.Count(stone));
        EXPECT_EQ(Me().gold, result == Success ? 0 : before.gold);
    }
    EXPECT_EQ(caller.Ask(CGGodEquipStrengthenRequest{5, false, false}).eResult, Failed);
}

TEST_F(Hallow, AFinerPieceIsTheSameOneInTheSamePlaceWithItsGems) {
    using enum GCGodEquipUpgradeResult::EGodEquipUpgradeResult;
    Give("level 10, worn 450101, Gold 2000000000, item 200101, item 300501 990, item 300205 300");
    const std::int64_t wings = Piece()->m_iItemID();
    caller.Ask(CGEmbedDiamondRequest{wings, 0, 200101});
    EXPECT_EQ(caller.Ask(CGGodEquipUpgradeRequest{wings}).eResult, NotEnoughLevel);
    while (Piece()->GetStrengthenLevel() < 10) {
        Give("item 300503, item 300205, item 300501 10");
        caller.Ask(CGGodEquipStrengthenRequest{wings, true, true});
    }
    Give(fmt::format("Gold 99990, item 300501 {}", 9 - Me().Count(stone)));
    EXPECT_EQ(caller.Ask(CGGodEquipUpgradeRequest{wings}).eResult, NotEnoughGold);
    Give("Gold 100000");
    EXPECT_EQ(caller.Ask(CGGodEquipUpgradeRequest{wings}).eResult, NotEnoughProp);
    EXPECT_EQ(Me().gold, 100000);
    Give("item 300501");
    EXPECT_EQ(caller.Ask(CGGodEquipUpgradeRequest{wings}).eResult, Success);
    EXPECT_EQ(Me().gold, 0);
    EXPECT_EQ(Me().Count(stone), 0);
    const std::shared_ptr<AEquip> piece = Piece();
    EXPECT_EQ(piece->equipContent()->m_iContentID, wingsOfFlame);
    EXPECT_EQ(piece->GetStrengthenLevel(), 5);
    EXPECT_EQ(piece->GetIntParamValue("phyatt"), 20 + 5 * 3);
    EXPECT_EQ(piece->GetIntParamValue("DiamondSlot0"), 200101);
    EXPECT_EQ(caller.Ask(CGEquipRequest{wings}).eResult, GCEquipResult::EResult::Success) << "it is still worn";
}

TEST_F(Hallow, TheShopTakesWhatTheGoodsCostOrNothing) {
    using enum GCNormalShopBuyResult::EResult;
    constexpr int feather = 140001;
    // Feather Wings for diamonds, or for three feathers; those of gunners; a stone for gold.
    constexpr int wings = 19, exchangedWings = 42, gunnersWings = 22, goldenStone = 38;
    Give("Money 599, Gold 15990, item 140001 2");
    const struct {
        int goods, count;
        GCNormalShopBuyResult::EResult result;
    } cases[] = {{wings, 2, NotEnoughMoney},
                 {wings, 1, Success},
                 {wings, 1, NotEnoughMoney},
                 {wings, 0, Fail},
                 {wings, -1, Fail},
                 {wings, 2'000'000'000, FullBag},
                 {gunnersWings, 1, Fail},
                 {999, 1, Fail},
                 {goldenStone, 2, NotEnoughGold},
                 {exchangedWings, 1, NotEnoughItem},
                 {goldenStone, 1, Success}};
    for (const auto& [goods, count, result] : cases) {
        EXPECT_EQ(caller.Ask(CGNormalShopBuyRequest{goods, count}).eResult, result) << goods << " " << count;
    }
    EXPECT_EQ(Me().gold, 7990);
    EXPECT_EQ(Me().Count(stone), 1);
    EXPECT_EQ(Me().Count(feather), 2);
    Give("item 140001");
    EXPECT_EQ(caller.Ask(CGNormalShopBuyRequest{exchangedWings, 1}).eResult, Success);
    EXPECT_EQ(Me().Count(feather), 0);
    Give("Gold 8000");
    FillBag();
    EXPECT_EQ(caller.Ask(CGNormalShopBuyRequest{wings, 1}).eResult, NotEnoughMoney);
    Give("Money 300");
    EXPECT_EQ(caller.Ask(CGNormalShopBuyRequest{wings, 1}).eResult, FullBag);
}

}  // namespace
