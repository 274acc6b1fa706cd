// How the widgets of a screen behave towards the code that uses them.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "ScreenTest.h"
#include "engine/Content.h"
#include "engine/Font.h"
#include "toolkit/Toolkit.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIText.h"
#include "toolkit/UITweener.h"

using engine::Node;
using engine::Ref;

namespace {

using Widgets = ScreenTest;

// A listener that changes the toggle while the toggle is still telling it of a change.
class Switch : public Listener {
public:
    void SwitchBack() {
        Note();
        // This calls the handler a second time from within the first. There the value is already
        // false, so nothing changes and the calls end at two.
        toggle->SetValue(false);
    }
    Ref<UIToggle> toggle;
};

TEST_F(Widgets, AToggleTellsItsFirstStateOnceAndThenEveryRealChange) {
    const Ref<Switch> listener = engine::CreateNode("listener")->Add<Switch>();
    const Ref<Node> panels[] = {engine::CreateNode("a"), engine::CreateNode("b")};
    Ref<UIToggle> toggles[2];
    for (int i = 0; i < 2; ++i) {
        toggles[i] = engine::CreateNode("toggle")->Add<UIToggle>();
        toggles[i]->node.Add<UIReaction>()->shows = {panels[i]};
        toggles[i]->group = 1;
        toggles[i]->onChange = {engine::Binding<>(*listener, &Listener::Note)};
    }
    toggles[0]->SetValue(true);
    // Values set before the first frame already obey the group, so this turns the first toggle
    // off, but no listener hears of it yet.
    toggles[1]->SetValue(true);  // before the first frame the group is already one
    EXPECT_FALSE(toggles[0]->Value());
    EXPECT_EQ(listener->calls, 0);
    world.Frame(0.02);
    // The first frame tells the state of both toggles, one call each, including the one that is
    // off.
    EXPECT_EQ(listener->calls, 2);
    EXPECT_FALSE(panels[0]->IsActive());
    EXPECT_TRUE(panels[1]->IsActive());
    toggles[1]->SetValue(true);
    EXPECT_EQ(listener->calls, 2);
    SendClick(toggles[0]->node);
    // The click changes two toggles, the clicked one to on and its partner to off, so the count
    // goes from 2 to 4.
    EXPECT_EQ(listener->calls, 4);
    EXPECT_TRUE(panels[0]->IsActive());
    SendClick(toggles[0]->node);
    EXPECT_TRUE(toggles[0]->Value()) << "one of a group stays on";

    listener->toggle = toggles[0];
    // Group 0 is no group, and only so can the toggle be turned off without another one going on.
    toggles[0]->group = 0;
    toggles[0]->SetValue(false);
    toggles[0]->onChange = {engine::Binding<>(*listener, &Switch::SwitchBack)};
    // The count starts again only now, because the SetValue(false) above still told the old
    // handler.
    listener->calls = 0;
    toggles[0]->SetValue(true);
    EXPECT_FALSE(toggles[0]->Value());
    EXPECT_EQ(listener->calls, 2) << "a handler may change it, too";
}

TEST_F(Widgets, OfAGroupOneIsOnInEachScreen) {
    Ref<UIToggle> toggles[2][2];
    for (auto& screen : toggles) {
        const Ref<Node> panel = Panel("screen", 1);
        panel->SetActive(false);  // both are on before the screen begins
        for (Ref<UIToggle>& toggle : screen) {
            // Each toggle gets a row of its own, so those of a group aren't siblings and must be
            // found across the screen.
            toggle = engine::CreateNode("toggle", engine::CreateNode("row", panel))->Add<UIToggle>();
            toggle->SetValue(true);
            // The group comes after the value, so neither toggle turns the other off yet. When the
            // screen begins, the first one stays on.
            toggle->group = 1;
        }
        panel->SetActive(true);
    }
    Run();
    for (const auto& screen : toggles) {
        EXPECT_TRUE(screen[0]->Value());
        EXPECT_FALSE(screen[1]->Value());
    }
    // Hides only the row of the first toggle. It must still go off when its partner goes on, while
    // the other screen, which uses the same group number, keeps its choice.
    toggles[0][0]->node.Parent()->SetActive(false);
    toggles[0][1]->SetValue(true);
    EXPECT_FALSE(toggles[0][0]->Value()) << "also one on a page that is hidden now";
    EXPECT_TRUE(toggles[1][0]->Value());
}

TEST_F(Widgets, WhatIsGoneSilencesNobody) {
    const Ref<Listener> dead = engine::CreateNode("dead")->Add<Listener>(),
                        alive = engine::CreateNode("alive")->Add<Listener>();
    // The dead listener stands first, so a call that stopped at it would never reach the living
    // one. The nodes of the reaction are ordered the same way.
    const std::vector<engine::Binding<>> both = {{*dead, &Listener::Note}, {*alive, &Listener::Note}};
    const Ref<Node> gone = engine::CreateNode("gone"), shown = engine::CreateNode("shown");
    shown->SetActive(false);
    const Ref<UIToggle> toggle = Widget("toggle", nullptr, 100, 40)->Add<UIToggle>();
    const Ref<UIReaction> reaction = toggle->node.Add<UIReaction>();
    reaction->shows = {gone, shown};
    const Ref<UISlider> slider = Widget("slider", nullptr, 100, 40)->Add<UISlider>();
    const Ref<UIInput> field = Widget("field", nullptr, 100, 40)->Add<UIInput>();
    const Ref<UIPopupList> popup = Widget("popup", nullptr, 100, 40)->Add<UIPopupList>();
    toggle->onChange = slider->onChange = field->onChange = popup->onChange = both;
    Run();
    engine::Destroy(gone);
    engine::Destroy(Ref<Node>(dead->node));
    Run();
    // The frames above have already told the toggle's first state, so the count starts anew: four
    // controls with one change each make four calls.
    alive->calls = 0;
    toggle->SetValue(true);
    slider->SetValue(0.5f);
    field->SetValue("text");
    popup->SetValue("text");
    EXPECT_EQ(alive->calls, 4);
    EXPECT_TRUE(shown->IsActive());
}

TEST_F(Widgets, FieldsAndBarsTellOfChangesAndNeverOfTheSameValue) {
    const Ref<Listener> listener = engine::CreateNode("listener")->Add<Listener>();
    const Ref<UIInput> input = engine::CreateNode("input")->Add<UIInput>();
    input->onChange = {engine::Binding<>(*listener, &Listener::Note)};
    input->characterLimit = 3;
    // The limit counts letters, not bytes: each of these takes three bytes in UTF-8, yet three of
    // them stay. The next value equals the one already cut, so there is no second call.
    input->SetValue("管理员很");
    input->SetValue("管理员");
    EXPECT_EQ(input->Value(), "管理员");
    EXPECT_EQ(listener->calls, 1);
    const Ref<UISlider> slider = engine::CreateNode("slider")->Add<UISlider>();
    slider->onChange = {engine::Binding<>(*listener, &Listener::Note)};
    // A slider starts at 1. Since 7 is brought down to 1, nothing changes and nobody is told,
    // while -1 becomes 0 and is a change.
    slider->SetValue(7);
    EXPECT_EQ(listener->calls, 1);
    slider->SetValue(-1);
    EXPECT_EQ(slider->Value(), 0);
    EXPECT_EQ(listener->calls, 2);
    const Ref<UIPopupList> popup = engine::CreateNode("popup")->Add<UIPopupList>();
    popup->AddItem("one", 1);
    popup->AddItem("two", 2);
    EXPECT_EQ(popup->Index(), 0);
    popup->SetValue("two");
    // The cast throws unless exactly an int was stored with the item.
    EXPECT_EQ(std::any_cast<int>(*popup->Data()), 2);
}

TEST_F(Widgets, TablesPlaceWhatIsThereNowAsLargeAsItIs) {
    const Ref<Node> outer = engine::CreateNode("outer");
    const Ref<UITable> table = outer->Add<UITable>();
    // The names run against the order of creation, which shows that children are placed as they
    // were added and not by name.
    const Ref<Node> first = Widget("b", outer, 100, 20);
    const Ref<Node> inner = engine::CreateNode("a", outer);
    inner->Add<UITable>()->columns = 0;
    Widget("left", inner, 40, 30);
    const Ref<Node> right = Widget("right", inner, 60, 50);
    const Ref<Node> last = Widget("c", outer, 100, 20);
    // Placing the outer table has to place the inner one too, as the next item depends on its
    // height. "right" is centred at 40 + 60 / 2 = 70, and "last" at -20 - 50 - 10 = -80, below the
    // higher of the two inner widgets.
    table->Reposition();
    EXPECT_EQ(first->localPosition, (engine::Vector3{50, -10, 0}));
    EXPECT_EQ(right->localPosition.x, 70);
    EXPECT_EQ(last->localPosition.y, -20 - 50 - 10);
    engine::Destroy(first);
    // With "first" gone and "right" hidden, the inner table is only 30 high and comes first, so
    // "last" moves up to -40.
    right->SetActive(false);
    PlaceAll();
    EXPECT_EQ(last->localPosition.y, -30 - 10);
}

TEST_F(Widgets, KeepTheirPlaceInATableWhileSwitchedOffAndLeaveItWhileMoved) {
    const Ref<Node> table = engine::CreateNode("table"), grid = engine::CreateNode("grid");
    table->Add<UITable>();
    grid->Add<UIGrid>();
    for (const Ref<Node>& list : {table, grid}) {
        const Ref<Node> first = Widget("first", list, 100, 20), last = Widget("last", list, 100, 20);
        Run();
        const float place = last->localPosition.y;
        // Switching off the sprite leaves its node active, so the place stays taken and the next
        // one doesn't move up.
        first->Get<UISprite>()->SetEnabled(false);
        Run();
        EXPECT_EQ(last->localPosition.y, place);
        last->localPosition.y = 77;  // by a tween, or by a finger
        Run();
        EXPECT_EQ(last->localPosition.y, 77);
        engine::Destroy(first);
        Run();
        // The list is placed again only when its content changes. As 77 lies above 0, the two
        // bounds together show that the item was really put back, one place higher than before.
        EXPECT_GT(last->localPosition.y, place);
        EXPECT_LE(last->localPosition.y, 0);
    }
}

TEST_F(Widgets, ATextWithoutRoomShrinksByAThirdAndThenIsCutWhereALayoutNamesTheWidth) {
    const Ref<UILabel> label = engine::CreateNode("label")->Add<UILabel>();
    const std::string text = "mmmmmmmmmm";
    const float whole = engine::MeasureText(text, 24).x;
    label->text = text;
    EXPECT_EQ(label->PrintedSize().x, whole) << "every label has some width";
    const auto widthOf = [&](float width) {
        // Sets the width through the field's reader, from text, as a layout does. A label has a
        // width without that, but then its text isn't held to it.
        EXPECT_TRUE(label->Type().FindField("width")->read(*label, std::to_string(width)));
        return label->PrintedSize();
    };
    EXPECT_EQ(widthOf(whole).x, whole);
    EXPECT_LE(widthOf(whole * 0.8f).x, whole * 0.8f);
    // The text shrinks only as far as it must: at four fifths of its width it is still wider than
    // seven tenths.
    EXPECT_GT(label->PrintedSize().x, whole * 0.7f);
    // The size goes down from 24 to 16 at most. There the ten letters still need about two thirds
    // of the width, so for half of it some have to be cut off.
    const engine::Vector2 cut = widthOf(whole / 2);
    EXPECT_LE(cut.x, whole / 2);
    EXPECT_EQ(cut.y, engine::LineHeight(16));
}

TEST_F(Widgets, AScrollViewShowsItsWindowOnlyAndComesBackFromItsEnds) {
    const Ref<Node> view = engine::CreateNode("view");
    view->Add<UIPanel>()->clip = {100, 100};
    const Ref<UIScrollView> scroll = view->Add<UIScrollView>();
    Ref<Node> rows[5];
    for (int i = 0; i < 5; ++i) {
        rows[i] = Widget("row", view, 100, 50);
        rows[i]->localPosition.y = -50 * float(i);
    }
    world.Frame(0.02);
    // Measures from the middle of the screen upwards. With the list at its top, the first row
    // fills the upper half of the window and the second the lower half.
    const auto at = [&](float up) { return camera->Hit({640, 360 + up}); };
    scroll->ResetPosition();
    EXPECT_EQ(at(40), rows[0]);
    EXPECT_EQ(at(-40), rows[1]);
    EXPECT_FALSE(at(-60)) << "the third row lies outside";
    // Five rows of 50 make 250 in a window of 100, so at the value 1 the list has moved by 150 and
    // the last row stands at the bottom.
    scroll->SetValue(1);
    EXPECT_EQ(at(-40), rows[4]);
    EXPECT_EQ(scroll->Value(), 1);
    scroll->Drag({0, 300});
    // The drag has pulled the list beyond its end. These four seconds give it time to come back.
    for (int frame = 0; frame < 200; ++frame) world.Frame(0.02);
    EXPECT_EQ(at(-40), rows[4]);
}

TEST_F(Widgets, AListStaysUnderAFingerAndGoesWhereItIsSent) {
    const Ref<Node> view = Panel("view", 1);
    view->Get<UIPanel>()->clip = {100, 100};
    const Ref<UIScrollView> scroll = view->Add<UIScrollView>();
    const Ref<Listener> listener = view->Add<Listener>();
    scroll->onFinished = {engine::Binding<>(*listener, &Listener::Note)};
    for (int i = 0; i < 10; ++i) Widget("row", view, 100, 40)->localPosition.y = 20 - 60 * float(i);
    Run();
    scroll->ResetPosition();
    const float top = view->localPosition.y;
    const auto moved = [&] { return view->localPosition.y - top; };

    input.Press(0, At(0, -10));  // between two rows
    input.Move(0, At(0, 50));
    // The list follows the finger exactly, from -10 to 50, which makes 60.
    Run(3);
    EXPECT_EQ(moved(), 60);
    // The finger rests before it lets go, so no speed is left that would carry the list on after
    // the release.
    Run(50);
    input.Release(0);
    Run(50);
    EXPECT_NEAR(moved(), 60, 1) << "it had come to rest";

    scroll->SpringTo({70, top + 200, 9});
    Run(200);
    // One call in all, so the drag before wasn't reported as an arrival.
    EXPECT_EQ(listener->calls, 1);
    EXPECT_NEAR(moved(), 200, 0.01);

    input.Point(At(0, 0));
    // The wheel works on the list under the pointer, hence the Point before it. The list takes the
    // step and sets it to zero, so that nothing else scrolls with it.
    input.Scroll(1);
    Run();
    EXPECT_NEAR(moved(), 200 - UIScrollView::unitsPerStep, 0.01);
    EXPECT_EQ(input.Scrolled(), 0) << "nothing else may use it";
    scroll->SetEnabled(false);
    input.Scroll(1);
    Run();
    EXPECT_NEAR(moved(), 200 - UIScrollView::unitsPerStep, 0.01);
}

TEST_F(Widgets, AMistakeInALayoutCostsOnlyWhatItStandsIn) {
    LogCapture log;
    const auto folder = std::filesystem::path(testing::TempDir()) / "layout";
    std::filesystem::create_directories(folder);
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before it is loaded.
    std::ofstream(folder / "Bad.xml")
        << "<panel>\n<wobble/>\n<button name='a' shows='nowhere'/>\n<label text='x' size='big'/>\n"
           "<toggle name='t' repeat='2' shows='a'/>\n</panel>";
    engine::SetContentFolder(folder);
    RegisterToolkit();
    const Ref<Node> layout = engine::LoadTemplate("Bad");
    // Removes the folder before the first check, because a failing ASSERT would leave the test at
    // once.
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(layout);
    EXPECT_EQ(layout->ChildCount(), 5);
    EXPECT_TRUE(layout->At("t2"));
    // Exactly one line for each of the three mistakes. The toggle's shows='a' is no fourth one:
    // the button keeps its name although its own attribute was refused.
    EXPECT_EQ(log.Lines().size(), 3u);
    EXPECT_TRUE(log.Has("Bad.xml:2: unknown element <wobble>"));
    EXPECT_TRUE(log.Has("Bad.xml:3: <button> can't have shows=\"nowhere\""));
    EXPECT_TRUE(log.Has("Bad.xml:4: <label> can't have size=\"big\""));
}

}  // namespace
