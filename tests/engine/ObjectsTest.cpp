// What scenes, screens and fights rely on when objects come, change and go.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "engine/World.h"

using namespace engine;

namespace {

std::vector<std::string> story;  // what happened, in order

class Teller : public Behaviour {
public:
    static void Declare(Declaration& declare) {
        declare.Field("word", &Teller::word);
        declare.Field("friend", &Teller::other);
        declare.Field("click", &Teller::click);
        declare.Answer("Revive", &Teller::Revive);
        declare.Answer("Hurt", &Teller::Hurt);
    }

    void Created() override { Tell("created"); }
    void Enabled() override { Tell("enabled"); }
    void Disabled() override { Tell("disabled"); }
    void FirstFrame() override { Tell("first"); }
    void PerFrame() override { Tell("frame"); }
    void SceneLoaded() override { Tell("loaded"); }
    void Removed() override { Tell("removed"); }

    void Tell(const std::string& what) { story.push_back(word + " " + what); }
    void Revive() { Tell("revived"); }
    void Hurt(int points) { Tell("hurt " + std::to_string(points)); }

    std::string word = "?";
    Ref<Teller> other;
    Binding<> click;
};

class Objects : public testing::Test {
protected:
    void SetUp() override { story.clear(); }
    std::vector<std::string> Told() { return std::exchange(story, {}); }
    static Ref<Teller> Make(const std::string& word, Ref<Node> parent = {}) {
        const Ref<Node> node = CreateNode(word, parent);
        const Ref<Teller> teller = node->Add<Teller>();
        teller->word = word;
        return teller;
    }

    World world;
};
using Story = std::vector<std::string>;

TEST_F(Objects, HooksComeInOrderAndFieldsSetAfterAddingAreThereInFirstFrame) {
    const Ref<Teller> a = Make("a");
    EXPECT_EQ(Told(), (Story{"? created", "? enabled"}));
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"a first", "a frame"}));
    a->SetEnabled(false);
    world.Frame(0.1);
    a->SetEnabled(true);
    Destroy(a->node);
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"a disabled", "a enabled", "a disabled", "a removed"}));
}

TEST_F(Objects, NothingIsCreatedOnAnInactiveNodeBeforeItsFirstActivation) {
    const Ref<Node> node = CreateNode("hidden");
    node->SetActive(false);
    const Ref<Teller> teller = node->Add<Teller>();
    teller->word = "a";
    world.Frame(0.1);
    EXPECT_EQ(Told(), Story{});
    node->SetActive(true);
    EXPECT_EQ(Told(), (Story{"a created", "a enabled"}));
}

TEST_F(Objects, ADestroyedObjectIsGoneForEveryLookupAtOnceAndForCallsAfterTheFrame) {
    const Ref<Teller> parent = Make("parent"), child = Make("child", parent->node);
    const Ref<Node> node = child->node;
    Destroy(node);
    EXPECT_FALSE(node);
    EXPECT_FALSE(child);
    EXPECT_EQ(child, nullptr);
    EXPECT_EQ(parent->node.ChildCount(), 0);
    EXPECT_FALSE(parent->node.Find("child", true));
    EXPECT_EQ(parent->node.GetAllBelow<Teller>().size(), 1u);
    EXPECT_NO_THROW(child->Revive());
    EXPECT_EQ(node->Parent(), parent->node);
    Destroy(node);  // again: allowed
    world.Frame(0.1);
    EXPECT_THROW(child->Revive(), MissingObject);
    EXPECT_THROW(node->SetActive(true), MissingObject);
}

TEST_F(Objects, ARemovedComponentIsReplacedAtOnceAndClosesAtTheEndOfTheFrame) {
    const Ref<Teller> old = Make("old");
    Destroy(old);
    const Ref<Teller> fresh = old->node.Add<Teller>();
    fresh->word = "new";
    EXPECT_EQ(old->node.Get<Teller>(), fresh);
    Told();
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"new first", "new frame", "old disabled", "old removed"}));
}

TEST_F(Objects, DelayedDestructionRunsOnGameTimeAndTheEarliestCounts) {
    const Ref<Teller> a = Make("a");
    Destroy(a->node, 5);
    Destroy(a->node, 0.25f);
    Time().timeScale = 0.5f;
    for (int i = 0; i < 4; ++i) world.Frame(0.1);
    EXPECT_TRUE(a);
    for (int i = 0; i < 2; ++i) world.Frame(0.1);
    EXPECT_FALSE(a);
}

class Adder : public Behaviour {
public:
    void FirstFrame() override {
        node.Add<Teller>()->word = "added";
        story.push_back("adder first");
    }
    void PerFrame() override { story.push_back("adder frame"); }
};

TEST_F(Objects, WhatAFirstFrameAddsHasItsOwnInTheSamePhase) {
    CreateNode("adder")->Add<Adder>();
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"? created", "? enabled", "adder first", "added first", "adder frame", "added frame"}));
}

class Failing : public Behaviour {
public:
    void FirstFrame() override { throw std::runtime_error("no skin"); }
    void PerFrame() override { throw 7; }
};

TEST_F(Objects, AnExceptionEndsItsCallbackOnlyAndTheLogNamesIt) {
    const LogCapture log;
    CreateNode("hero")->Add<Failing>();
    const Ref<Teller> next = Make("a");
    Told();
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"a first", "a frame"}));
    EXPECT_TRUE(log.Has("Failing.FirstFrame on \"hero\" failed: no skin"));
    EXPECT_TRUE(log.Has("Failing.PerFrame on \"hero\" failed"));
}

TEST_F(Objects, MessagesByNameReachDisabledComponentsAndNobodyMindsWhenNoneAnswers) {
    const LogCapture log;
    const Ref<Teller> a = Make("a");
    a->SetEnabled(false);
    Told();
    a->node.Send("Revive");
    a->node.Send("Dance");
    a->node.Send("Hurt", 3);
    EXPECT_EQ(Told(), (Story{"a revived", "a hurt 3"}));
    EXPECT_TRUE(log.Lines().empty());
    a->node.Send("Hurt", std::string("much"));
    EXPECT_EQ(Told(), Story{});
    EXPECT_TRUE(log.Has("Teller.Hurt takes another kind of value"));
}

TEST_F(Objects, ACopyPointsIntoItselfAndHasItsDeclaredFieldsOnly) {
    const Ref<Teller> outside = Make("outside");
    const Ref<Teller> cell = Make("cell"), button = Make("button", cell->node);
    button->other = cell;
    button->click = Binding<>(*cell, &Teller::Revive);
    cell->other = outside;
    cell->node.SetActive(false);
    Told();

    const Ref<Node> copy = Instantiate(cell->node);
    EXPECT_EQ(Told(), (Story{"cell created", "cell enabled", "button created", "button enabled"}));
    EXPECT_EQ(copy->name, "cell(Clone)");
    EXPECT_TRUE(copy->IsActive());
    const Ref<Teller> copiedCell = copy->Get<Teller>(), copiedButton = copy->Child(0)->Get<Teller>();
    EXPECT_EQ(copiedButton->other, copiedCell);
    EXPECT_EQ(copiedButton->click.Target(), copiedCell);
    EXPECT_EQ(copiedCell->other, outside);
}

TEST_F(Objects, LookupsByNameSeeActiveDescendantsAndPathsSeeAll) {
    const Ref<Node> root = CreateNode("root");
    const Ref<Node> hidden = CreateNode("tab", root);
    CreateNode("label", hidden);
    const Ref<Node> label = CreateNode("label", root);
    hidden->SetActive(false);
    EXPECT_EQ(root->Find("label"), label);
    EXPECT_EQ(root->Find("root"), root);
    EXPECT_EQ(root->At("tab/label"), hidden->Child(0));
    EXPECT_EQ(root->Find("label", true), hidden->Child(0));
    EXPECT_EQ(FindNode("root/label"), label);
    EXPECT_FALSE(FindNode("root/tab"));
}

TEST_F(Objects, ANewParentKeepsThePlaceInTheWorld) {
    const Ref<Node> cart = CreateNode("cart"), box = CreateNode("box");
    cart->localPosition = {1, 2, 3};
    cart->SetEulerAngles({0, 90, 0});
    cart->localScale = {2, 2, 2};
    box->localPosition = {5, 0, 0};
    box->SetParent(cart);
    EXPECT_LT(Distance(box->Position(), {5, 0, 0}), 1e-4f);
    EXPECT_NEAR(box->WorldScale().x, 1, 1e-5f);
    EXPECT_THROW(cart->SetParent(box), std::logic_error);
}

}  // namespace
