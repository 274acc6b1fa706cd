// What the local server makes of the bag: nothing gets lost, and nothing comes from nowhere.
#include "protocol/bag.h"
#include "protocol/mail.h"
#include "protocol/missions.h"
#include "protocol/people.h"
#include "protocol/refinery.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "rules/Bag.h"
#include "server/RulesTest.h"

namespace {

class BagRules : public RulesTest {
protected:
    // Puts the strength together from the updates pushed to the client, in the order they came, so
    // a later value replaces an earlier one. The heartbeat goes first so that they have arrived.
    int FightPower() {
        caller.Ask(CGHeartBeatRequestData{});
        AAvatarClient told;
        for (const auto& params : caller.Pushed<ParamUpdateList>()) {
            for (const ParamUpdate& param : params.lParams) told.SetParamValue(param);
        }
        return told.GetFightPower();
    }
    // The first cell with this item, or null. It belongs to the bag of the given state, so with
    // CellOf(Me(), item) it may be used only within the same statement; whoever needs it longer
    // copies the cell or keeps the state.
    const ABagCell* CellOf(const Owned& me, int item) const {
        for (const ABagCell* const cell : me.bag.AllCells()) {
            if (cell->ContentID == item) return cell;
        }
        return nullptr;
    }
};

TEST_F(BagRules, PiecesChangePlacesAndTheStrengthFollowsWhatIsWorn) {
    constexpr int plainSword = 410001, rareSword = 410021;
    Give("item 410021");
    const int before = FightPower();
    const ABagCell rare = *CellOf(Me(), rareSword);
    EXPECT_EQ(caller.Ask(CGUnequipRequest{rare.ItemID}).eResult, GCUnequipResult::EResult::SystemError) << "not worn";
    EXPECT_EQ(caller.Ask(CGEquipRequest{rare.ItemID}).eResult, GCEquipResult::EResult::Success);
    const Owned armed = Me();
    EXPECT_EQ(CellOf(armed, rareSword), nullptr);
    ASSERT_TRUE(CellOf(armed, plainSword));
    // The two swords change places: the one taken off lies where the other was. So no free cell is
    // needed, and changing back below must give exactly the old strength.
    EXPECT_EQ(CellOf(armed, plainSword)->Position, rare.Position);
    EXPECT_GT(FightPower(), before);
    EXPECT_EQ(caller.Ask(CGEquipRequest{CellOf(armed, plainSword)->ItemID}).eResult, GCEquipResult::EResult::Success);
    EXPECT_EQ(FightPower(), before);
}

TEST_F(BagRules, WhatCantBeDoneChangesNothing) {
    constexpr int runes = 100005;
    Give("item 100005 30, Gold 100, Money 4");
    const Owned before = Me();
    const int position = CellOf(before, runes)->Position, cells = before.bag.CurrentCellCount;
    // One more than he has, none, fewer than none, and two places with nothing to sell. Selling
    // and using must both refuse them.
    for (const auto& [place, count] : {std::pair(position, 31), {position, 0}, {position, -5}, {cells, 1}, {-1, 1}}) {
        EXPECT_EQ(caller.Ask(CGSellPropRequestData{place, count}).iIncomeGold, 0) << place << " " << count;
        EXPECT_NE(caller.Ask(CGUsePropRequestData{place, count}).eUsePropResult,
                  GCUsePropResultData::EUsePropResult::Success);
    }
    // Four diamonds pay for two cells, as the end of the test shows, but not for three. The
    // largest number still fits an int while twice as many does not, so a price that overflowed
    // would show here.
    for (const int count : {0, -1, 3, 101, 2'000'000'000}) {
        EXPECT_FALSE(caller.Ask(CGBagUnlockCellRequestData{count}).bOK) << count;
    }
    EXPECT_FALSE(caller.Ask(CGChangeTitleRequest{1}).bSuccess) << "not earned yet";
    const Owned after = Me();
    EXPECT_EQ(after.Count(runes), 30);
    EXPECT_EQ(after.gold, 100);
    EXPECT_EQ(caller.Ask(CGBagUnlockCellRequestData{2}).iTotalCellNum, cells + 2);
}

TEST_F(BagRules, NothingIsSoldForGoldThatCantBeCarried) {
    constexpr int potion = 160006;
    const int price = FindItem(potion)->m_iSellPrice;
    // Leaves room for the price of exactly one potion. Selling two must fail as a whole instead of
    // selling one or cutting the gold; selling one then fills the purse to the very limit.
    Give(fmt::format("item {} 2, Gold {}", potion, AAvatarCommon::cMaxGold - price));
    const ABagCell cell = *CellOf(Me(), potion);
    EXPECT_EQ(caller.Ask(CGSellPropRequestData{cell.Position, 2}).iIncomeGold, 0);
    EXPECT_EQ(Me().Count(potion), cell.ItemCount);
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().content, "cantCarryMore");
    EXPECT_EQ(caller.Ask(CGSellPropRequestData{cell.Position, 1}).iIncomeGold, price);
    EXPECT_EQ(Me().gold, AAvatarCommon::cMaxGold);
}

TEST_F(BagRules, NothingIsSpentForMoneyThatCantBeCarried) {
    using enum GCUsePropResultData::EUsePropResult;
    constexpr int purse = 160008, gold = 1001;
    // The letter's 50000 would end one above the limit: cMaxGold - 49999 + 50000. Purse, letter
    // and exchange must all refuse, and neither the item nor the diamonds may be gone.
    Give(fmt::format("item {}, letter {} 50000, Gold {}, Money 100, VipLevel 1", purse, gold,
                     AAvatarCommon::cMaxGold - 49'999));
    EXPECT_EQ(caller.Ask(CGUsePropRequestData{CellOf(Me(), purse)->Position, 1}).eUsePropResult, Fail);
    EXPECT_EQ(Await<GCGameMessage>(caller).content, "cantCarryMore");
    const auto letters = caller.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
    EXPECT_NE(caller.Ask(CGExtractMailAttachmentRequest{letters.at(0).iMailID}).iResult, 0);
    EXPECT_EQ(caller.Ask(CGExchangeGoldRequest{CGExchangeGoldRequest::EType::Gold, 0}).eResult,
              GCExchangeGoldResult::EResult::Failed);
    EXPECT_EQ(Me().diamonds, 100);
    EXPECT_EQ(Me().Count(purse), 1);
    EXPECT_EQ(Me().gold, AAvatarCommon::cMaxGold - 49'999);
    Give("Gold 0");
    // The same letter once more: the refusal has left its gold in it, so it can be taken as soon
    // as there is room.
    EXPECT_EQ(caller.Ask(CGExtractMailAttachmentRequest{letters.at(0).iMailID}).iResult, 0);
    EXPECT_EQ(Me().gold, 50'000);
}

TEST_F(BagRules, WhatLeavesTheBagMakesRoomForWhatWasInIt) {
    using enum GCUsePropResultData::EUsePropResult;
    constexpr int chest = 160052, sword = 410021, ruby = 200101;
    Give(fmt::format("item {}, item {}, item {}, Gold 100000", chest, sword, ruby));
    EXPECT_EQ(caller.Ask(CGEmbedDiamondRequest{CellOf(Me(), sword)->ItemID, 0, ruby}).eResult,
              GCEmbedDiamondResult::EResult::Success);
    FillBag();
    const int chests = CellOf(Me(), chest)->Position;
    // Two chests lie in this cell, so opening one frees nothing and the full bag has no place for
    // what is in it. With a single one its own cell becomes free, and the same request succeeds.
    EXPECT_EQ(caller.Ask(CGUsePropRequestData{chests, 1}).eUsePropResult, NotEnoughBagCell);
    EXPECT_EQ(Me().Count(chest), 2);
    Give(fmt::format("item {} -1", chest));
    EXPECT_EQ(caller.Ask(CGUsePropRequestData{chests, 1}).eUsePropResult, Success) << "the last of its cell";
    EXPECT_EQ(Me().Count(chest), 0);
    const int rubies = Me().Count(ruby);  // the chest may have held one
    caller.Ask(CGSellPropRequestData{CellOf(Me(), sword)->Position, 1});
    EXPECT_EQ(Me().Count(ruby), rubies + 1) << "a piece is sold without its gems";
}

TEST_F(BagRules, SortingKeepsEverythingInFewerCells) {
    constexpr int potion = 160006;
    Give("item 160006 150, item 410021 2, item 100005 99");
    const Owned before = Me();
    // Takes most of one heap of potions, so that the rest fits into the other. Sorting must join
    // them without losing any.
    caller.Ask(CGSellPropRequestData{CellOf(before, potion)->Position, 98});
    caller.SendCall(CGBagSortCellRequestData::service, protocol::Encode(CGBagSortCellRequestData{}));
    const Owned after = Me();
    EXPECT_EQ(after.Count(potion), before.Count(potion) - 98);
    EXPECT_EQ(after.bag.AllCells().size(), before.bag.AllCells().size() - 1) << "two heaps of potions became one";
    // Sorting leaves no gap: with n cells in use, the one at position n is taken.
    EXPECT_TRUE(after.bag.GetCellByPosition(int(after.bag.AllCells().size())));
}

TEST_F(BagRules, ThingsGoToTheirStackBeforeTheyOpenACell) {
    constexpr int pelt = 140014, herb = 140015, purse = 160008;
    Give(fmt::format("item {}, item {}, item {}, Money 100", pelt, herb, purse));
    // Giving up the pelt opens a cell while the herb already has its own. The second herb must
    // join the first instead of taking the free cell.
    Give(fmt::format("item {} -1, item {}", pelt, herb));
    EXPECT_EQ(CellOf(Me(), herb)->ItemCount, 2);
    FillBag();
    const auto missions = caller.Pushed<GCMissionUpdate>();
    // The daily missions are those with numbers above 2000. One of them is finished directly in
    // the full bag, where its reward fits only onto the purse that is already there.
    const auto daily = std::ranges::find_if(missions, [](const auto& each) { return each.contentID > 2000; });
    ASSERT_NE(daily, missions.end());
    caller.Ask(CGCompleteMissionDirectlyRequest{daily->contentID});
    EXPECT_TRUE(caller.Ask(CGSubmitMissionRequest{daily->contentID}).bOK) << "its purse has room beside the other";
    EXPECT_EQ(CellOf(Me(), purse)->ItemCount, 2);
}

TEST_F(BagRules, AHoardHoldsAPieceForHisProfession) {
    constexpr int hoard = 160062;
    Give(fmt::format("item {}", hoard));
    caller.Ask(CGUsePropRequestData{CellOf(Me(), hoard)->Position, 1});
    // Kept in a variable because the pieces found below point into its bag. What he wears is not
    // among them, so the one piece is that from the hoard.
    const auto me = Me();
    const auto pieces = me.bag.GetTypedProps(EPropType::Equip);
    ASSERT_EQ(pieces.size(), 1u);
    const AContentBase& piece = *FindItem(pieces[0]->ContentID);
    EXPECT_EQ(piece.m_iAvatarContentID, 1);
    EXPECT_EQ(piece.m_iLevel, 10);
    EXPECT_EQ(piece.m_ePropQuality, EPropQuality::Purple);
}

TEST_F(BagRules, EveryHoardHoldsGearForEachProfession) {
    constexpr std::pair<int, std::size_t> hoards[] = {{160061, 6}, {160062, 6}, {160063, 6}, {160064, 24}};
    for (const auto& [hoard, pieces] : hoards) {
        for (const int profession : {1, 2, 3}) {
            // Asks the rules directly, without the server. The number of pieces must be the same
            // for all three professions, so nobody opens a hoard that has less for him.
            EXPECT_EQ(Bag::ContentsOf(*FindItem(hoard), profession).items.size(), pieces) << hoard << " " << profession;
        }
    }
}

}  // namespace
