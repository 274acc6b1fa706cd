// Rays, spheres, triggers and walking bodies.
#include "engine/Physics.h"

#include <gtest/gtest.h>

#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/World.h"

using namespace engine;

namespace {

// Notes who came in by name and counts the stays. With closes set it switches off its own node in
// the middle of the callback, while other contacts may still be waiting to be told.
class Gate : public Behaviour {
public:
    void TriggerEnter(Collider& other) override {
        entered.push_back(other.node.name);
        if (closes) node.SetActive(false);
    }
    void TriggerStay(Collider&) override { ++stays; }

    std::vector<std::string> entered;
    int stays = 0;
    bool closes = false;
};

class Space : public testing::Test {
protected:
    Ref<BoxCollider> Box(const std::string& name, Vector3 position, Vector3 size, const char* layer = "Default") {
        const Ref<Node> node = CreateNode(name);
        node->localPosition = position;
        node->layer = Layer(layer);
        const Ref<BoxCollider> box = node->Add<BoxCollider>();
        box->size = size;
        return box;
    }
    // The position is that of the feet: the capsule reaches 2 up from it and 0.5 to each side,
    // which the distances below are computed from.
    Ref<CharacterController> Walker(Vector3 position) {
        const Ref<Node> node = CreateNode("walker");
        node->localPosition = position;
        node->layer = Layer("Player");
        return node->Add<CharacterController>();
    }
    // A hair more than 0.02, so that rounding cannot leave a call short of its fixed step. A frame
    // of 0.05 makes two.
    void Step() { world.Frame(0.02001); }

    World world;
};
using Names = std::vector<std::string>;

TEST_F(Space, ARayFindsTheNearestSolidOnItsLayers) {
    Box("floor", {0, -0.5f, 0}, {100, 1, 100}, "Floor");
    const Ref<BoxCollider> table = Box("table", {3, 1, 0}, {2, 0.2f, 2});
    table->node.SetEulerAngles({0, 45, 0});
    const Ref<CharacterController> walker = Walker({0, 0, 5});

    // The direction is not of length 1 on purpose: distances must come out in units of the world
    // and not in multiples of it.
    const Ray down{{3, 10, 0}, {0, -2, 0}};
    EXPECT_EQ(RayCast(down)->collider, table);
    // The table's middle is at 1 and it is 0.2 thick, so its top is at 1.1. That is 8.9 below the
    // start, out of reach for the ray of length 5 further down.
    EXPECT_NEAR(RayCast(down)->point.y, 1.1f, 1e-3f);
    EXPECT_NEAR(RayCast(down, 100, LayerMask("Floor"))->point.y, 0, 1e-3f);
    EXPECT_FALSE(RayCast(down, 5));
    EXPECT_EQ(RayCast({{0, 1, 0}, {0, 0, 1}})->collider, walker);
    // The walker stands 5 away and is 0.5 thick to the front, which leaves 4.5.
    EXPECT_NEAR(RayCast({{0, 1, 0}, {0, 0, 1}})->distance, 4.5f, 1e-3f);
    EXPECT_FALSE(RayCast({{0, 1, 0}, {0, 0, -1}}));
    table->SetEnabled(false);
    EXPECT_NEAR(RayCast(down)->point.y, 0, 1e-3f);
}

TEST_F(Space, ARayMeetsEachShapeWhereItsSurfaceIs) {
    const Ref<BoxCollider> box = Box("box", {5000, 1, 0}, {2, 2, 2});
    // Far places test precision: a few thousand units away, a sloppy computation would miss the
    // tolerance of 0.002.
    const Ref<CharacterController> walker = Walker({0, 0, 5000});  // a capsule of 2 by 1
    Walker({0, 0, -10})->node.SetEulerAngles({90, 0, 0});          // lies with its head to the front
    struct Case {
        const char* what;
        Ray ray;
        std::optional<float> distance;
    };
    // An empty distance means no hit, while a start inside a shape is a hit at 0. Beside the head,
    // 0.4 to the side and 0.4 along make 0.57: outside the radius of 0.5, though inside a box
    // around the capsule. The lying one has its axis at height 0, so from 10 above it is 9.5 to
    // its side.
    for (const Case& c : {
             Case{"a box far away", {{0, 1, 0}, {1, 0, 0}}, 4999},
             {"past it", {{0, 2.01f, 0}, {1, 0, 0}}, {}},
             {"along its side, hardly beside it", {{0, 2.0002f, 0}, {1, 0, 0}}, {}},
             {"from inside", {{5000.5f, 1, 0}, {1, 0, 0}}, 0},
             {"away from it", {{4990, 1, 0}, {-1, 0, 0}}, {}},
             {"the side of a capsule far away", {{0, 1, 0}, {0, 0, 1}}, 4999.5f},
             {"its head from above", {{0, 10, 5000}, {0, -3, 0}}, 8},
             {"beside its head", {{0.4f, 10, 5000.4f}, {0, -1, 0}}, {}},
             {"a lying one from above", {{0, 10, -9}, {0, -1, 0}}, 9.5f},
             {"no direction", {{5000, 1, 0}, {}}, {}},
         }) {
        const std::optional<RayHit> hit = RayCast(c.ray);
        ASSERT_EQ(bool(hit), bool(c.distance)) << c.what;
        // Without a hit both sides become 0, so the line holds for misses too.
        EXPECT_NEAR(hit ? hit->distance : 0, c.distance.value_or(0), 2e-3f) << c.what;
    }
}

TEST_F(Space, ASphereFindsAllThatReachIntoItInAStableOrder) {
    const Ref<Collider> a = Walker({0, 0, 0}), b = Box("b", {3, 1, 0}, {2, 2, 2}), c = Walker({0, 0, 4});
    // The sphere reaches 2.1: the near side of b is at 2 and counts though its middle is at 3,
    // while c begins at 3.5. The wider sphere reaches all three, but the mask drops b.
    EXPECT_EQ(OverlapSphere({0, 1, 0}, 2.1f), (std::vector<Ref<Collider>>{a, b}));
    EXPECT_EQ(OverlapSphere({0, 1, 0}, 5, LayerMask("Player")), (std::vector<Ref<Collider>>{a, c}));
}

TEST_F(Space, ATriggerTellsOnceWhoCameInAndThenThatTheyStay) {
    const Ref<BoxCollider> zone = Box("zone", {}, {2, 2, 2});
    zone->isTrigger = true;
    const Ref<Gate> gate = zone->node.Add<Gate>();
    const Ref<CharacterController> walker = Walker({5, 0, 0});
    Step();
    EXPECT_EQ(gate->entered, Names{});
    walker->node.localPosition = {0, 0, 0};  // moved by writing the place
    for (int i = 0; i < 3; ++i) Step();
    EXPECT_EQ(gate->entered, Names{"walker"});
    // Three steps, of which the first tells of the entry and the other two of staying.
    EXPECT_EQ(gate->stays, 2);
    zone->node.SetActive(false);
    Step();
    zone->node.SetActive(true);  // around a body that is inside already
    Step();
    EXPECT_EQ(gate->entered, (Names{"walker", "walker"}));

    gate->closes = true;
    // Switching the collider off and on forgets its contacts, so the walker already inside comes
    // in anew, together with the second one. The first entry closes the gate, hence one more name
    // and not two.
    zone->SetEnabled(false);
    zone->SetEnabled(true);
    Walker({0, 0, 0.5f});
    Step();
    EXPECT_EQ(gate->entered.size(), 3u);  // closed by the first of two
}

TEST_F(Space, WhoeverIsNewHearsOfAContactAfterHisFirstFrame) {
    /// Shoots from within a fixed step, right before somebody.
    class Shooter : public Behaviour {
    public:
        void FixedStep() override {
            if (shot) return;
            // Made once, in the middle of a fixed step, so that the shot touches somebody before
            // it has had its first frame.
            shot = CreateNode("shot");
            shot->Add<BoxCollider>()->isTrigger = true;
            shot->Add<Gate>();
        }
        Ref<Node> shot;
    };
    class Diary : public Gate {
    public:
        // Goes into the same list as the contacts, which makes their order visible.
        void FirstFrame() override { entered.push_back("first frame"); }
    };
    const Ref<Diary> victim = Walker({0, -1, 0.8f})->node.Add<Diary>();
    const Ref<Shooter> shooter = CreateNode("shooter")->Add<Shooter>();
    world.Frame(0.05);  // two fixed steps
    const Ref<Gate> shot = shooter->shot->Get<Gate>();
    // The shot already touches the victim, but no contact is told before both have had their first
    // frame.
    EXPECT_EQ(shot->entered, Names{});
    shot->node.localPosition = {50, 0, 0};  // it is fast
    for (int i = 0; i < 3; ++i) Step();
    // The contact is kept for the shot although it has moved 50 away by now, or something fast
    // would hit without anybody hearing of it. It is told once and with no stay after it.
    EXPECT_EQ(shot->entered, Names{"walker"});
    EXPECT_EQ(victim->entered, (Names{"first frame", "shot"}));
    EXPECT_EQ(shot->stays + victim->stays, 0);

    shot->node.localPosition = {};
    for (int i = 0; i < 2; ++i) Step();
    EXPECT_EQ(shot->entered.size(), 2u);  // a new contact
    // Of the two steps back at the victim, the first is a new entry and the second a stay.
    EXPECT_EQ(shot->stays, 1);
}

TEST_F(Space, CollidersOfWidgetsAreForTouchesOnly) {
    // Being OnScreen is what takes the colliders of the same node out of the world of bodies: no
    // trigger, no overlap, no obstacle.
    class Picture : public Component, public OnScreen {};
    const Ref<BoxCollider> button = Box("button", {}, {2, 2, 2}, "Wall");
    button->isTrigger = true;
    const Ref<Gate> gate = button->node.Add<Gate>();
    button->node.Add<Picture>();
    const Ref<CharacterController> walker = Walker({});
    Step();
    EXPECT_EQ(gate->entered, Names{});
    EXPECT_EQ(OverlapSphere({}, 5), std::vector<Ref<Collider>>{walker});
    // Now solid and around the walker, it still does not shorten or bend the step, so the place is
    // compared exactly.
    button->isTrigger = false;
    walker->Move({0.1f, 0, 0});
    EXPECT_EQ(walker->node.localPosition, (Vector3{0.1f, 0, 0}));
    EXPECT_TRUE(button->IsActive());
}

TEST_F(Space, BodiesOfIgnoredLayersPassThroughEachOther) {
    const Ref<BoxCollider> zone = Box("zone", {}, {2, 2, 2}, "OtherPlayer");
    zone->isTrigger = true;
    const Ref<Gate> gate = zone->node.Add<Gate>();
    IgnoreLayers(Layer("Player"), Layer("OtherPlayer"), true);
    Walker({});
    Step();
    EXPECT_EQ(gate->entered, Names{});
    // Nobody moves between the two steps: the contact appears because the pair of layers counts
    // again. It also leaves the shared setting as the other tests expect it.
    IgnoreLayers(Layer("Player"), Layer("OtherPlayer"), false);
    Step();
    EXPECT_EQ(gate->entered, Names{"walker"});
}

TEST_F(Space, AWalkerSlidesAlongWallsAndStaysOnTheFloor) {
    Box("floor", {0, -0.5f, 0}, {100, 1, 100}, "Floor");
    Box("wall", {5, 2, 0}, {1, 4, 100});
    const Ref<CharacterController> walker = Walker({0, 0, 0});
    for (int i = 0; i < 100; ++i) {
        // Each round walks diagonally into the wall and then sinks a little, as if falling. The
        // wall begins at 4.5 and the walker is 0.5 thick, so x ends at 4, while z goes the full
        // 100 times 0.1.
        walker->Move({0.1f, 0, 0.1f});
        walker->Move({0, -0.04f, 0});
    }
    EXPECT_NEAR(walker->node.localPosition.x, 4, 0.01f);
    EXPECT_NEAR(walker->node.localPosition.y, 0, 0.01f);
    EXPECT_NEAR(walker->node.localPosition.z, 10, 0.1f);
    // The target lies far behind the wall, so checking the end of the move alone would let him
    // through.
    walker->Move({50, 0, 0});  // one long leap
    EXPECT_NEAR(walker->node.localPosition.x, 4, 0.01f);
}

TEST_F(Space, NobodyStandsOnTheHeadOfSomebodyElse) {
    const Ref<BoxCollider> monster = Box("monster", {0, 1, 0}, {2, 2, 2});
    // The agent makes the box a body instead of a wall; from a body one slides down to the side.
    monster->node.Add<NavigationAgent>();
    const Ref<CharacterController> walker = Walker({0.1f, 1.9f, 0});
    // 60 times 0.04 is 2.4 down from 1.9, so he ends below 0 unless the head carries him. He must
    // have left the box sideways too, past its edge at 1.
    for (int i = 0; i < 60; ++i) walker->Move({0, -0.04f, 0});
    EXPECT_LT(walker->node.localPosition.y, 0);
    EXPECT_GT(walker->node.localPosition.x, 1);
}

TEST_F(Space, WalkersStopAtEachOtherWhereverTheyHaveGoneInTheSameFrame) {
    std::vector<Ref<CharacterController>> row;
    for (int i = 0; i < 20; ++i) row.push_back(Walker({float(i) * 5, 0, 0}));
    row[19]->Move({0, 0, 40});
    row[0]->Move({0, 0, 40});
    row[0]->Move({200, 0, 0});
    // The last one has moved to z = 40 in this very frame and stands at 95. Two radii of 0.5 leave
    // 94, so moves made by Move are known to others at once.
    EXPECT_NEAR(row[0]->node.localPosition.x, 94, 0.01f);
    row[1]->node.SetActive(false);
    row[2]->Move({-10, 0, 0});
    // The way from 10 to 0 leads through the place of the inactive one at 5 and ends where the
    // first one stood before he left.
    EXPECT_NEAR(row[2]->node.localPosition.x, 0, 0.01f);
    row[3]->node.localPosition.x = 200;  // by hand: known from the next frame on
    Step();
    row[4]->node.localPosition = {197, 0, 0};
    row[4]->Move({2.5f, 0, 0});
    // He wants to get to 199.5 but stops at 199, one unit before the other at 200. His own place,
    // written by hand just before, counts without waiting for a frame.
    EXPECT_NEAR(row[4]->node.localPosition.x, 199, 0.01f);
}

TEST_F(Space, WhoHasComeIntoAWalkerNeitherPushesNorHoldsHim) {
    const Ref<BoxCollider> monster = Box("monster", {0.1f, 1, 0.1f}, {2, 2, 2});
    monster->node.Add<NavigationAgent>();
    // The walker begins inside the monster, so each way leads through it. Every step must cover
    // its full 0.1: none is stopped, and none gets an extra push outward.
    for (const Vector3 way : {Vector3{0.1f, 0, 0}, Vector3{-0.1f, 0, 0}, Vector3{0, 0, 0.1f}, Vector3{0, 0, -0.1f}}) {
        const Ref<CharacterController> walker = Walker({});
        for (int step = 1; step <= 30; ++step) {
            const Vector3 before = walker->node.localPosition;
            walker->Move(way);
            EXPECT_NEAR(Distance(walker->node.localPosition, before), 0.1f, 1e-3f);
        }
        // Gone at once, so that the next walker meets the monster and nobody else.
        engine::Destroy(Ref<Node>(walker->node));
    }
}

TEST_F(Space, OthersStopStepsAndLungesButNoJumpAndWallsStopAll) {
    Box("wall", {0, 2, 8}, {20, 4, 1});
    Box("monster", {0, 1, 0}, {2, 2, 2})->node.Add<NavigationAgent>();
    const struct {
        const char* name;
        void (CharacterController::*move)(Vector3);
        // The monster reaches 1 to each side, so walkers stop before it at z = -1.5, and those who
        // get past stop before the wall, which begins at 7.5, at 7. Starting 1.4 beside the middle
        // overlaps by 0.1: steps are eased out to 1.5, a lunge grazes by and keeps 1.4.
        float from, z, x;  // how far beside the monster's middle, and where it ends
    } cases[] = {
        {"steps", &CharacterController::Move, 0.5f, -1.5f, 0.5f},
        {"steps past him", &CharacterController::Move, 1.4f, 7, 1.5f},
        {"a lunge", &CharacterController::Dash, 0.5f, -1.5f, 0.5f},
        {"a lunge past him", &CharacterController::Dash, 1.4f, 7, 1.4f},
        {"a jump", &CharacterController::Jump, 0.5f, 7, 0.5f},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const Ref<CharacterController> walker = Walker({each.from, 0, -2.4f});
        for (int step = 0; step < 60; ++step) ((*walker).*each.move)({0, 0, 0.2f});
        // Steps are 0.2 long, so the last full one may end up to 0.1 before the obstacle.
        EXPECT_NEAR(walker->node.localPosition.z, each.z, 0.11f);
        EXPECT_NEAR(walker->node.localPosition.x, each.x, 0.02f);
        engine::Destroy(Ref<Node>(walker->node));
    }
}

TEST_F(Space, AWayLeadsAroundWallsOrAsNearAsItGets) {
    Box("floor", {0, -0.5f, 0}, {40, 1, 40}, "Floor");
    // It covers z from -10 to 20, where the floor ends, so the one way around is below -10.
    Box("wall", {0, 2, 5}, {1, 4, 30}, "Wall");  // open at its near end
    const std::vector<Vector3> around = FindPath({-5, 0, 0}, {5, 0, 0});
    ASSERT_GE(around.size(), 3u);
    EXPECT_EQ(around.front(), (Vector3{-5, 0, 0}));
    EXPECT_LT(Distance(around.back(), {5, 0, 0}), 0.3f);
    EXPECT_LT(around[1].z, -10);

    const std::vector<Vector3> outside = FindPath({-5, 0, 0}, {-30, 0, 0});
    // Nothing is in between, so the way is a straight line of two points that ends near the edge
    // of the floor at -20.
    ASSERT_EQ(outside.size(), 2u);
    EXPECT_NEAR(outside.back().x, -19.4f, 0.5f);
    // Without ground near the start there is no way at all, not even a short one.
    EXPECT_TRUE(FindPath({500, 0, 0}, {}).empty());
}

TEST_F(Space, AWayLeadsAcrossWideGroundAndOverWhatCameWithTheFirstFrames) {
    Box("floor", {0, -0.5f, 0}, {300, 1, 200}, "Floor");
    Box("wall", {0, 2, 10}, {1, 4, 180}, "Wall");  // open at its near end
    // The ways are built before the island and the bridge exist, so the search below has to take
    // in ground that was added later.
    BuildWays();
    Box("island", {200, -0.5f, 0}, {90, 1, 20}, "Floor");
    // It reaches from 147 to 157 and overlaps both the floor, which ends at 150, and the island,
    // which begins at 155.
    Box("bridge", {152, -0.5f, 0}, {10, 1, 4}, "Floor");
    const std::vector<Vector3> way = FindPath({-140, 0, 90}, {240, 0, 0});
    ASSERT_GE(way.size(), 3u);
    EXPECT_LT(Distance(way.back(), {240, 0, 0}), 0.3f);
    EXPECT_LT(way[1].z, -79);
    float length = 0;
    for (std::size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
    EXPECT_LT(length, 490);  // straight from corner to corner: 228 and 256
}

TEST_F(Space, AWayEndsAtWhatClosesItForAWhile) {
    Box("floor", {0, -0.5f, 0}, {40, 1, 40}, "Floor");
    const Ref<Node> barrier = Box("barrier", {5, 1, 0}, {1, 2, 40}, "Barrier")->node;
    // The barrier begins at 4.5, and the way keeps 0.5 away from it, which makes 4. The next line
    // starts at that very place, pressed against it, and must still lead away.
    EXPECT_NEAR(FindPath({}, {8, 0, 0}).back().x, 4, 0.1f);
    EXPECT_NEAR(FindPath({4, 0, 0}, {-3, 0, 0}).back().x, -3, 0.1f) << "away from it";
    // Switching the barrier off opens the way without building anything anew.
    barrier->SetActive(false);
    EXPECT_NEAR(FindPath({}, {8, 0, 0}).back().x, 8, 0.1f);
}

TEST_F(Space, AnAgentWalksToItsDestinationUnlessItIsStopped) {
    Box("floor", {0, -0.5f, 0}, {40, 1, 40}, "Floor");
    const Ref<NavigationAgent> agent = CreateNode("agent")->Add<NavigationAgent>();
    world.Frame(0.1);
    agent->SetDestination({8, 0, 0});
    // The way is known right after the call, before any frame has moved the agent.
    EXPECT_NEAR(agent->RemainingDistance(), 8, 0.2f);
    // Stopping keeps the destination: Resume goes on to it without setting it again.
    agent->Stop();
    world.Frame(0.1);
    EXPECT_EQ(agent->node.localPosition, Vector3{});
    agent->Resume();
    for (int i = 0; i < 30; ++i) world.Frame(0.1);
    // Exactly 0 means arrived, although the place itself may be off by up to 0.2. He faces along x
    // by then, a turn of 90 about y.
    EXPECT_EQ(agent->RemainingDistance(), 0);
    EXPECT_NEAR(agent->node.localPosition.x, 8, 0.2f);
    EXPECT_NEAR(agent->node.EulerAngles().y, 90, 1);
}

}  // namespace
