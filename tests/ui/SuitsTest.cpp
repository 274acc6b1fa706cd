// The weapons that can be shown: their ring, what completes them, and the stats that are drawn for them.
#include "LogCapture.h"
#include "Stage.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "engine/Declaration.h"
#include "model/AAvatarClient.h"
#include "protocol/suits.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/growth/UI_Suit.h"
#include "ui/screens/growth/UI_Suit_ItemUnlock.h"
#include "ui/screens/growth/UI_Suit_Pages.h"
#include "ui/screens/growth/UI_Suit_RecastCtrl.h"

namespace {

// Tests here set the avatar's bag and suits, open one of the suit screens and check what it shows
// or allows. Answers of the server are played in two parts: the component takes the data, then an
// event tells the screens. Avatar and stage are made ready by the constructor, and Open leaves the
// window in screen, where TextAt and Click look for parts by name.
class Suits : public Stage {
protected:
    static constexpr int greatsword = 1002, dragontooth = 1003;  // made with one dragon scale, or two

    Suits() {
        // The avatar is reached through a static function and would outlast a test. It is
        // destroyed so that suits and bag of an earlier one don't count here.
        AGameClient::DestroyMyAvatar();
        AAvatarClient& me = AGameClient::myAvatar();
        me.reinit(7, "Gwen", 1);
        me.SetParamValue(ParamNameDefs::Level, 15);
        me.SetParamValue(ParamNameDefs::Gold, 100000);
    }
    static ASuitComponent& Mine() { return AGameClient::myAvatar().suitComponentClient; }
    void Open(int kind) {
        screen = Factory_UI::CreateUI(kind);
        // The recast window has to know its suit before its first frame, so this stands between
        // creating and running. Other windows lack this component and are left as they are.
        if (const auto recast = screen->Get<UI_Suit_RecastCtrl>()) recast->SuitId = greatsword;
        Run(0.04f);
    }
    // Takes the label on the named part or below it. The part must exist, as what Find returns is
    // used directly.
    std::string TextAt(const char* name) const { return screen->Find(name, true)->GetBelow<UILabel>(true)->text; }
    void Click(const char* name) { SendClick(*screen->Find(name)); }

    Node screen;
};

TEST_F(Suits, TurnInARingAndIgnorePressesWhileTheyDo) {
    const LogCapture log;
    Open(E_UISUIT);
    const auto pages = screen->GetBelow<UIPageManager>();
    // Copied before the first press, since the pages themselves move. The order of the pages is
    // copied for the same reason.
    const engine::Vector3 left = pages->Pages()[0]->localPosition, right = pages->Pages()[2]->localPosition;
    const auto first = pages->Pages();
    const auto nameIs = [&](const char* name) { return TextAt("Equip_Name").starts_with(name); };
    EXPECT_TRUE(nameIs("Greatsword")) << "the first one, which everybody has, isn't among them";
    Click("Buttons_arrowright");
    // Comes while the ring is already turning and must not count. The press to the left after 0.3
    // seconds falls into the same turn, so all three together move the ring by one place.
    Click("Buttons_arrowright");
    Run(0.3f);
    Click("Buttons_arrowleft");
    EXPECT_TRUE(nameIs("Dragontooth"));
    Run(0.4f);
    // One turn to the right moves the pages up by a place: the second is now on the left, and the
    // one that was on the left takes the position on the right.
    EXPECT_EQ(pages->Pages()[0], first[1]);
    EXPECT_EQ(pages->Pages()[2], first[0]) << "it came back from the other side";
    EXPECT_EQ(first[1]->localPosition, left);
    EXPECT_EQ(first[0]->localPosition, right);
    Click("Buttons_arrowleft");
    Run(0.6f);
    // The turn before led back to the first suit, so this one goes past the beginning and arrives
    // at the last.
    Click("Buttons_arrowleft");
    Run(0.6f);
    EXPECT_TRUE(nameIs("Kingsblade")) << "the last one";
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST_F(Suits, TellWhatIsStillMissing) {
    // Enough of one piece and none of the other: one row is green with 4/4, the other red with
    // 0/1, and a single gap is enough to switch the button off.
    AGameClient::myAvatar().inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, 140004, 140004, 4}}});
    Open(E_UISUIT);
    const Node pieces = screen->Find("Grid_TZRight");
    // Stops the test if it fails, because the rows are used by their index from here on.
    ASSERT_EQ(pieces->ChildCount(), 3);
    const auto count = [&](int row) { return pieces->Child(row)->Find("Count", true)->GetBelow<UILabel>(true)->text; };
    EXPECT_EQ(count(1), "[00ff00]4/4[-]");
    EXPECT_EQ(count(2), "[ff0000]0/1[-]");
    EXPECT_EQ(TextAt("TopDes_Value"), "+8\n+8\n+2\n");
    EXPECT_FALSE(screen->Find("Table_jihuo")->Get<engine::Collider>()->IsEnabled());

    // The component must own the suit before the event goes out, as the screen then asks it what
    // to show: the name gets its mark, the button for wearing replaces the one for unlocking, and
    // the counts go.
    Mine().OnValidated({GCValidateSuitResult::EResult::Success, greatsword, {140004, 140003}});
    EventListener::Instance().DispatchEvent(EventDefs::ValidateEvent, greatsword);
    Run(0.04f);
    EXPECT_NE(TextAt("Equip_Name").find("(yours)"), std::string::npos);
    EXPECT_TRUE(screen->Find("Table_zhuangbei"));
    EXPECT_FALSE(screen->Find("Table_jihuo"));
    EXPECT_FALSE(pieces->Child(1)->Find("Count")) << "nothing is missing any more";
}

TEST_F(Suits, AListOfAllLeadsToEach) {
    Open(E_UISUIT);
    // The test builds the table for the list itself, with a single row that has an icon and two
    // labels. The names must be exactly these for the screen to find them. InitWeaponList is
    // called by hand once they stand and brings the one row up to five.
    const Node list = engine::CreateNode("01Table_Equip", screen), row = engine::CreateNode("EquipItem", list);
    engine::CreateNode("Icon03", row)->Add<UISprite>();
    for (const char* const label : {"Equip_Name", "Equip_xingji"}) engine::CreateNode(label, row)->Add<UILabel>();
    screen->Get<UI_Suit>()->InitWeaponList();
    ASSERT_EQ(list->ChildCount(), 5);
    EXPECT_EQ(list->Child(4)->Find("Equip_xingji")->Get<UILabel>()->text, "★★★★★");
    SendClick(*list->Child(4));
    EXPECT_TRUE(TextAt("Equip_Name").starts_with("Kingsblade"));
}

TEST_F(Suits, APartIsMadeOnlyOfEverythingThatItNeeds) {
    struct Case {
        int suit, scales, silk, plans;
        bool canUnlock, hasRecipe;
    };
    // The first two cases differ by one plan: 9 are too few and 10 suffice. A finished scale makes
    // plans and silk needless and hides the recipe. For Dragontooth one scale is only half of what
    // it takes, so the recipe stays until there are two.
    for (const Case& each : {Case{greatsword, 0, 20, 9, false, true}, Case{greatsword, 0, 20, 10, true, true},
                             Case{greatsword, 1, 0, 0, true, false}, Case{dragontooth, 1, 20, 10, true, true},
                             Case{dragontooth, 2, 0, 0, true, false}}) {
        // Fills the same three places for each case, with zeros too, so that nothing left from the
        // case before is counted.
        AGameClient::myAvatar().inventoryComponentClient.OnReceiveInventoryUpdate(
            {25, {{1, 140003, 140003, each.scales}, {2, 140002, 140002, each.silk}, {3, 130001, 130001, each.plans}}});
        screen = Factory_UI::CreateUI(E_UISUITITEMUNLOCK);
        // Item and suit are set before the first frame, as the window needs both to know how many
        // pieces are asked for.
        screen->Get<UI_Suit_ItemUnlock>()->ItemId = 140003;
        screen->Get<UI_Suit_ItemUnlock>()->SuitId = each.suit;
        Run(0.04f);
        EXPECT_EQ(screen->Find("Button_lock")->Get<engine::Collider>()->IsEnabled(), each.canUnlock) << each.plans;
        EXPECT_EQ(bool(screen->Find("Recipe")), each.hasRecipe) << each.scales;
    }
}

TEST_F(Suits, DrawnStatsStandBesideTheSavedOnesAndLocksChangeAllPrices) {
    const LogCapture log;
    Open(E_UISUITRECAST);
    const Node rows = screen->Find("Left");
    ASSERT_EQ(rows->ChildCount(), 9);
    // Two names that are easily confused: "Lock" marks a place for a stat that isn't open yet,
    // "Locked" is the switch with which the player keeps a stat. Child 0 is no stat, so rows 1 to
    // 3 are filled, 4 and 5 are closed, and from 6 on there is nothing to open.
    const auto has = [&](int row, const char* part) { return bool(rows->Child(row)->Find(part)); };
    EXPECT_TRUE(has(3, "List01") && !has(3, "List02") && !has(3, "Lock"));
    EXPECT_TRUE(!has(4, "List01") && has(4, "Lock")) << "three stats of five";
    EXPECT_TRUE(has(5, "Lock") && !has(6, "Lock"));
    // Three stats are drawn for 60, thus 20 each.
    EXPECT_EQ(TextAt("Label_sw"), "[ff0000]0/60[-]");
    EXPECT_EQ(TextAt("Label_lock"), "0");

    const auto lock = rows->Child(2)->Find("Locked")->Get<UIToggle>();
    // Keeping one leaves two to draw, 2 * 20 = 40, and the lock itself costs 10.
    lock->SetValue(true);
    EXPECT_EQ(TextAt("Label_sw"), "[ff0000]0/40[-]") << "one less is drawn";
    EXPECT_EQ(TextAt("Label_lock"), "10");

    // The kept second stat returns with the same 8. In the first place 100 life stands for the
    // attack, so the power goes from 42 to 10 + 32 + 2 = 44, which is the +2 below.
    Mine().OnChangeSuitParamDataTemp(greatsword, {{"hp", 100}, {"skiatt", 8}, {"crit", 2}});
    EventListener::Instance().DispatchEvent(EventDefs::RandomSuitParam, greatsword);
    Run(0.04f);
    EXPECT_TRUE(has(1, "List02"));
    // 8 attack, 8 magic and 2 critical are worth 8 + 32 + 2; 100 life 10 instead of the 8.
    EXPECT_EQ(TextAt("Label_Power"), "42");
    EXPECT_EQ(TextAt("Label_PowerPlus"), "[00ff00]+2[-]");
    const auto other = rows->Child(1)->Find("Locked")->Get<UIToggle>();
    // The switch must spring back while a draw is unsaved, and the lock that was set before the
    // draw must stay.
    other->SetValue(true);
    EXPECT_FALSE(other->Value()) << "what was drawn has to be saved first";
    EXPECT_TRUE(lock->Value());
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST_F(Suits, NewStatsThatCostPowerAreTakenOnlyAfterAQuestion) {
    Open(E_UISUITRECAST);
    // With 100 the new stats are worth more and are taken without a question. With 20 life is
    // worth 2 against the 8 of the attack, so the question appears. That case comes last, or its
    // open window would be found in the other one too.
    for (const int health : {100, 20}) {  // 80 are as good as what the suit has
        Mine().OnChangeSuitParamDataTemp(greatsword, {{"hp", health}, {"skiatt", 8}, {"crit", 2}});
        Click("Button_ok");
        EXPECT_EQ(bool(Factory_UI::GetUI(E_UISYSTEMTIP)), health < 80) << health;
    }
}

TEST_F(Suits, EverybodyInTheCityShowsWhatHeWearsWheneverThatChanges) {
    constexpr int royal = 470003, wing = 450102;
    AAvatarClient& me = AGameClient::myAvatar();
    // The component is looked up by its name, so this test needs no header of the city.
    registry->node.AddComponent(*engine::FindComponentType("Level_City"));
    GCMoveResultData::GCSyncAvatarInfo wanda{
        .avatarID = 8, .avatarLevel = 9, .avatarContent = 1, .avatarName = "Wanda"};
    // Holds wanda by reference: changing her and calling this again sends her new looks. The move
    // data goes in before the event, which names her just by her id.
    const auto come = [&] {
        me.mapManagerClient.ReceivedMoveData({.mapID = 1, .movingAvatar = wanda});
        EventListener::Instance().DispatchEvent(EventDefs::ComInCityEvent, ComeInCityEvent{.SourceId = 8});
        Run(0.1f);
    };
    come();
    const Node player = engine::FirstTagged("Player");
    ASSERT_TRUE(player);
    Node other;
    // Her body carries no name or tag that is used here. It is the child beside the player's that
    // has an animation part.
    for (const auto& body : player->Parent()->Children()) {
        if (body != player && body->At("AnimationObj")) other = body;
    }
    ASSERT_TRUE(other);
    // Four marks in a fixed order: the suit's sword, the ordinary sword, the medal and the wings.
    // "-x--" is somebody with the ordinary sword alone, and "x-xx" somebody who wears all three
    // parts, with the ordinary sword gone.
    const auto looks = [](const Node& body) {
        const auto has = [&](const char* part) { return body->Find(part, true) ? "x" : "-"; };
        return std::string(has("soldier_sword_05(Clone)")) + has("soldier_sword_01(Clone)") + has("medal") +
               has("wing_02(Clone)");
    };
    EXPECT_EQ(looks(player), "-x--");
    EXPECT_EQ(looks(other), "-x--");

    // The player's own looks change through his component and the event, Wanda's through the three
    // suit ids in her next move data. Both ways must end in the same picture, on the bodies found
    // above.
    me.suitComponentClient.Wear(1005, royal, wing);
    EventListener::Instance().DispatchEvent(EventDefs::ParamUpdateEvent, 0);
    std::tie(wanda.avatarSuitID1, wanda.avatarSuitID2, wanda.avatarSuitID3) = std::tuple(1005, royal, wing);
    come();
    EXPECT_EQ(looks(player), "x-xx");
    EXPECT_EQ(looks(other), "x-xx");

    // Zeros take everything off, after which the ordinary sword has to be back in his hand.
    me.suitComponentClient.Wear(0, 0, 0);
    EventListener::Instance().DispatchEvent(EventDefs::ParamUpdateEvent, 0);
    Run(4);  // he lands first
    EXPECT_EQ(looks(player), "-x--");
}

}  // namespace
