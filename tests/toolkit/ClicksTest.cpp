// How touches reach the widgets of a screen.
#include <filesystem>
#include <fstream>

#include "ScreenTest.h"
#include "engine/Content.h"
#include "engine/Renderer.h"
#include "toolkit/UIControls.h"

using engine::Node;
using engine::Ref;

namespace {

std::vector<std::string> story;

class Cell : public engine::Behaviour, public IClickable {
public:
    void OnClick() override { story.push_back("cell"); }
    void Close() {
        story.push_back("close");
        engine::Destroy(Ref<Node>(node));
    }
    void Choose(int index, Node& clicked) { story.push_back(clicked.name + std::to_string(index)); }
    void Last() { story.push_back("last"); }
};

/// Is gone as soon as the finger is lifted.
class Fleeting : public engine::Behaviour, public IPressable, public IClickable {
public:
    void OnPress(bool isDown) override {
        if (!isDown) engine::Destroy(Ref<Node>(node));
    }
    void OnClick() override { story.push_back("clicked"); }
};

class Hovered : public engine::Behaviour, public IHoverable {
public:
    void OnHover(bool isOver) override { story.push_back(node.name + (isOver ? " in" : " out")); }
};

class Clicks : public ScreenTest {
protected:
    void SetUp() override { story.clear(); }

    static Ref<Node> Button(const std::string& name, int depth) {
        const Ref<Node> button = Widget(name, nullptr, 100, 40);
        button->Get<UISprite>()->depth = depth;
        return button;
    }

    const engine::Vector2 middle = At(0, 0), outside = At(-630, -350);
};
using Story = std::vector<std::string>;

TEST_F(Clicks, AClickReachesAllThatWantItInOrderAlsoWhenTheFirstClosesTheScreen) {
    const Ref<Node> button = Button("a", 0);
    const Ref<Cell> cell = button->Add<Cell>();
    button->Add<UIButtonMessage>()->message = ClickBinding(*cell, &Cell::Close);
    button->Add<UIButtonMessage>()->message = ClickBinding(*cell, &Cell::Choose, 5);
    button->Add<UIEventListener>()->onClick = ClickBinding(*cell, &Cell::Last);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "close", "a5", "last"}));
    Tap(middle);
    EXPECT_EQ(story.size(), 4u);
}

TEST_F(Clicks, TheTopmostActiveColliderIsHitAndTheFingerMustStayOnIt) {
    const Ref<Node> below = Button("below", 1), above = Button("above", 2);
    EXPECT_EQ(camera->Hit(middle), above);
    EXPECT_FALSE(camera->Hit(outside));
    above->Get<engine::BoxCollider>()->SetEnabled(false);
    EXPECT_EQ(camera->Hit(middle), below);
    below->Add<Cell>();
    Drag(middle, outside);
    EXPECT_TRUE(story.empty());
    Tap(middle);
    EXPECT_EQ(story, Story{"cell"});
}

TEST_F(Clicks, DontReachWhatIsGoneOrSwitchedOff) {
    Button("fleeting", 0)->Add<Fleeting>();
    Tap(middle);
    EXPECT_TRUE(story.empty());
    const Ref<Node> button = Button("button", 0);
    const Ref<Cell> cell = engine::CreateNode("cell")->Add<Cell>();
    const Ref<UIButtonMessage> message = button->Add<UIButtonMessage>();
    message->message = ClickBinding(*cell, &Cell::Last);
    const Ref<UIEventListener> listener = button->Add<UIEventListener>();
    listener->onClick = message->message;
    message->SetEnabled(false);
    listener->SetEnabled(false);
    Tap(middle);
    EXPECT_TRUE(story.empty());
}

TEST_F(Clicks, WhatIsHeldIsLetGoWithoutAClickWhenTheWindowLosesThePlayer) {
    const Ref<Node> button = Button("fleeting", 0);
    button->Add<Fleeting>();
    input.Press(0, middle);
    input.PressKey("W");
    input.LetGo();
    Run(2);
    EXPECT_FALSE(button) << "it was told of the release";
    EXPECT_FALSE(input.IsHeld("W"));
    const Ref<Node> next = Button("next", 0);
    next->Add<Cell>();
    Run(20);
    input.Press(0, middle);
    Run();
    input.LetGo();
    input.Release(0);  // too late
    Run(2);
    EXPECT_TRUE(story.empty());
    Tap(middle);
    EXPECT_EQ(story, Story{"cell"});
}

TEST_F(Clicks, TheSecondHalfOfADoubleClickIsNotForADialogThatTheFirstHasOpened) {
    const Ref<Node> below = Button("below", 0), buy = Button("buy", 1);
    buy->Add<Cell>();
    below->Add<Cell>();
    Tap(middle);
    const Ref<Node> confirm = Button("confirm", 2);
    confirm->Add<Cell>();
    Tap(middle);
    EXPECT_EQ(story, Story{"cell"});
    Run(20);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "cell"}));
    engine::Destroy(confirm);
    engine::Destroy(buy);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "cell", "cell"})) << "two windows are closed as quickly as the player likes";
}

TEST_F(Clicks, TheSecondHalfOfADoubleClickIsNotForWhatAClosedDialogHasUncovered) {
    Run(60);  // after the last test's click
    Button("duel", 0)->Add<Cell>();
    const Ref<Node> ok = Button("ok", 1);
    ok->Add<UIButtonMessage>()->message = ClickBinding(*ok->Add<Cell>(), &Cell::Close);
    Tap(middle);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "close"}));
    Run(30);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "close", "cell"})) << "later it is a tap of its own";
}

TEST_F(Clicks, TheSecondHalfOfADoubleClickIsNotForTheNextScene) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "next-scene";
    std::filesystem::create_directories(folder / "Scenes");
    std::ofstream(folder / "Scenes/Next.xml") << "<scene/>";
    engine::SetContentFolder(folder);
    engine::KeepAcrossLoads(Ref<Node>(camera->node));
    Button("enter", 0)->Add<Cell>();
    Tap(middle);
    world.LoadScene("Next");
    Run();
    std::filesystem::remove_all(folder);
    Button("bag", 0)->Add<Cell>();
    Tap(middle);
    EXPECT_EQ(story, Story{"cell"});
    Run(20);
    Tap(middle);
    EXPECT_EQ(story, (Story{"cell", "cell"}));
}

TEST_F(Clicks, AMouseIsOverWhatComesUnderItAlsoWhileItStandsStill) {
    const Ref<Node> below = Button("below", 1);
    below->Add<Hovered>();
    input.Point(middle);
    Run(10);
    EXPECT_EQ(story, (Story{"below in"}));
    const Ref<Node> above = Button("above", 2);
    above->Add<Hovered>();
    Run(10);
    EXPECT_EQ(story, (Story{"below in", "below out", "above in"}));
    input.Point(outside);
    Run();
    EXPECT_EQ(story.back(), "above out");
}

TEST_F(Clicks, APanelThatIsSwitchedOffRaisesNothing) {
    const Ref<Node> panel = Panel("panel", 1), above = Widget("above", panel, 100, 40), below = Button("below", 5);
    EXPECT_EQ(camera->Hit(middle), above);
    panel->Get<UIPanel>()->SetEnabled(false);
    EXPECT_EQ(camera->Hit(middle), below);
}

TEST_F(Clicks, AFigureBetweenWidgetsTurnsUnderAFingerAndLeavesTheButtonsAboveIt) {
    const Ref<Node> figure = engine::CreateNode("figure");
    figure->localScale = {200, 200, 200};
    figure->Add<engine::CapsuleCollider>();
    figure->Add<UISpinWithMouse>();
    engine::CreateNode("body", figure)->Add<engine::Renderer>()->depth = 1;
    Button("below", 0);
    const Ref<Node> above = Button("above", 2);
    above->localPosition.y = 300;
    EXPECT_EQ(camera->Hit(At(0, 300)), above);
    EXPECT_EQ(camera->Hit(At(0, 250)), figure);
    EXPECT_FALSE(camera->Hit(At(150, 250)));
    Drag(At(0, 100), At(50, 100));
    EXPECT_NE(figure->localRotation, engine::Quaternion());
}

TEST_F(Clicks, TheSceneIsCoveredByWhatCatchesEveryTouch) {
    const Ref<Node> screen = Panel("screen", 1);
    const Ref<Node> shade = Widget("shade", screen, 4000, 2000);
    EXPECT_TRUE(UICamera::IsSceneCovered());
    shade->Get<UISprite>()->width = 1000;
    EXPECT_FALSE(UICamera::IsSceneCovered());
    shade->Get<UISprite>()->width = 4000;
    shade->Get<engine::BoxCollider>()->SetEnabled(false);
    EXPECT_FALSE(UICamera::IsSceneCovered());
}

}  // namespace
