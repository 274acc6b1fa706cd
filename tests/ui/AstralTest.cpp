// The screen of astral stones: places, drags, and what it says of a stone.
#include <fmt/format.h>

#include "ScreenStage.h"
#include "protocol/astral.h"
#include "results/AstralUpdateEvent.h"

namespace {

// Fills the player's own stones, tells the screen through an event as a message from the server
// would, and moves stones with a finger that stays down between frames.
class Astral : public ScreenStage {
protected:
    Astral() { Put({}, 4); }

    /// Stones by their place: number, level, experience.
    void Put(std::vector<AstralItemInfo> stones, int places = 4) {
        AAstralComponent& mine = me.astralComponentClient;
        mine.ClearAllAstrals();
        // After the number of open places come the step of the ladder, here 3, and the star
        // points, here 640. The old stones are cleared first, so only the given ones remain.
        mine.OnReceiveAstralUpdate({places, 3, 640, 0, std::move(stones)});
        // The screen redraws on this event. Changing the component alone would leave the old
        // stones on show.
        EventListener::Instance().DispatchEvent(EventDefs::AstralUpdateEvent,
                                                AstralUpdateEvent{AstralUpdateEvent::Cause::Move, {}});
        Run(0.1f);
    }
    // Numbers start at 1 in the lists. A stone's last number tells its list: 1 is the first place
    // of "Left", 25 that of "Grid" and 100 that of "Right".
    Node Place(const char* list, int number) const { return At(list)->Child(number); }
    Node Stone(const char* list, int number) const { return Place(list, number)->Find("DropToBag", true); }
    void OpenOn(const char* tab) {
        Open(E_UIASTRAL);
        Click(tab);
    }
    template <class Meanwhile>
    void Drag(const Node& from, const Node& to, const Meanwhile& meanwhile) {
        // Press and move get frames of their own, so the screen sees a drag and not one jump. The
        // callback runs over the target while the finger is still down.
        engine::TheInput().Press(0, eye->PlaceOf(*from));
        Run(0.04f);
        engine::TheInput().Move(0, eye->PlaceOf(*to));
        Run(0.04f);
        meanwhile();
        engine::TheInput().Release(0);
        Run(0.1f);
    }
    void Drag(const Node& from, const Node& to) {
        Drag(from, to, [] {});
    }
    static Node Question() { return Factory_UI::GetUI(E_UISYSTEMTIP); }
};

TEST_F(Astral, OnlyTheStepOfTheLadderIsLitOnWhichThePlayerStands) {
    Open(E_UIASTRAL);
    for (int step = 1; step <= 5; ++step) {
        const Node button = At(fmt::format("Button_Lingwu0{}", step));
        // The lit step and the usable one must be the same, the 3 that Put has sent.
        EXPECT_EQ(button->Get<engine::Collider>()->IsEnabled(), step == 3) << step;
        EXPECT_EQ(button->Find("Sprite02", true)->IsActive(), step == 3) << step;
    }
    EXPECT_EQ(TextAt("Label_needgold"), "30000");
    EXPECT_EQ(TextAt("Label_scoreSc"), "Star points: 640");
}

TEST_F(Astral, PlacesOpenWithThePlayersLevel) {
    OpenOn("Button_Cangku");
    EXPECT_EQ(TextAt(Place("Left", 4)->Find("open_lv", true)), "");
    // Place 5 opens at level 50 and place 12 at level 120, ten levels for a place. The first four
    // are open from the start and show no text.
    EXPECT_EQ(TextAt(Place("Left", 5)->Find("open_lv", true)), "From level 50");
    EXPECT_EQ(TextAt(Place("Left", 12)->Find("open_lv", true)), "From level 120");
    // The new count goes into the component first, and then the event makes the screen take the
    // lock away.
    me.astralComponentClient.EquipCellNum = 5;
    EventListener::Instance().DispatchEvent(EventDefs::AstralEquipCell, 5);
    Run(0.1f);
    EXPECT_FALSE(Place("Left", 5)->Find("Sprite_Lock", true)->IsActive());
}

TEST_F(Astral, AStoneOnAnotherAsksAndNamesWhatWillBeUsedUp) {
    Put({{500101, 1, 0, 100}, {500204, 3, 120, 101}});
    OpenOn("Button_Cangku");
    EXPECT_EQ(TextAt(Stone("Right", 2)->Find("Label_type")), "Fortune\nLv.3");
    // The stone under the finger is the one used up, so the question names Warstar and not
    // Fortune, on which it is dropped.
    Drag(Stone("Right", 1), Stone("Right", 2));
    ASSERT_TRUE(Question());
    EXPECT_EQ(TextAt(Question()->Find("Content")), "Warstar will be used up. Go on?");
    EXPECT_EQ(Stone("Right", 1)->localPosition, engine::Vector3()) << "back in its place";
    // The question has to be closed here, or the check for none after the next drag would find
    // this one.
    Factory_UI::CloseUI(E_UISYSTEMTIP);
    Run(0.04f);
    const engine::Vector3 before = Place("Right", 3)->Position();
    Drag(Stone("Right", 1), Place("Left", 1),
         [&] { EXPECT_EQ(Place("Right", 3)->Position(), before) << "nothing gives way to it"; });
    EXPECT_FALSE(Question()) << "an empty place";
}

TEST_F(Astral, KeptStonesAreMergedOnlyAfterAQuestion) {
    // Level 10 is the highest, so the second stone can't take part, and a single stone has nothing
    // to be merged with.
    Put({{500101, 1, 0, 100}, {500204, 10, 0, 101}});
    OpenOn("Button_Cangku");
    Click("Button_OTJuexing");
    EXPECT_FALSE(Question()) << "one is as high as it can be, so there is nothing to merge";
    Put({{4711, 1, 0, 100}, {4712, 1, 0, 101}});
    Click("Button_OTJuexing");
    EXPECT_FALSE(Question()) << "none of them can grow";
    Put({{500101, 1, 0, 100}, {500204, 3, 120, 101}, {500401, 1, 0, 102}});
    Click("Button_OTJuexing");
    ASSERT_TRUE(Question());
    // The first stone takes in the others, although the second has a higher level. Of three stones
    // two are used up.
    EXPECT_EQ(TextAt(Question()->Find("Content")), "Merge all into Warstar? Stars that will be used up: 2.");
}

TEST_F(Astral, AStoneThatChangedUnderTheFingerIsLeftAlone) {
    Put({{500101, 1, 0, 100}, {500204, 3, 120, 101}});
    OpenOn("Button_Cangku");
    // While the finger is down, another stone takes the same place. The release must notice that
    // it isn't the one picked up, and ask nothing.
    Drag(Stone("Right", 1), Stone("Right", 2), [this] { Put({{500301, 5, 900, 100}, {500204, 3, 120, 101}}); });
    EXPECT_FALSE(Question());
    // This time the place under the finger becomes empty before the release.
    Drag(Stone("Right", 1), Stone("Right", 2), [this] { Put({{500204, 3, 120, 101}}); });
    EXPECT_FALSE(Question());
    Put({{500101, 1, 0, 100}, {500204, 3, 120, 101}});
    Drag(Stone("Right", 1), Stone("Right", 2));
    EXPECT_TRUE(Question()) << "the place works as before";
}

TEST_F(Astral, ThePopupTellsOfAStoneAndOffersToKeepThoseThatArentWorn) {
    Put({{500102, 2, 60, 1}, {500401, 1, 0, 100}});
    OpenOn("Button_Cangku");
    EXPECT_FALSE(IsShown("TipsPanel"));
    SendClick(*Stone("Left", 1));
    EXPECT_TRUE(IsShown("TipsPanel"));
    EXPECT_EQ(TextAt("ZX_Name"), "Wolfstar Lv.2");
    EXPECT_EQ(TextAt("ZX_Shuxing"), "Critical +4");
    EXPECT_EQ(TextAt("ZX_EXP"), "60/100");
    // A worn stone offers no such button. For a kept one it is shown but locked, since there is
    // nothing left to do.
    EXPECT_FALSE(IsShown("Buttons_depot"));
    SendClick(*Stone("Right", 1));
    EXPECT_TRUE(IsShown("Buttons_depot"));
    EXPECT_FALSE(At("Buttons_depot")->Get<engine::Collider>()->IsEnabled()) << "it is kept already";
    const auto place = Stone("Right", 1)->Find("Label_type")->Get<UILabel>();
    // The name in the popup has the colour of the text at the stone's place.
    EXPECT_EQ(At("ZX_Name")->Get<UILabel>()->color, place->color);
    Click("Tip_Button_Close");
    EXPECT_FALSE(IsShown("TipsPanel"));
}

TEST_F(Astral, WhatWasDrawnFliesToItsPlaceAndShowsThere) {
    Open(E_UIASTRAL);
    // The component gets the stone first, then the event names its place, 25, from which the
    // screen knows where the flight ends.
    me.astralComponentClient.OnAstralUpdate({500101, 1, 0, 25});
    EventListener::Instance().DispatchEvent(EventDefs::AstralUpdateEvent,
                                            AstralUpdateEvent{AstralUpdateEvent::Cause::CreateGold, {25}});
    Run(0.1f);
    EXPECT_TRUE(IsShown("UI_FX"));
    // The stone stays hidden at its place until the flight is over, or it would be seen twice.
    EXPECT_FALSE(Stone("Grid", 1)->IsActive());
    Run(0.5f);
    EXPECT_FALSE(IsShown("UI_FX"));
    EXPECT_TRUE(Stone("Grid", 1)->IsActive());
}

TEST_F(Astral, TheShopShowsSixAPageAndEachStoneAsItIsWhenNew) {
    OpenOn("Button_Duihuan");
    EXPECT_EQ(Texts("Grid_List", "Label_cost"), (std::vector<std::string>{"20", "20", "100", "500", "500", "2000"}));
    EXPECT_EQ(TextAt("Label_Page"), "1/2");
    SendClick(*Place("Grid_List", 1));
    // A stone on offer has no level of its own yet, so the popup describes it at level 1 with no
    // experience.
    EXPECT_EQ(TextAt("ZX_Name"), "Warstar Lv.1");
    EXPECT_EQ(TextAt("ZX_EXP"), "0/50");
    EXPECT_TRUE(IsShown("Buttons_depot"));
    Click("Buttons_arrowright");
    // Three on the second page, so nine stones are for sale.
    EXPECT_EQ(Texts("Grid_List", "Label_cost").size(), 3u);
}

}  // namespace
