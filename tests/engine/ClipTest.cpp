// What fights rely on when clips end, loop, and tell their events.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "engine/ClipPlayer.h"
#include "engine/Content.h"
#include "engine/World.h"

using namespace engine;

namespace {

// Writes down the events it hears. The text is static so that it outlives a fighter that destroys
// itself, and each test has to start with it empty.
class Fighter : public Behaviour {
public:
    static void Declare(Declaration& declare) {
        declare.Answer("Hit", &Fighter::Hit);
        declare.Answer("Step", &Fighter::Step);
        declare.Answer("Hide", &Fighter::Hide);
        declare.Answer("Die", &Fighter::Die);
    }
    void Hit() { heard += "hit "; }
    void Step() { heard += "step "; }
    void Hide() { node.SetActive(false); }
    void Die() { Destroy(node); }

    static inline std::string heard;
};

class ClipTest : public testing::Test {
protected:
    void SetUp() override {
        Fighter::heard.clear();
        SetContentFolder(TEST_DATA "/content");
    }
    /// A new figure with these clips.
    bool Read(const char* clips) {
        Destroy(node);
        node = CreateNode("fighter");
        node->Add<Fighter>();
        player = node->Add<ClipPlayer>();
        // Sets the clips through the declared field, the way a content file does; false means that
        // the text could not be read.
        return TypeOf<ClipPlayer>().FindField("clips")->read(*player, clips);
    }
    /// How far the limb is turned about x or z, in degrees.
    float Angle(const char* limb) const {
        const Quaternion turn = player->PoseOf(limb).turn;
        // w is the cosine of half the angle, so 0.7071 gives 90 degrees. A turn and its negative
        // are the same, hence abs, and min keeps a w rounded to just above 1 from making acos
        // return NaN.
        return 2 * std::acos(std::min(std::abs(turn.w), 1.f)) * 180 / float(M_PI);
    }

    const LogCapture log;
    // The references below are declared after the world and so are gone before it ends.
    World world;
    Ref<Node> node;
    Ref<ClipPlayer> player;
};

TEST_F(ClipTest, EventsComeInOrderAtTheVeryEndAndInEveryTurnOfALoop) {
    // Frames of 0.3 never land on 0.5, yet Hit at the very end comes once. In a loop the end and
    // the new beginning fall together: Hit first, then Step@0. A frame of 0.25 holds two turns of
    // 0.125, so two frames give four hits. Events follow their times, not the order in which they
    // are written.
    const struct {
        const char* clips;
        std::vector<double> frames;
        const char* heard;
    } cases[]{
        {"c 0.5 Hit@0.5", {0.25, 0.25, 0.25}, "hit "},
        {"c 0.5 Hit@0.5", {0.3, 0.3, 0.3}, "hit "},
        {"c 0.5 loop Hit@0.5 Step@0", {0.25, 0.25, 0.25}, "step hit step "},
        {"c 0.5 Hit@0.4 Step@0.1", {0.3, 0.3}, "step hit "},
        {"c 0.125 loop Hit@0.125", {0.25, 0.25}, "hit hit hit hit "},
    };
    for (const auto& one : cases) {
        Fighter::heard.clear();
        ASSERT_TRUE(Read(one.clips));
        player->Play("c");
        for (const double seconds : one.frames) world.Frame(seconds);
        EXPECT_EQ(Fighter::heard, one.heard) << one.clips;
    }
}

TEST_F(ClipTest, EventsReachNeitherTheDeadNorTheInactive) {
    for (const char* clips : {"c 0.5 Hide@0.1 Hit@0.2 Step@0.4", "c 0.5 Die@0.1 Hit@0.2 Step@0.4"}) {
        ASSERT_TRUE(Read(clips));
        player->Play("c");
        // This one frame passes both 0.1 and 0.2, so the first event must stop the second within
        // the same frame.
        world.Frame(0.3);
        world.Frame(0.3);
        EXPECT_EQ(Fighter::heard, "") << clips;
    }
}

TEST_F(ClipTest, AClipThatHasEndedLetsTheNextBeginAndLeavesItsPose) {
    ASSERT_TRUE(Read("Clips/Dummy"));
    player->Play("fall");
    for (int i = 0; i < 5; ++i) world.Frame(0.25);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_NEAR(Angle("Body"), 90, 0.1);
    player->Play("fall");
    EXPECT_NEAR(Angle("Body"), 90, 0.1);  // from where it lies
    // The queued clip waits until "fall" has ended for the second time, then plays without raising
    // the body.
    player->CrossFadeQueued("turn");
    for (int i = 0; i < 4; ++i) world.Frame(0.25);
    EXPECT_TRUE(player->IsPlaying("turn"));
    EXPECT_NEAR(Angle("Body"), 90, 0.1);
    player->Stop();
    world.Frame(0.25);
    EXPECT_NEAR(Angle("Body"), 90, 0.1);

    player->Play("still");  // over before the body is back
    for (int i = 0; i < 4; ++i) world.Frame(0.1);
    EXPECT_NEAR(Angle("Body"), 0, 0.1);
}

TEST_F(ClipTest, APoseThatHoldsLetsAllOthersWait) {
    ASSERT_TRUE(Read("Clips/Dummy"));
    player->Play("fall");
    // The body holds at 10 degrees from 0.2 to 0.5 seconds, and the arm waits with it. Then they
    // go on together by 20 and 10 degrees a tenth, up to 90 and 40.
    const struct {
        float body, arm;
    } poses[]{{5, 0}, {10, 0}, {10, 0}, {10, 0}, {10, 0}, {30, 10}, {50, 20}, {70, 30}, {90, 40}, {90, 40}};
    int tenth = 0;
    for (const auto& pose : poses) {
        world.Frame(0.1);
        EXPECT_NEAR(Angle("Body"), pose.body, 0.1) << ++tenth;
        EXPECT_NEAR(Angle("Arm"), pose.arm, 0.1) << tenth;
    }
}

TEST_F(ClipTest, AMistakeInAClipCostsOnlyWhatItStandsIn) {
    ASSERT_TRUE(Read("Clips/Dummy, still 2"));
    EXPECT_FALSE(player->Has("endless"));
    EXPECT_EQ(player->Length("still"), 2);  // the later one
    player->Play("odd");
    for (int i = 0; i < 4; ++i) world.Frame(0.1);
    EXPECT_NEAR(Angle("Arm"), 5, 0.1);
    // No angle can be negative, so a sum of 0 means that each of them is 0.
    EXPECT_EQ(Angle("Body") + Angle("Head") + Angle("Leg"), 0);
    EXPECT_EQ(log.Lines().size(), 4u);
}

}  // namespace
