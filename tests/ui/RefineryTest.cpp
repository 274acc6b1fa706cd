// The refinery: what it foretells, offers and asks for. The prices and stats are reckoned by hand from the tables.
#include "LogCapture.h"
#include "Stage.h"
#include "core/Factory_UI.h"
#include "data/Growth.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

namespace {

// Checks the refinery from its rules up to its screen. The first two tests fill loaders of their
// own with a few rows, so their results don't depend on the shipped tables; the later ones use the
// shared loaders. For the screen, the fixture dresses the avatar in a sword that can still grow
// and boots that can't, then the tests click tabs and rows and read labels and colliders. Values
// of the player that change while the screen is open are followed by an event, and by frames
// before the labels are read.
TEST(Strengthening, GoesStepByStepWithTheQualityThatThePieceHasByThen) {
    AStrengthenDataLoader rules;
    for (const auto& [quality, price] : {std::pair(EPropQuality::Green, 0.75f), {EPropQuality::Blue, 1.0f}}) {
        rules.AddBasePrice(EEquipType::weapon, quality, price);
    }
    // A green piece that would pass level 40 becomes a blue one of level 10 instead. That step is
    // still paid at the green price, the next one at the blue price.
    rules.AddQualityTransfer(EPropQuality::Green, 40, 10);
    rules.AddQualityTransfer(EPropQuality::Blue, 50, 20);
    struct Case {
        // The level to start from, the avatar's level as the limit, the steps asked for, and the
        // steps that are really made.
        int level, avatarLevel, most, count;
        std::int64_t gold;
        EPropQuality quality;
        int newLevel;
    };
    // More than any case can use, so that the avatar's level is what ends the steps.
    constexpr int all = 1000;
    const Case cases[] = {
        {1, 1, all, 0, 0, EPropQuality::Green, 1},             // not beyond the avatar's level
        {1, 2, all, 1, 524, EPropQuality::Green, 2},           // 32 * 1 * 0.75 + 500
        {1, 3, all, 2, 524 + 596, EPropQuality::Green, 3},     // and 32 * 4 * 0.75 + 500
        {1, 9, 2, 2, 524 + 596, EPropQuality::Green, 3},       // no more than asked
        {40, 41, 1, 1, 38900, EPropQuality::Blue, 10},         // 32 * 1600 * 0.75 + 500
        {40, 41, 2, 2, 38900 + 3700, EPropQuality::Blue, 11},  // and 32 * 100 + 500
        // From 10 up to 41 there are 31 more, each for 32 * level * level + 500: the squares sum up to 21855.
        {40, 41, all, 32, 38900 + 32 * 21855 + 31 * 500, EPropQuality::Blue, 41},
    };
    for (const Case& each : cases) {
        const Strengthenings done =
            rules.Strengthen(EEquipType::weapon, EPropQuality::Green, each.level, each.avatarLevel, each.most);
        EXPECT_EQ(done.count, each.count) << each.level << " " << each.avatarLevel;
        EXPECT_EQ(done.gold, each.gold) << each.level << " " << each.avatarLevel;
        EXPECT_EQ(done.quality, each.quality);
        EXPECT_EQ(done.level, each.newLevel);
    }
}

TEST(Sculptures, UseAsManyRunesAsTheGoldPaysForAndNoneAtTheTop) {
    ASculptureDataLoader rules;
    // Two levels are known, so level 2 is the top and takes no runes however many are held.
    rules.AddData({1, 1, 50, 2});
    rules.AddData({1, 2, 1000, 3});
    const struct {
        int level, held;
        std::int64_t gold;
        // The amount used at once grows with the runes held: 10 of 35, 20 of 60, 100 of 250, 200
        // of 800, and all of 7. Gold then limits it at 2 for each rune: 24 would pay for 12, so
        // the 10 stay; 19 pays for 9, and 1 for none.
        int runes;
    } cases[] = {{0, 0, 9999, 0},     {0, 7, 9999, 7},     {0, 35, 24, 10}, {0, 35, 19, 9},   {0, 60, 9999, 20},
                 {0, 250, 9999, 100}, {0, 800, 9999, 200}, {0, 5, 1, 0},    {2, 800, 9999, 0}};
    for (const auto& each : cases) {
        EXPECT_EQ(rules.RunesFor(1, each.level, 0, each.held, each.gold), each.runes) << each.held << " " << each.gold;
    }
    EXPECT_EQ(rules.LevelOf(0), std::pair(1, 0));
    EXPECT_EQ(rules.LevelOf(2), std::pair(1, 2));
}

class Refinery : public Stage {
protected:
    // IDs of the two single pieces, as opposed to the content IDs that name their kinds.
    static constexpr std::int64_t sword = 7701, boots = 7702;

    Refinery() {
        AAvatarClient& me = AGameClient::myAvatar();
        me.reinit(7, "Gwen", 1);
        // The level is also the limit for strengthening: the sword at 5 has room, the boots at 30
        // have none.
        me.SetParamValue(ParamNameDefs::Level, 30);
        me.SetParamValue(ParamNameDefs::Gold, 60000);
        // One ruby for the gem slots, and 35 runes for sculpting.
        me.inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, 200101, 200101, 1}, {2, 100005, 100005, 35}}});
        SetPiece(sword, "Slot_weapon", 410021, 5);
        SetPiece(boots, "Slot_boots", 415011, 30);
    }
    static void SetPiece(std::int64_t id, const char* slot, int content, int level) {
        const auto value = [](const char* name, int number) {
            return ParamUpdate{ParamIndex::getParamIndex(name), std::to_string(number)};
        };
        // Taken from the table, so that the piece begins with the quality its kind has. The
        // content must exist there, as the result is used unchecked.
        const int quality = int(APropDataLoader::Instance().Find<AEquipContent>(content)->m_ePropQuality);
        // The piece is made known before the slot points to it. A second call with the same ID
        // overwrites these values, which lets a test change the level before it opens the screen.
        AEquipmentManagerClient::Instance().UpdateEquipment(
            id,
            {value("cid", content), value("StrengthenLevel", level), value("EquipCurQuality", quality),
             value("phyatt", 77), value("skiatt", 63), value("DiamondSlot0", 0), value("DiamondSlot1", 0),
             value("SculptureCurrentQuality", 1), value("SculptureCurrentLevel", 0)},
            true);
        AGameClient::myAvatar().SetParamValue(slot, id);
    }
    void Open() {
        screen = Factory_UI::CreateUI(E_UIREFINERY);
        Run(0.04f);
    }
    std::string TextAt(const char* panel, const char* name) const {
        // The panel is searched first because tabs share names: Eq_qianghua01 is in Tab01_qianghua
        // and in Tab03_diaoke.
        return screen->Find(panel, true)->Find(name, true)->GetBelow<UILabel>(true)->text;
    }
    bool IsEnabled(const char* button) const {
        return screen->Find(button, true)->Get<engine::Collider>()->IsEnabled();
    }

    Node screen;
};

TEST_F(Refinery, ShowsWhatTheNextStrengtheningCostsAndBrings) {
    // Begins before the screen is created, so that whatever its setup logs is caught too.
    const LogCapture log;
    Open();
    // A rare sword of level 5: 32 * 25 / 5 + 500; level 6 has 57 + 5 * 5 attack.
    EXPECT_EQ(TextAt("Tab01_qianghua", "Eq_need"), "[00ff00]660[-]");
    EXPECT_EQ(TextAt("Tab01_qianghua", "Eq_qianghua01"), "Attack 77\nMagic 63\n");
    EXPECT_EQ(TextAt("Tab01_qianghua", "Eq_qianghua02"), "Attack 82\nMagic 67\n");
    EXPECT_TRUE(IsEnabled("But_qianghua"));
    // All 25 steps from 5 up to the player's level 30 would cost 32 * 8525 / 5 + 25 * 500 = 67060,
    // and there are 60000.
    EXPECT_FALSE(IsEnabled("But_qianghua10")) << "that would be too much gold";

    const Node list = screen->Find("Tabs_eqlist");
    ASSERT_EQ(list->ChildCount(), 3) << "the row to copy, and two pieces";
    SendClick(*list->Child(2));
    EXPECT_FALSE(IsEnabled("But_qianghua")) << "as high as the player";

    // One less than the price, to test the limit itself.
    AGameClient::myAvatar().SetParamValue(ParamNameDefs::Gold, 659);
    EventListener::Instance().DispatchEvent(EventDefs::ParamUpdateEvent, 0);
    // The boots were chosen last, so the sword has to be chosen again before its price can be
    // read.
    SendClick(*list->Child(1));
    Run(0.04f);
    EXPECT_EQ(TextAt("Tab01_qianghua", "Eq_need"), "[ff0000]660[-]");
    EXPECT_FALSE(IsEnabled("But_qianghua"));
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST_F(Refinery, BeginsWithAPieceThatCanGrow) {
    // The levels are the other way round than in the fixture: now the first piece is at the limit,
    // and the screen has to pass over it.
    SetPiece(sword, "Slot_weapon", 410021, 30);
    SetPiece(boots, "Slot_boots", 415011, 5);
    Open();
    EXPECT_EQ(TextAt("Tab01_qianghua", "Eq_help"), "Fine Greaves");
}

TEST_F(Refinery, EveryStrengtheningAddsWhatTheTableSaysAlsoToAPieceThatBecomesFiner) {
    const auto& rules = AStrengthenDataLoader::Instance();
    const auto& items = APropDataLoader::Instance();
    struct Case {
        // The quality is the one reached by then, which can be finer than that of the kind in the
        // table.
        int piece, quality, level;
        const char* stat;
        int value;
    };
    // Level 1 is the piece as made, so level n adds n - 1 steps: at level 40 the sword has 32 + 39
    // * 5 = 227. Becoming rare adds the 25 between the two qualities, which makes 257 at level 41.
    const Case cases[] = {
        {410011, 1, 1, "phyatt", 32},                  // as it was made
        {410011, 1, 40, "phyatt", 32 + 39 * 5},        // the last level of a fine sword
        {410011, 2, 41, "phyatt", 32 + 25 + 40 * 5},   // and the first one as a rare sword
        {411013, 1, 2, "skiatt", 52 + 4},              // a better amulet than the ordinary one
        {411013, 2, 41, "skiatt", 52 + 20 + 40 * 4},   // stays so
        {410001, 1, 2, "skiatt", 20 + (27 - 20) + 4},  // a plain sword becomes a fine one at once
    };
    for (const Case& each : cases) {
        const auto& piece = *items.Find<AEquipContent>(each.piece);
        EXPECT_EQ(rules.GetStat(piece, EPropQuality(each.quality), each.level, each.stat), each.value) << each.piece;
    }
}

TEST_F(Refinery, OffersTheNextGemForEachSlotAndForgetsTheSlotsOfOtherPieces) {
    Open();
    SendClick(*screen->Find("02Table_xiangqian"));
    Run(0.04f);
    const Node slots = screen->Find("Storelist");
    // The row to copy, and the sword's two slots.
    ASSERT_EQ(slots->ChildCount(), 3);
    const auto isOffered = [&](int row) {
        return slots->Child(row)->Find("But_selectstore")->Get<engine::Collider>()->IsEnabled();
    };
    EXPECT_TRUE(isOffered(1)) << "the ruby is there";
    EXPECT_FALSE(isOffered(2)) << "a sapphire isn't";
    SendClick(*screen->Find("Tabs_eqlist")->Child(2));
    Run(0.04f);
    // The boots have one slot, so the second row must go. SetPiece gave both pieces the same two
    // slot values, which means that the kind decides the number.
    EXPECT_EQ(slots->ChildCount(), 2);
}

TEST_F(Refinery, SculptsWithTheRunesThatTheGoldPaysFor) {
    Open();
    SendClick(*screen->Find("03Table_diaoke"));
    Run(0.04f);
    EXPECT_EQ(TextAt("Tab03_diaoke", "Eq_xiaohao"), "10/35");
    // 20 for each of the 10 runes.
    EXPECT_EQ(TextAt("Tab03_diaoke", "Eq_xiaohao_gold"), "[00ff00]200[-]");
    EXPECT_EQ(TextAt("Tab03_diaoke", "Eq_qianghua01"), "Progress: 0/50");
    AGameClient::myAvatar().SetParamValue(ParamNameDefs::Gold, 1);
    EventListener::Instance().DispatchEvent(EventDefs::ParamUpdateEvent, 0);
    Run(0.04f);
    // One gold pays for no rune, but the usual amount stays on show instead of falling to 0.
    EXPECT_EQ(TextAt("Tab03_diaoke", "Eq_xiaohao"), "10/35");
}

TEST_F(Refinery, WhoWearsNothingHasNothingToRefine) {
    for (const char* const slot : {"Slot_weapon", "Slot_boots"}) AGameClient::myAvatar().SetParamValue(slot, 0);
    const LogCapture log;
    Open();
    // The first tab comes last, so that it is also entered from another one while nothing is worn.
    for (const char* const tab : {"02Table_xiangqian", "03Table_diaoke", "01Table_qianghua"}) {
        SendClick(*screen->Find(tab));
        Run(0.04f);
    }
    EXPECT_FALSE(IsEnabled("But_qianghua"));
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

}  // namespace
