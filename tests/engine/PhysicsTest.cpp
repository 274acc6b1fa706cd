// Rays, spheres, triggers and walking bodies.
#include "engine/Physics.h"

#include <gtest/gtest.h>

#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/World.h"

using namespace engine;

namespace {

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
    Ref<CharacterController> Walker(Vector3 position) {
        const Ref<Node> node = CreateNode("walker");
        node->localPosition = position;
        node->layer = Layer("Player");
        return node->Add<CharacterController>();
    }
    void Step() { world.Frame(0.02001); }

    World world;
};
using Names = std::vector<std::string>;

TEST_F(Space, ARayFindsTheNearestSolidOnItsLayers) {
    Box("floor", {0, -0.5f, 0}, {100, 1, 100}, "Floor");
    const Ref<BoxCollider> table = Box("table", {3, 1, 0}, {2, 0.2f, 2});
    table->node.SetEulerAngles({0, 45, 0});
    const Ref<CharacterController> walker = Walker({0, 0, 5});

    const Ray down{{3, 10, 0}, {0, -2, 0}};
    EXPECT_EQ(RayCast(down)->collider, table);
    EXPECT_NEAR(RayCast(down)->point.y, 1.1f, 1e-3f);
    EXPECT_NEAR(RayCast(down, 100, LayerMask("Floor"))->point.y, 0, 1e-3f);
    EXPECT_FALSE(RayCast(down, 5));
    EXPECT_EQ(RayCast({{0, 1, 0}, {0, 0, 1}})->collider, walker);
    EXPECT_NEAR(RayCast({{0, 1, 0}, {0, 0, 1}})->distance, 4.5f, 1e-3f);
    EXPECT_FALSE(RayCast({{0, 1, 0}, {0, 0, -1}}));
    table->SetEnabled(false);
    EXPECT_NEAR(RayCast(down)->point.y, 0, 1e-3f);
}

TEST_F(Space, ASphereFindsAllThatReachIntoItInAStableOrder) {
    const Ref<Collider> a = Walker({0, 0, 0}), b = Box("b", {3, 1, 0}, {2, 2, 2}), c = Walker({0, 0, 4});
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
    EXPECT_EQ(gate->stays, 2);
    zone->node.SetActive(false);
    Step();
    zone->node.SetActive(true);  // around a body that is inside already
    Step();
    EXPECT_EQ(gate->entered, (Names{"walker", "walker"}));

    gate->closes = true;
    zone->SetEnabled(false);
    zone->SetEnabled(true);
    Walker({0, 0, 0.5f});
    Step();
    EXPECT_EQ(gate->entered.size(), 3u);  // closed by the first of two
}

TEST_F(Space, BodiesOfIgnoredLayersPassThroughEachOther) {
    const Ref<BoxCollider> zone = Box("zone", {}, {2, 2, 2}, "OtherPlayer");
    zone->isTrigger = true;
    const Ref<Gate> gate = zone->node.Add<Gate>();
    IgnoreLayers(Layer("Player"), Layer("OtherPlayer"), true);
    Walker({});
    Step();
    EXPECT_EQ(gate->entered, Names{});
    IgnoreLayers(Layer("Player"), Layer("OtherPlayer"), false);
    Step();
    EXPECT_EQ(gate->entered, Names{"walker"});
}

TEST_F(Space, AWalkerSlidesAlongWallsAndStaysOnTheFloor) {
    Box("floor", {0, -0.5f, 0}, {100, 1, 100}, "Floor");
    Box("wall", {5, 2, 0}, {1, 4, 100});
    const Ref<CharacterController> walker = Walker({0, 0, 0});
    for (int i = 0; i < 100; ++i) {
        walker->Move({0.1f, 0, 0.1f});
        walker->Move({0, -0.04f, 0});
    }
    EXPECT_NEAR(walker->node.localPosition.x, 4, 0.01f);
    EXPECT_NEAR(walker->node.localPosition.y, 0, 0.01f);
    EXPECT_NEAR(walker->node.localPosition.z, 10, 0.1f);
    walker->Move({50, 0, 0});  // one long leap
    EXPECT_NEAR(walker->node.localPosition.x, 4, 0.01f);
}

TEST_F(Space, AWayLeadsAroundWallsOrAsNearAsItGets) {
    Box("floor", {0, -0.5f, 0}, {40, 1, 40}, "Floor");
    Box("wall", {0, 2, 5}, {1, 4, 30}, "Wall");  // open at its near end
    const std::vector<Vector3> around = FindPath({-5, 0, 0}, {5, 0, 0});
    ASSERT_GE(around.size(), 3u);
    EXPECT_EQ(around.front(), (Vector3{-5, 0, 0}));
    EXPECT_LT(Distance(around.back(), {5, 0, 0}), 0.3f);
    EXPECT_LT(around[1].z, -10);

    const std::vector<Vector3> outside = FindPath({-5, 0, 0}, {-30, 0, 0});
    ASSERT_EQ(outside.size(), 2u);
    EXPECT_NEAR(outside.back().x, -19.4f, 0.5f);
    EXPECT_TRUE(FindPath({500, 0, 0}, {}).empty());
}

TEST_F(Space, AnAgentWalksToItsDestinationUnlessItIsStopped) {
    Box("floor", {0, -0.5f, 0}, {40, 1, 40}, "Floor");
    const Ref<NavigationAgent> agent = CreateNode("agent")->Add<NavigationAgent>();
    world.Frame(0.1);
    agent->SetDestination({8, 0, 0});
    EXPECT_NEAR(agent->RemainingDistance(), 8, 0.2f);
    agent->Stop();
    world.Frame(0.1);
    EXPECT_EQ(agent->node.localPosition, Vector3{});
    agent->Resume();
    for (int i = 0; i < 30; ++i) world.Frame(0.1);
    EXPECT_EQ(agent->RemainingDistance(), 0);
    EXPECT_NEAR(agent->node.localPosition.x, 8, 0.2f);
    EXPECT_NEAR(agent->node.EulerAngles().y, 90, 1);
}

}  // namespace
