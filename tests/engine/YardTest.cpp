// Space, ways, triggers and clips together, in one scene without a window.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/Audio.h"
#include "engine/Camera.h"
#include "engine/ClipPlayer.h"
#include "engine/Content.h"
#include "engine/Engine.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/Renderer.h"
#include "engine/World.h"

using namespace engine;

namespace {

std::string diary;

/// Walks to the well and waves there.
class Traveller : public Behaviour {
public:
    static void Declare(Declaration& declare) { declare.Answer("Greet", &Traveller::Greet); }

    void FirstFrame() override {
        node.Get<NavigationAgent>()->SetDestination({6, 0, 0});
        node.Get<ClipPlayer>()->Play("walk");
    }
    void TriggerEnter(Collider& other) override {
        Note("at the " + other.node.name);
        node.Get<ClipPlayer>()->CrossFade("wave");
        node.Get<ClipPlayer>()->CrossFadeQueued("walk");
    }
    void Greet() { Note("greets"); }

private:
    void Note(const std::string& what) {
        diary += fmt::format("{} {} {:.4f}\n", Time().frame, what, node.Position().x);
    }
};

std::string Travel() {
    diary.clear();
    World world;
    LoadScene("Yard");
    world.Frame(0);
    for (int i = 0; i < 600; ++i) world.Frame(1.0 / 60);
    const Ref<Node> hero = FindNode("hero");
    EXPECT_TRUE(hero->Get<ClipPlayer>()->IsPlaying("walk"));
    EXPECT_LT(Distance(hero->Position(), {6, 0, 0}), 0.3f);
    const Ray above = MainCamera()->ScreenToRay(Vector2{MainCamera()->WorldToScreen(hero->Position()).x, 360});
    EXPECT_EQ(&RayCast(above, 100, LayerMask("Player"))->collider->node, &*hero);
    EXPECT_EQ(OverlapSphere({6, 1, 0}, 1, LayerMask("Player")).size(), 1u);
    return diary;
}

TEST(Yard, ABodyFindsItsWayToTheWellAndGreetsTheSameEveryTime) {
    RegisterEngine();
    RegisterComponents({&TypeOf<Traveller>()});
    SetContentFolder(TEST_DATA "/content");
    const std::string first = Travel();
    EXPECT_NE(first.find("at the well"), first.npos);
    EXPECT_NE(first.find("greets"), first.npos);
    EXPECT_EQ(Travel(), first);
}

class Figures : public testing::Test {
protected:
    World world;
    Ref<Node> node = CreateNode("figure");
};

TEST_F(Figures, ClipsFadeQueueLoopAndTellTheirEvents) {
    class Counter : public Behaviour {
    public:
        static void Declare(Declaration& declare) { declare.Answer("Hit", &Counter::Hit); }
        void Hit() { ++hits; }
        int hits = 0;
    };
    const Ref<Node> original = CreateNode("model");
    const Ref<ClipPlayer> pattern = original->Add<ClipPlayer>();
    ASSERT_TRUE(
        TypeOf<ClipPlayer>().FindField("clips")->read(*pattern, "idle 2 loop, attack 1 Hit@0.5, spin 0.5 loop"));
    EXPECT_FALSE(TypeOf<ClipPlayer>().FindField("clips")->read(*pattern->node.Add<ClipPlayer>(), "idle long"));

    const Ref<Node> copy = Instantiate(original);
    const Ref<ClipPlayer> player = copy->Get<ClipPlayer>();
    const Ref<Counter> counter = copy->Add<Counter>();
    pattern->AddEvent("spin", 0.1f, "Hit");  // reaches every copy
    player->Play("nothing");
    EXPECT_FALSE(player->IsPlaying());
    player->Play("idle");
    world.Frame(0.25);
    player->CrossFade("attack");
    player->CrossFadeQueued("spin", 0);
    EXPECT_TRUE(player->IsPlaying("idle"));
    world.Frame(0.25);
    world.Frame(0.25);
    EXPECT_FALSE(player->IsPlaying("idle"));
    EXPECT_EQ(counter->hits, 0);
    world.Frame(0.25);
    EXPECT_EQ(counter->hits, 1);
    world.Frame(0.25);
    EXPECT_TRUE(player->IsPlaying("spin"));
    player->SetSpeed("spin", 2);
    for (int i = 0; i < 4; ++i) world.Frame(0.25);
    EXPECT_EQ(counter->hits, 5);  // once a turn
}

TEST_F(Figures, PointsOnTheScreenAndInTheWorldAnswerEachOther) {
    const Ref<Camera> camera = node->Add<Camera>();
    node->SetPosition({1, 2, -10});
    const Vector3 point{3, 1, 4}, onScreen = camera->WorldToScreen(point);
    EXPECT_GT(onScreen.x, 640);
    EXPECT_LT(onScreen.y, 360);
    EXPECT_FLOAT_EQ(onScreen.z, 14);
    EXPECT_LT(Distance(camera->ScreenToWorld(onScreen), point), 1e-3f);
    EXPECT_LT(camera->WorldToScreen({1, 2, -20}).z, 0);
    EXPECT_FALSE(MainCamera());
    node->tag = "MainCamera";
    EXPECT_EQ(MainCamera(), camera);
}

TEST_F(Figures, AMaterialIsSharedUntilSomebodyWantsHisOwn) {
    const auto shared = std::make_shared<Material>();
    const Ref<Renderer> a = node->Add<Renderer>(), b = node->Add<Renderer>();
    a->sharedMaterial = b->sharedMaterial = shared;
    shared->SetColor({1, 0, 0});
    a->OwnMaterial().SetFloat("_smooth", 2);
    a->OwnMaterial().SetColor({0, 1, 0});
    EXPECT_EQ(b->ShownColor(), (Color{1, 0, 0}));
    EXPECT_EQ(a->ShownColor(), (Color{0, 1, 0}));
    EXPECT_TRUE(a->sharedMaterial->HasProperty("_smooth"));
    EXPECT_FALSE(shared->HasProperty("_smooth"));
}

TEST_F(Figures, ASoundPlaysForItsTimeAlsoWhenNobodyHearsIt) {
    const Ref<AudioSource> source = node->Add<AudioSource>();
    source->clip = "Music/fanfare";  // two seconds
    source->Play(0.5f);
    world.Frame(2);
    EXPECT_TRUE(source->IsPlaying());
    world.Frame(1);
    EXPECT_FALSE(source->IsPlaying());
    source->isLoop = true;
    source->Play();
    world.Frame(100);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
}

}  // namespace
