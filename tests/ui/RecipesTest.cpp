// The screens that make one thing out of others.
#include "ScreenStage.h"

using namespace ParamNameDefs;

namespace {

// Gives the player gold and a bag, opens a crafting screen with a message that names an item, and
// compares the texts and colours it shows. SetBag works before a screen is open as well as after,
// since it stores the bag first and then sends the event that makes an open screen redraw.
class Recipes : public ScreenStage {
protected:
    /// In the bag are so many of each, and nothing else.
    void SetBag(std::vector<std::pair<int, int>> items) {
        GCBagCellUpdateData bag{25};
        // All 25 positions are sent, those beyond the list with ID 0 and count 0, so that nothing
        // stays from an earlier call.
        for (int position = 1; position <= 25; ++position) {
            const auto [id, count] =
                std::size_t(position) <= items.size() ? items[std::size_t(position) - 1] : std::pair(0, 0);
            bag.cells.push_back({position, id, id, count});
        }
        me.inventoryComponentClient.OnReceiveInventoryUpdate(bag);
        EventListener::Instance().DispatchEvent(EventDefs::BagUpdateEvent, {});
        Run(0.1f);
    }
    // Hides the Open of ScreenStage, because the message has to arrive before the first frame.
    void Open(int kind, const char* message, int item) {
        screen = Factory_UI::CreateUI(kind);
        screen->Send(message, item);
        Run(0.1f);
    }
    /// The gem's row in the list, wherever it is.
    Node Gem(const std::string& name) const {
        for (const Node& section : At("Table")->Children()) {
            for (const Node& row : section->Find("Table_StonelistChina", true)->Children()) {
                if (row->IsActive() && TextAt(row->Find("Label", true)) == name) return row;
            }
        }
        // Empty if no visible row has that name. The tests use the result unchecked, so they must
        // ask for a gem that is listed.
        return {};
    }
};

TEST_F(Recipes, APlanOpensItsRecipeWithWhatIsThereAndWhatIsMissing) {
    me.SetParamValue(Gold, 20000);
    SetBag({{130001, 10}, {140002, 19}});
    Open(E_UIEMBED, "OnSetDiamond", 130001);
    EXPECT_EQ(TextAt("Label_store"), "Dragon Scale");
    EXPECT_EQ(TextAt("costPrice"), "[00ff00]20000[-]");
    EXPECT_EQ(Texts("list_needitems", "Label_num"), (std::vector<std::string>{"[00ff00]10/10[-]", "[ff0000]19/20[-]"}));
    me.SetParamValue(Gold, 19999);
    // Comes after the change of gold, so that the redraw it causes finds both new values. Each
    // amount is now on the other side of its limit.
    SetBag({{130001, 9}, {140002, 20}});
    EXPECT_EQ(TextAt("costPrice"), "[ff0000]20000[-]");
    EXPECT_EQ(Texts("list_needitems", "Label_num"), (std::vector<std::string>{"[ff0000]9/10[-]", "[00ff00]20/20[-]"}));
}

TEST_F(Recipes, GemsAreListedByLevelWithHowManyTheBagWouldDoFor) {
    // If a gem takes one plan and three of the level below, as the Topaz 4 of the next test does,
    // 7 rubies are enough for 2, and 2 topazes for none.
    SetBag({{200101, 7}, {120002, 5}, {200201, 2}});
    Open(E_UIDIAMONDCOMPOSITE, "OnSetDiamondPaper", 120002);
    const Node list = At("Table");
    ASSERT_EQ(list->ChildCount(), 1 + 9) << "none for level 1";
    EXPECT_EQ(TextAt(list->Child(1)->Find("Label", true)), "Gems of level 2");
    EXPECT_FALSE(list->Child(1)->Find("Tween", true)->IsActive());
    EXPECT_EQ(TextAt(Gem("Ruby 2")->Find("Label_Count", true)), "(2)");
    // None is an empty text, not "(0)".
    EXPECT_EQ(TextAt(Gem("Topaz 2")->Find("Label_Count", true)), "");
    EXPECT_EQ(TextAt(list->Child(1)->Find("Label_Countall", true)), "(2)");
    EXPECT_EQ(TextAt(list->Child(2)->Find("Label_Countall", true)), "");
}

TEST_F(Recipes, AChosenGemStaysAndOneWithoutARecipeEmptiesThePanel) {
    Open(E_UIDIAMONDCOMPOSITE, "OnSetDiamondPaper", 120003);
    EXPECT_EQ(TextAt("Label_store"), "Ruby 3") << "the first that the scroll begins";
    SendClick(*Gem("Topaz 4"));
    // The bag's event redraws the screen, which must not go back to the Ruby 3 it began with.
    SetBag({{200203, 3}});
    EXPECT_EQ(TextAt("Label_store"), "Topaz 4");
    EXPECT_EQ(Texts("list_needitems", "Label_num"),
              (std::vector<std::string>{"[ff0000]0/1[-]", "[00ff00]3/3[-]", "", ""}));

    Open(E_UIDIAMONDCOMPOSITE, "OnSetDiamondPaper", 100001);
    EXPECT_EQ(TextAt("Label_store"), "");
    EXPECT_EQ(TextAt("costPrice"), "");
}

}  // namespace
