// What the local server makes of equipment and suits, and what it refuses.
#include <fmt/format.h>

#include <fstream>

#include "core/GameConfig.h"
#include "data/ParamNameDefs.h"
#include "engine/Content.h"
#include "model/AInventoryComponent.h"
#include "protocol/bag.h"
#include "protocol/refinery.h"
#include "protocol/signin.h"
#include "protocol/suits.h"
#include "server/Caller.h"
#include "tables/TemplateManager.h"

using namespace ParamNameDefs;

namespace {

class Growth : public LocalServerTest {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }
    void Enter() {
        server.emplace(folder);
        caller.emplace(server->address + "/game");
        avatar = caller->Enter("device");
    }
    void Give(const std::string& gifts) {
        const std::filesystem::path file = folder / fmt::format("give-{}.txt", avatar);
        std::ofstream(file) << gifts;
        while (std::filesystem::exists(file)) Caller::Listen();
    }
    /// As the player was told.
    AInventoryComponent Bag() {
        caller->Ask(CGHeartBeatRequestData{});
        AInventoryComponent bag;
        for (const auto& update : caller->Pushed<GCBagCellUpdateData>()) bag.OnReceiveInventoryUpdate(update);
        return bag;
    }
    int Held(int item) { return Bag().GetItemCountsByItemID(item); }
    std::int64_t LastPiece() {
        caller->Ask(CGHeartBeatRequestData{});
        return caller->Pushed<GCEquipParamUpdateNotify>().back().itemID;
    }

    std::optional<LocalServer> server;
    std::optional<Caller> caller;
    std::int64_t avatar = 0;
};

TEST_F(Growth, AGemGoesIntoItsSlotAndTheOneBeforeItBackIntoTheBag) {
    using enum GCEmbedDiamondResult::EResult;
    constexpr int ruby1 = 200101, ruby2 = 200102, topaz = 200201;
    Enter();
    Give("worn 410021, Gold 5990, item 200101, item 200102 2, item 200201");
    const std::int64_t sword = LastPiece();
    const struct {
        int slot, gem;
        GCEmbedDiamondResult::EResult result;
    } cases[] = {{2, ruby1, InvalidSlotIndex}, {-1, ruby1, InvalidSlotIndex}, {0, topaz, InvalidDiamond},
                 {0, ruby2, InvalidDiamond},   {0, ruby1, Success},           {0, ruby1, InvalidDiamond},
                 {0, ruby2, NotEnoughGold}};
    for (const auto& each : cases) {
        EXPECT_EQ(caller->Ask(CGEmbedDiamondRequest{sword, each.slot, each.gem}).eResult, each.result) << each.gem;
    }
    EXPECT_EQ(Held(ruby1), 0);
    EXPECT_EQ(Held(ruby2), 2);
    const AInventoryComponent bag = Bag();
    Give(fmt::format("Gold 9000, item 410011 {}", bag.CurrentCellCount - int(bag.AllCells().size())));
    EXPECT_EQ(caller->Ask(CGEmbedDiamondRequest{sword, 0, ruby2}).eResult, Success) << "the places change";
    EXPECT_EQ(Held(ruby1), 1);
    EXPECT_EQ(Held(ruby2), 1);
}

TEST_F(Growth, SculpturesTakeNothingWhenTheyAreRefused) {
    using enum GCSculptureResult::EResult;
    using Way = CGSculptureRequest::ESculptureType;
    constexpr int rune = 100005;
    Enter();
    Give("worn 410021, Gold 190, Money 0, item 100005 12");
    const std::int64_t sword = LastPiece();
    const struct {
        Way way;
        int runes;
        GCSculptureResult::EResult result;
        int left;
    } cases[] = {{Way::Rune, 0, NotEnoughRune, 12},   {Way::Rune, -5, NotEnoughRune, 12},
                 {Way::Rune, 13, NotEnoughRune, 12},  {Way::Rune, 10, NotEnoughGold, 12},
                 {Way::Money, 1, NotEnoughMoney, 12}, {Way::Rune, 9, Success, 3}};
    for (const auto& each : cases) {
        EXPECT_EQ(caller->Ask(CGSculptureRequest{each.way, sword, each.runes}).eResult, each.result) << each.runes;
        EXPECT_EQ(Held(rune), each.left);
    }
    EXPECT_EQ(caller->Ask(CGSculptureRequest{Way::Rune, 5, 1}).eResult, HaveNoEquip);
}

TEST_F(Growth, ASuitIsOwnedWhenAllItsPartsAreThereAndStaysSoWithItsStats) {
    using enum GCValidateSuitResult::EResult;
    constexpr int greatsword = 1002, steel = 140004;
    Enter();
    Give("level 10, Gold 90000, Prestige 60, item 140004 4");
    EXPECT_EQ(caller->Ask(CGValidateSuitRequest{greatsword}).eResult, NotEnoughItems);
    EXPECT_FALSE(caller->Ask(CGEquipSuitRequest{greatsword}).bOK);
    EXPECT_EQ(Held(steel), 4);
    Give("item 140003");
    EXPECT_EQ(caller->Ask(CGValidateSuitRequest{greatsword}).lWidgets, (std::vector{steel, 140003}));
    EXPECT_EQ(Held(steel), 0);
    EXPECT_EQ(caller->Ask(CGValidateSuitRequest{greatsword}).eResult, AlreadyValidated);
    EXPECT_EQ(caller->Ask(CGEquipSuitRequest{greatsword}).curSuitContentID1, greatsword);

    using Roll = GCRandomSuitParamResult::EResult;
    EXPECT_EQ(caller->Ask(CGRandomSuitParamRequest{greatsword, {0, 1, 2}, false}).eResult, Roll::AtLeastUnlockOne);
    const auto drawn = caller->Ask(CGRandomSuitParamRequest{greatsword, {}, false});
    EXPECT_EQ(drawn.sParam.size(), 3u);
    EXPECT_EQ(caller->Ask(CGUnlockSuitParamRequest{greatsword}).eResult, Roll::NotSaved);
    EXPECT_EQ(caller->Ask(CGSaveSuitRandomParamRequest{greatsword}).eResult,
              GCSaveSuitRandomParamResult::EResult::Success);

    caller.reset();
    server.reset();
    server.emplace(folder);
    caller.emplace(server->address + "/game");
    caller->ComeBack("device", avatar);
    const GCSuitListResult list = caller->Ask(CGSuitListRequest{});
    EXPECT_EQ(list.lValidatedSuits, std::vector{greatsword});
    ASSERT_EQ(list.lWidgets.size(), 1u);
    EXPECT_EQ(list.lWidgets[0].lWidgets, (std::vector{steel, 140003}));
    caller->Ask(CGHeartBeatRequestData{});
    std::string stats;
    for (const auto& update : caller->Pushed<ParamUpdateList>()) {
        for (const ParamUpdate& param : update.lParams) {
            if (param.paramNameHash == SuitRandomParam.index) stats = param.sParamValue;
        }
    }
    EXPECT_NE(stats.find(fmt::format("{}.{}", drawn.sParam[0], drawn.iCurValue[0])), stats.npos) << stats;
}

}  // namespace
