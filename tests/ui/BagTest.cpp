// The bag's cells, page by page, and what a finger that stays on one does.
#include "Stage.h"
#include "core/Factory_UI.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/character/UI_Sale.h"

using engine::Ref;

namespace {

constexpr int potion = 160006, sword = 410011, holySword = 461004;

// A player of level 40 with thirty open cells, four of them filled. The tests open a screen on
// this bag and count its cells by name.
class Bag : public Stage {
protected:
    Bag() {
        AAvatarClient& me = AGameClient::myAvatar();
        me.reinit(7, "Gwen", 1);
        me.SetParamValue(ParamNameDefs::Level, 40);
        // An entry holds the place, the piece, its kind and the count. Potions use their kind as
        // the piece, while each sword has a number of its own.
        me.inventoryComponentClient.OnReceiveInventoryUpdate({30,
                                                              {{2, potion, potion, 5},
                                                               {4, 1'000'000'001, sword, 1},
                                                               {9, 1'000'000'002, holySword, 1},
                                                               {27, potion, potion, 3}}});
    }
    // The avatar belongs to the whole program and would otherwise carry this bag into the next
    // test.
    ~Bag() override { AGameClient::DestroyMyAvatar(); }

    Node Open(int kind = E_UIBAG) {
        const Node screen = Factory_UI::CreateUI(kind);
        Run(0.1f);
        return screen;
    }
    static std::string TextAt(const Node& screen, const char* name) {
        return screen->Find(name, true)->GetBelow<UILabel>(true)->text;
    }
    static int CountOf(const Node& screen, const char* cell) {
        // Hidden children are left out, since the row that is copied and cells not in use may stay
        // in the grid.
        return int(std::ranges::count_if(screen->Find("Grid_beibao", true)->Children(),
                                         [&](const Node& child) { return child->IsActive() && child->name == cell; }));
    }
    void Turn(const Node& screen) {
        SendClick(*screen->Find("Buttons_arrowright"));
        Run(0.04f);
    }
};

TEST_F(Bag, ShowsItsCellsPageByPageAndSellsTheLockedOnesUpToTheOneThatIsTapped) {
    const Node bag = Open();
    EXPECT_EQ(TextAt(bag, "Label_Page"), "1/5");
    EXPECT_EQ(TextAt(bag, "Label_rongliang"), "4/30");
    // A page has 25 cells. Places 2, 4 and 9 are filled, which leaves 22. The second page starts
    // with place 26: five open cells, one of them with potions, and 20 locked ones.
    EXPECT_EQ(CountOf(bag, "empty"), 22);
    EXPECT_EQ(CountOf(bag, "locked"), 0);
    Turn(bag);
    EXPECT_EQ(TextAt(bag, "Label_Page"), "2/5");
    EXPECT_EQ(CountOf(bag, "160006"), 1);
    EXPECT_EQ(CountOf(bag, "locked"), 20);
    // The seventh cell of the second page is place 32. With 30 open, a tap on it asks for 2 more,
    // not just for the one.
    const Node second = bag->Find("Grid_beibao")->Children()[7];  // after the row that is copied
    SendClick(*second);
    EXPECT_EQ(TextAt(Factory_UI::GetUI(E_UISYSTEMTIP), "Content"), "Open 2 more of your bag's cells for 6 diamonds?");
    // Five turns from page 2 are more than there are pages, so turning must stop at the last one.
    for (int page = 0; page < 5; ++page) Turn(bag);
    EXPECT_EQ(TextAt(bag, "Label_Page"), "5/5");
    EXPECT_EQ(CountOf(bag, "locked"), 25);
}

TEST_F(Bag, ListsOnlyHolyEquipmentWhileThatIsWorn) {
    const Node bag = Open();
    SendClick(*bag->Find("01Table_tianshu"));
    Run(0.04f);
    // The holy sword moves from place 9 to the first cell, which leaves 24 of the 25 empty.
    EXPECT_EQ(bag->Find("Grid_beibao")->Children()[1]->name, std::to_string(holySword));
    EXPECT_EQ(CountOf(bag, "empty"), 24);
    // In the full list this cell holds the potions of place 2. A tap must go by what is listed
    // now.
    SendClick(*bag->Find("Grid_beibao")->Children()[2]);
    EXPECT_FALSE(Factory_UI::GetUI(E_UIITEMTIP)) << "the potions that lie there otherwise";
    EXPECT_FALSE(bag->Find("God2")->Find("chi")) << "open from level 40 on";
    EXPECT_TRUE(bag->Find("God3")->Find("chi"));
    SendClick(*bag->Find("01Table_juese"));
    EXPECT_EQ(CountOf(bag, "empty"), 22);
}

TEST_F(Bag, AFingerThatStaysOnAnItemSellsItAndIsNoClick) {
    const Node bag = Open();
    const auto hold = [&](const char* cell, float seconds) {
        engine::TheInput().Press(0, eye->PlaceOf(*bag->Find(cell)));
        Run(seconds);
        // The dialog's shade would catch the release. Without it the finger comes up on the item
        // itself, and even then that must not count as a click.
        if (const Node sale = Factory_UI::GetUI(E_UISALE)) sale->Find("Shade")->SetActive(false);
        engine::TheInput().Release(0);
        Run(0.1f);
    };
    // Just under two seconds is still a click and opens the item's description. The same hold for
    // 2.2 seconds opens the sale.
    hold("160006", 1.9f);
    EXPECT_FALSE(Factory_UI::GetUI(E_UISALE));
    EXPECT_TRUE(Factory_UI::GetUI(E_UIITEMTIP));
    // Closed here, so that the last check sees only what the long hold does.
    Factory_UI::CloseUI(E_UIITEMTIP);
    hold("empty", 2.2f);
    EXPECT_FALSE(Factory_UI::GetUI(E_UISALE));
    hold("160006", 2.2f);
    EXPECT_EQ(TextAt(Factory_UI::GetUI(E_UISALE), "Describe"), "Battle Potion");
    EXPECT_FALSE(Factory_UI::GetUI(E_UIITEMTIP)) << "the release, also beside the dialog";
}

TEST_F(Bag, ASaleSaysWhatItDoesNotGiveBack) {
    const struct {
        std::int64_t piece;
        int kind;
        ParamName grown;
        int value;
        bool isLost;
    } cases[] = {{1'000'000'001, sword, ParamNameDefs::StrengthenLevel, 1, false},
                 {1'000'000'001, sword, ParamNameDefs::StrengthenLevel, 2, true},
                 {1'000'000'002, holySword, ParamNameDefs::StrengthenLevel, 0, false},
                 {1'000'000'002, holySword, ParamNameDefs::StrengthenLevel, 1, true},
                 {1'000'000'003, sword, ParamNameDefs::SculptureCurrentExp, 5, true}};
    for (const auto& each : cases) {
        const std::vector<ParamUpdate> params{{ParamNameDefs::ContentID.index, std::to_string(each.kind)},
                                              {each.grown.index, std::to_string(each.value)}};
        // The update carries the kind along with the grown value, both as text under the index of
        // their parameter.
        AEquipmentManagerClient::Instance().UpdateEquipment(each.piece, params, true);
        UI_Sale::Open({each.piece, each.kind, 1}, "", "");
        Run(0.1f);
        const std::string text = TextAt(Factory_UI::GetUI(E_UISALE), "Describe_chushou");
        EXPECT_EQ(text.ends_with("You lose what has strengthened and carved it."), each.isLost) << text;
    }
}

}  // namespace
