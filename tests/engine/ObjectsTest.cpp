// What scenes, screens and fights rely on when objects come, change and go.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "engine/Content.h"
#include "engine/World.h"

using namespace engine;

namespace {

// Shared by all behaviours below, since hooks have no other way to reach the test. SetUp empties
// it, or a test would see the lines of the one before.
std::vector<std::string> story;  // what happened, in order

// Writes a line into the story for each hook and each answered message, so that a test can compare
// whole sequences. The declared fields are what a copy takes over and the declared answers are
// what Send finds by name.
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

    // The word is read when the hook runs, which makes the story show whether a field was set
    // before or after that hook.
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
    // Hands the story out and leaves it empty, so each check sees just what came since the last
    // call. Called without using the result, it drops the lines of the setup.
    std::vector<std::string> Told() { return std::exchange(story, {}); }
    // The word is set after Add, so on an active node the lines for created and enabled still
    // begin with "?".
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
    // Destroy leaves the closing hooks to the end of the frame. The story therefore has no frame
    // line from either of the last two frames, and enabling again brings no second first frame.
    Destroy(a->node);
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"a disabled", "a enabled", "a disabled", "a removed"}));
}

TEST_F(Objects, NothingIsCreatedOnAnInactiveNodeBeforeItsFirstActivation) {
    const Ref<Node> node = CreateNode("hidden");
    node->SetActive(false);
    const Ref<Teller> teller = node->Add<Teller>();
    // Created has not run yet, so the word is in place before it and the story says "a created"
    // instead of "? created".
    teller->word = "a";
    world.Frame(0.1);
    EXPECT_EQ(Told(), Story{});
    node->SetActive(true);
    EXPECT_EQ(Told(), (Story{"a created", "a enabled"}));
}

TEST_F(Objects, ADestroyedObjectIsGoneForEveryLookupAtOnceAndForCallsAfterTheFrame) {
    const Ref<Teller> parent = Make("parent"), child = Make("child", parent->node);
    const Ref<Node> node = child->node;
    // From here on the references test as empty and lookups skip the node and what is below it,
    // while calls through them still work until the frame has ended. Code in the middle of a
    // callback can thus finish with an object it has just destroyed.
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
    // Both components are on the node until the frame ends, but lookups see the fresh one alone.
    // The old one closes after the new one's first frame.
    EXPECT_EQ(old->node.Get<Teller>(), fresh);
    Told();
    world.Frame(0.1);
    EXPECT_EQ(Told(), (Story{"new first", "new frame", "old disabled", "old removed"}));
}

TEST_F(Objects, DelayedDestructionRunsOnGameTimeAndTheEarliestCounts) {
    const Ref<Teller> a = Make("a");
    Destroy(a->node, 5);
    Destroy(a->node, 0.25f);
    // At half speed a frame of 0.1 counts 0.05: four frames make 0.2, short of 0.25, and six make
    // 0.3. The delay of 5 set first does not hold the shorter one up.
    Time().timeScale = 0.5f;
    for (int i = 0; i < 4; ++i) world.Frame(0.1);
    EXPECT_TRUE(a);
    for (int i = 0; i < 2; ++i) world.Frame(0.1);
    EXPECT_FALSE(a);
}

// Adds a component from within its own first frame, which makes the list of waiting first frames
// grow while it is being run.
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
    // The added component has its first frame before anybody's per-frame call, so no PerFrame runs
    // on something that has not started.
    EXPECT_EQ(Told(), (Story{"? created", "? enabled", "adder first", "added first", "adder frame", "added frame"}));
}

// Throws a standard exception in one hook and a plain int in the other; the log can give a reason
// just for the first.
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
    // The component behind the failing one gets both its calls, and the failing one is still
    // called in the later phase after its first frame threw.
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
    // A name nobody declared is no error and leaves no line in the log.
    a->node.Send("Dance");
    a->node.Send("Hurt", 3);
    EXPECT_EQ(Told(), (Story{"a revived", "a hurt 3"}));
    EXPECT_TRUE(log.Lines().empty());
    // The name fits but the kind of value does not: Hurt takes an int. The call is left out and
    // logged, instead of converting the text.
    a->node.Send("Hurt", std::string("much"));
    EXPECT_EQ(Told(), Story{});
    EXPECT_TRUE(log.Has("Teller.Hurt takes another kind of value"));
}

TEST_F(Objects, ACopyPointsIntoItselfAndHasItsDeclaredFieldsOnly) {
    const Ref<Teller> outside = Make("outside");
    const Ref<Teller> cell = Make("cell"), button = Make("button", cell->node);
    // Three kinds of links to tell apart: a field and a binding that point inside the copied tree,
    // which must move to the copies, and a field that points outside, which must stay.
    button->other = cell;
    button->click = Binding<>(*cell, &Teller::Revive);
    cell->other = outside;
    // The original is switched off to show that the copy becomes active all the same, as
    // Instantiate activates the top node of what it makes.
    cell->node.SetActive(false);
    Told();

    const Ref<Node> copy = Instantiate(cell->node);
    // The words are already the copied ones, so fields are filled in before Created runs. The
    // parent has both its hooks before the child has its first.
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
    // The label under the hidden tab comes first among the children, but a plain lookup passes
    // over it; with true as second argument it is the one found.
    EXPECT_EQ(root->Find("label"), label);
    EXPECT_EQ(root->Find("root"), root);
    EXPECT_EQ(root->At("tab/label"), hidden->Child(0));
    EXPECT_EQ(root->Find("label", true), hidden->Child(0));
    EXPECT_EQ(FindNode("root/label"), label);
    // A path from the top of the scene is stricter than At: its target has to be active.
    EXPECT_FALSE(FindNode("root/tab"));
}

TEST_F(Objects, ANewParentKeepsThePlaceInTheWorld) {
    const Ref<Node> cart = CreateNode("cart"), box = CreateNode("box");
    cart->localPosition = {1, 2, 3};
    cart->SetEulerAngles({0, 90, 0});
    cart->localScale = {2, 2, 2};
    box->localPosition = {5, 0, 0};
    box->SetParent(cart);
    // The place and size in the world survive the change, so the local values are recomputed:
    // under a cart of scale 2 the box gets a local scale of 0.5.
    EXPECT_LT(Distance(box->Position(), {5, 0, 0}), 1e-4f);
    EXPECT_NEAR(box->WorldScale().x, 1, 1e-5f);
    // A node cannot go below its own descendant, since the tree would become a ring.
    EXPECT_THROW(cart->SetParent(box), std::logic_error);
}

TEST_F(Objects, WhatIsMadeBelowSomethingDestroyedGoesWithItInTheSameFrame) {
    const Ref<Teller> parent = Make("parent"), original = Make("original"), moved = Make("moved");
    const Ref<Node> grave = parent->node;
    Destroy(grave);
    Told();
    // The grave still takes children until the frame ends, but they count as destroyed from the
    // start. Their components get no hooks at all, which is why neither "made" nor the copy
    // appears in the story.
    const Ref<Node> made = CreateNode("made", grave), copy = Instantiate(original->node, made);
    made->Add<Teller>();
    moved->node.SetParent(grave);
    EXPECT_FALSE(made || copy || moved);
    EXPECT_NO_THROW(copy->Get<Teller>()->word = "late");
    EXPECT_EQ(Told(), Story{});
    world.Frame(0.1);
    EXPECT_EQ(world.Roots().size(), 1u);
    // Moved was enabled before it went into the grave, so it gets its closing hooks, after those
    // of the parent.
    EXPECT_EQ(Told(), (Story{"original first", "original frame", "parent disabled", "parent removed", "moved disabled",
                             "moved removed"}));

    EXPECT_THROW(CreateNode("made", grave), MissingObject);
    EXPECT_THROW(Instantiate(original->node, grave), MissingObject);
    EXPECT_THROW(original->node.SetParent(grave), MissingObject);
    // A reference that never pointed to anything means the top of the scene, unlike one whose
    // object is gone, which throws above.
    const Ref<Node> nowhere;
    EXPECT_FALSE(CreateNode("root", nowhere)->Parent());
}

TEST_F(Objects, ChildrenKeepTheirOrderWhicheverOfThemGo) {
    const Ref<Node> parent = CreateNode("parent"), other = CreateNode("other");
    // The expected order, kept in step with the real children by the same additions and removals.
    std::vector<std::string> names;
    const auto expectNames = [&] {
        ASSERT_EQ(parent->ChildCount(), int(names.size()));
        for (int i = 0; i < parent->ChildCount(); ++i) EXPECT_EQ(parent->Child(i)->name, names[std::size_t(i)]);
        EXPECT_FALSE(parent->Child(parent->ChildCount()));
    };
    for (int i = 0; i < 60; ++i) {
        CreateNode(names.emplace_back(std::to_string(i)), parent);
        // With i = 5 the first goes, with i = 1 the last and with i = 2 the middle one. Odd rounds
        // destroy and even ones move the child away, as both must close the gap alike. Of 60
        // children 40 leave, so 20 remain for the loop below.
        if (i % 3 == 0) continue;
        // From the front, the middle and the end, some without a look at the others in between.
        const std::size_t at = i % 5 == 0 ? 0 : i % 5 == 1 ? names.size() - 1 : names.size() / 2;
        const Ref<Node> child = parent->At(names[at]);
        i % 2 ? Destroy(child) : child->SetParent(other);
        names.erase(names.begin() + std::ptrdiff_t(at));
        if (i % 4 == 0) expectNames();
    }
    expectNames();
    while (!names.empty()) {
        Destroy(parent->Child(0));
        names.erase(names.begin());
        expectNames();
    }
}

TEST_F(Objects, SomethingMayBeCopiedBelowItself) {
    const Ref<Teller> a = Make("a"), b = Make("b", a->node);
    // The first copy holds b alone and not itself, or copying would never end. The second is taken
    // when a already has b and the first copy, so it has two children, and it hangs below b, which
    // leaves a with two.
    const Ref<Node> copy = Instantiate(a->node, a->node), deeper = Instantiate(a->node, b->node);
    EXPECT_EQ(a->node.ChildCount(), 2);
    EXPECT_EQ(copy->ChildCount(), 1);
    EXPECT_EQ(deeper->ChildCount(), 2);
}

TEST_F(Objects, TheTopOfTheSceneHasNoNameAndNothingThrownEndsAPhase) {
    EXPECT_FALSE(FindNode(""));
    EXPECT_FALSE(FindNode("/"));
    const LogCapture log;
    bool wasNextRun = false;
    // An int is thrown because it carries no message and is no std::exception; the next call of
    // the same phase has to run all the same.
    world.At(Phase::Events, [] { throw 7; });
    world.At(Phase::Events, [&] { wasNextRun = true; });
    world.Frame(0.1);
    EXPECT_TRUE(wasNextRun);
}

// Adds one answer of its own to the Teller; End destroys the node it sits on, along with other
// receivers there.
class Receiver : public Teller {
public:
    static void Declare(Declaration& declare) { declare.Answer("End", &Receiver::End); }
    void End() {
        Tell("ended");
        Destroy(node);
    }
    void Fail() { throw std::runtime_error("deaf"); }
    void Say(int number) { Tell(std::to_string(number)); }
};

TEST_F(Objects, OneReceiverThatFailsOrEndsOthersSilencesNobodyButTheDead) {
    const LogCapture log;
    const Ref<Node> node = CreateNode("node");
    const Ref<Receiver> gone = node->Add<Receiver>(), a = node->Add<Receiver>(), b = node->Add<Receiver>();
    a->word = "a", b->word = "b";
    // In order: one already destroyed, one that throws, one that destroys the node of the rest,
    // one on that node, and an empty binding.
    std::vector<Binding<int>> bindings{
        {*gone, &Receiver::Say}, {*a, &Receiver::Fail}, {*a, &Receiver::End}, {*b, &Receiver::Say}, {}};
    Destroy(gone);
    Told();
    CallAll(bindings, "tell", 5);
    // b dies with the node during the round but still hears 5, because it was alive when the round
    // began. Gone was dead before and is skipped; in the next round all are.
    EXPECT_EQ(Told(), (Story{"a ended", "b 5"}));
    CallAll(bindings, "tell", 6);
    node->Send("End");
    EXPECT_EQ(Told(), Story{});

    const Ref<Node> next = CreateNode("next");
    next->Add<Receiver>()->word = "c", next->Add<Receiver>()->word = "d";
    Told();
    next->Send("End");
    // Send keeps to the same rule: c destroys the node, and d on it still answers.
    EXPECT_EQ(Told(), (Story{"c ended", "d ended"}));
}

/// Leaves something behind wherever it closes.
class Leaver : public Behaviour {
public:
    void Removed() override {
        Make("loot");
        KeepAcrossLoads(Make("kept"));
        // Each heir makes another when it closes, so emptying the scene would not come to an end
        // by itself.
        if (isEndless) CreateNode("heir")->Add<Leaver>();
    }
    static Ref<Node> Make(const std::string& name) {
        const Ref<Node> node = CreateNode(name);
        node->Add<Teller>()->word = name;
        return node;
    }
    static inline bool isEndless = false;
};

TEST_F(Objects, WhatClosingHooksMakeGoesWithTheOldSceneUnlessItIsKept) {
    SetContentFolder(TEST_DATA "/content");
    CreateNode("leaver")->Add<Leaver>();
    // The load takes place during the next frame, so the leaver closes inside it. The loot goes
    // with the old scene, the kept node stays as the one root and hears of the load last.
    LoadScene("Empty");
    world.Frame(0.1);
    ASSERT_EQ(world.Roots().size(), 1u);
    EXPECT_EQ(world.Roots()[0]->name, "kept");
    EXPECT_EQ(Told().back(), "kept loaded");

    const LogCapture log;
    CreateNode("leaver")->Add<Leaver>();
    Leaver::isEndless = true;
    LoadScene("Empty");
    world.Frame(0.1);
    // The flag is static and outlives this test, so it is reset before any later Leaver closes.
    Leaver::isEndless = false;
    EXPECT_TRUE(log.Has("go on making objects"));
}

TEST_F(Objects, ALoadAndTheFirstPicturesAfterItTakeNoGameTime) {
    SetContentFolder(TEST_DATA "/content");
    LoadScene("Empty");
    world.Frame(0.1);
    const double before = Time().time;
    // Two frames of 0.3 would be 0.6 of game time, yet less than 0.05 may count. The eight after
    // them add up to 2.4, enough to pass 2 once time runs again.
    for (int i = 0; i < 2; ++i) world.Frame(0.3);
    EXPECT_LT(Time().time, before + 0.05);
    for (int i = 0; i < 8; ++i) world.Frame(0.3);
    EXPECT_GT(Time().time, before + 2);
}

}  // namespace
