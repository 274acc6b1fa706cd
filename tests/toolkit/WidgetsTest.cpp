// How the widgets of a screen behave towards the code that uses them.
#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "engine/Collider.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "toolkit/Toolkit.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIControls.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIText.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

class Widgets : public testing::Test {
protected:
    Ref<Node> Widget(const std::string& name, const Ref<Node>& parent, float width, float height) {
        const Ref<Node> node = engine::CreateNode(name, parent);
        const Ref<UISprite> sprite = node->Add<UISprite>();
        sprite->width = width, sprite->height = height;
        return node;
    }

    engine::World world;
};

class Listener : public engine::Behaviour {
public:
    void Note() { ++calls; }
    void SwitchBack() {
        Note();
        toggle->SetValue(false);
    }
    Ref<UIToggle> toggle;
    int calls = 0;
};

TEST_F(Widgets, AToggleTellsItsFirstStateOnceAndThenEveryRealChange) {
    const Ref<Listener> listener = engine::CreateNode("listener")->Add<Listener>();
    const Ref<Node> panels[] = {engine::CreateNode("a"), engine::CreateNode("b")};
    Ref<UIToggle> toggles[2];
    for (int i = 0; i < 2; ++i) {
        toggles[i] = engine::CreateNode("toggle")->Add<UIToggle>();
        toggles[i]->node.Add<UIReaction>()->shows = {panels[i]};
        toggles[i]->group = 1;
        toggles[i]->onChange = {engine::Binding<>(*listener, &Listener::Note)};
    }
    toggles[0]->SetValue(true);
    toggles[1]->SetValue(true);  // before the first frame the group is already one
    EXPECT_FALSE(toggles[0]->Value());
    EXPECT_EQ(listener->calls, 0);
    world.Frame(0.02);
    EXPECT_EQ(listener->calls, 2);
    EXPECT_FALSE(panels[0]->IsActive());
    EXPECT_TRUE(panels[1]->IsActive());
    toggles[1]->SetValue(true);
    EXPECT_EQ(listener->calls, 2);
    SendClick(toggles[0]->node);
    EXPECT_EQ(listener->calls, 4);
    EXPECT_TRUE(panels[0]->IsActive());
    SendClick(toggles[0]->node);
    EXPECT_TRUE(toggles[0]->Value()) << "one of a group stays on";

    listener->toggle = toggles[0];
    toggles[0]->group = 0;
    toggles[0]->SetValue(false);
    toggles[0]->onChange = {engine::Binding<>(*listener, &Listener::SwitchBack)};
    listener->calls = 0;
    toggles[0]->SetValue(true);
    EXPECT_FALSE(toggles[0]->Value());
    EXPECT_EQ(listener->calls, 2) << "a handler may change it, too";
}

TEST_F(Widgets, FieldsAndBarsTellOfChangesAndNeverOfTheSameValue) {
    const Ref<Listener> listener = engine::CreateNode("listener")->Add<Listener>();
    const Ref<UIInput> input = engine::CreateNode("input")->Add<UIInput>();
    input->onChange = {engine::Binding<>(*listener, &Listener::Note)};
    input->characterLimit = 3;
    input->SetValue("管理员很");
    input->SetValue("管理员");
    EXPECT_EQ(input->Value(), "管理员");
    EXPECT_EQ(listener->calls, 1);
    const Ref<UISlider> slider = engine::CreateNode("slider")->Add<UISlider>();
    slider->onChange = {engine::Binding<>(*listener, &Listener::Note)};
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
    EXPECT_EQ(std::any_cast<int>(*popup->Data()), 2);
}

TEST_F(Widgets, TablesPlaceWhatIsThereNowAsLargeAsItIs) {
    const Ref<Node> outer = engine::CreateNode("outer");
    const Ref<UITable> table = outer->Add<UITable>();
    const Ref<Node> first = Widget("b", outer, 100, 20);
    const Ref<Node> inner = engine::CreateNode("a", outer);
    inner->Add<UITable>()->columns = 0;
    Widget("left", inner, 40, 30);
    const Ref<Node> right = Widget("right", inner, 60, 50);
    const Ref<Node> last = Widget("c", outer, 100, 20);
    table->Reposition();
    EXPECT_EQ(first->localPosition, (engine::Vector3{50, -10, 0}));
    EXPECT_EQ(right->localPosition.x, 70);
    EXPECT_EQ(last->localPosition.y, -20 - 50 - 10);
    engine::Destroy(first);
    right->SetActive(false);
    PlaceAll();
    EXPECT_EQ(last->localPosition.y, -30 - 10);
}

TEST_F(Widgets, AScrollViewShowsItsWindowOnlyAndComesBackFromItsEnds) {
    const Ref<UICamera> camera = engine::CreateNode("camera")->Add<UICamera>();
    const Ref<Node> view = engine::CreateNode("view");
    view->Add<UIPanel>()->clip = {100, 100};
    const Ref<UIScrollView> scroll = view->Add<UIScrollView>();
    Ref<Node> rows[5];
    for (int i = 0; i < 5; ++i) {
        rows[i] = Widget("row", view, 100, 50);
        rows[i]->localPosition.y = -50 * float(i);
        rows[i]->Add<engine::BoxCollider>();
    }
    world.Frame(0.02);
    const auto at = [&](float up) { return camera->Hit({640, 360 + up}); };
    scroll->ResetPosition();
    EXPECT_EQ(at(40), rows[0]);
    EXPECT_EQ(at(-40), rows[1]);
    EXPECT_FALSE(at(-60)) << "the third row lies outside";
    scroll->SetValue(1);
    EXPECT_EQ(at(-40), rows[4]);
    EXPECT_EQ(scroll->Value(), 1);
    scroll->Drag({0, 300});
    for (int frame = 0; frame < 200; ++frame) world.Frame(0.02);
    EXPECT_EQ(at(-40), rows[4]);
}

TEST_F(Widgets, AMistakeInALayoutCostsOnlyWhatItStandsIn) {
    LogCapture log;
    const auto folder = std::filesystem::path(testing::TempDir()) / ("layout" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Bad.xml")
        << "<panel>\n<wobble/>\n<button name='a' shows='nowhere'/>\n<label text='x' size='big'/>\n"
           "<toggle name='t' repeat='2' shows='a'/>\n</panel>";
    engine::SetContentFolder(folder);
    RegisterToolkit();
    const Ref<Node> layout = engine::LoadTemplate("Bad");
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(layout);
    EXPECT_EQ(layout->ChildCount(), 5);
    EXPECT_TRUE(layout->At("t2"));
    EXPECT_EQ(log.Lines().size(), 3u);
    EXPECT_TRUE(log.Has("Bad.xml:2: unknown element <wobble>"));
    EXPECT_TRUE(log.Has("Bad.xml:3: <button> can't have shows=\"nowhere\""));
    EXPECT_TRUE(log.Has("Bad.xml:4: <label> can't have size=\"big\""));
}

}  // namespace
