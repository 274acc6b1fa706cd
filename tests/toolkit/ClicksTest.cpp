// How touches reach the widgets of a screen.
#include <gtest/gtest.h>

#include "engine/Collider.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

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

class Clicks : public testing::Test {
protected:
    void SetUp() override { story.clear(); }

    Ref<Node> Button(const std::string& name, int depth) {
        const Ref<Node> button = engine::CreateNode(name);
        button->Add<UISprite>()->depth = depth;
        button->Add<engine::BoxCollider>();
        return button;
    }
    void Tap(engine::Vector2 from, engine::Vector2 to) {
        input.Press(0, from);
        input.Move(0, to);
        input.Release(0);
        for (int frame = 0; frame < 3; ++frame) {
            input.BeginFrame();
            HandleTouches(input);
        }
    }

    engine::World world;
    engine::Input input;
    Ref<UICamera> camera = engine::CreateNode("camera")->Add<UICamera>();
    const engine::Vector2 middle{640, 360}, outside{10, 10};
};
using Story = std::vector<std::string>;

TEST_F(Clicks, AClickReachesAllThatWantItInOrderAlsoWhenTheFirstClosesTheScreen) {
    const Ref<Node> button = Button("a", 0);
    const Ref<Cell> cell = button->Add<Cell>();
    button->Add<UIButtonMessage>()->message = ClickBinding(*cell, &Cell::Close);
    button->Add<UIButtonMessage>()->message = ClickBinding(*cell, &Cell::Choose, 5);
    button->Add<UIEventListener>()->onClick = ClickBinding(*cell, &Cell::Last);
    Tap(middle, middle);
    EXPECT_EQ(story, (Story{"cell", "close", "a5", "last"}));
    Tap(middle, middle);
    EXPECT_EQ(story.size(), 4u);
}

TEST_F(Clicks, TheTopmostActiveColliderIsHitAndTheFingerMustStayOnIt) {
    const Ref<Node> below = Button("below", 1), above = Button("above", 2);
    EXPECT_EQ(camera->Hit(middle), above);
    EXPECT_FALSE(camera->Hit(outside));
    above->Get<engine::BoxCollider>()->SetEnabled(false);
    EXPECT_EQ(camera->Hit(middle), below);
    below->Add<Cell>();
    Tap(middle, outside);
    EXPECT_TRUE(story.empty());
    Tap(middle, middle);
    EXPECT_EQ(story, Story{"cell"});
}

}  // namespace
