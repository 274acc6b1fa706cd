// What a tour refuses to begin with, and what ends it.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "console/Tour.h"
#include "engine/World.h"

namespace {

class TourTest : public testing::Test {
protected:
    ~TourTest() override { std::filesystem::remove(file); }

    // The stream is a temporary that closes at the end of its statement, so the steps are on disk
    // before the tour opens the file.
    engine::Ref<Tour> Play(const std::string& steps) {
        std::ofstream(file) << steps;
        const engine::Ref<Tour> tour = engine::CreateNode("Guide")->Add<Tour>();
        tour->Play(file, engine::TheInput(), {});
        return tour;
    }

    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "test.tour";
    engine::World world;
    LogCapture log;
};

TEST_F(TourTest, AStepThatDoesNotExistIsToldWithItsLineBeforeAnythingIsPlayed) {
    for (const char* wrong : {"clik Screen Node", "wait Screen", "print all"}) {
        EXPECT_EQ(Play("# a tour\ntime begin\n" + std::string(wrong))->Result(), Tour::State::Failed);
        EXPECT_TRUE(log.Has(":3: no step of a tour: " + std::string(wrong))) << wrong;
    }
}

TEST_F(TourTest, FailsOnErrorsInTheLogThatItDidNotExpect) {
    const auto play = [&](const std::string& steps) {
        const engine::Ref<Tour> tour = Play(steps);
        engine::log::Error("the mill has burnt down");
        for (int frame = 0; frame < 20; ++frame) world.Frame(0.02);
        return tour->Result();
    };
    EXPECT_EQ(play("time a\ntime b"), Tour::State::Failed);
    // A part of the message is enough for expect: "burnt down" covers "the mill has burnt down".
    EXPECT_EQ(play("time a\ntime b\nexpect burnt down"), Tour::State::Passed);
}

TEST_F(TourTest, FailsWhenAStepThrows) {
    // Both steps are well formed, so Play accepts them and the failure comes some frames later.
    EXPECT_EQ(Play("time a\npicture a.png")->Result(), Tour::State::Running);
    for (int frame = 0; frame < 9; ++frame) world.Frame(0.02);
    EXPECT_EQ(world.Roots()[0]->Get<Tour>()->Result(), Tour::State::Failed);  // there is no picture to save
}

TEST_F(TourTest, AnswersEachStepThatComesFromTheStandardInput) {
    const int input = dup(STDIN_FILENO);
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    dup2(ends[0], STDIN_FILENO);
    const std::string steps = "log x\nclik Screen Node\ntutorial\n";
    ASSERT_EQ(write(ends[1], steps.data(), steps.size()), ssize_t(steps.size()));
    // Standard input now holds the reading end. The writing end must be closed too, or the tour
    // would never meet the end of its input after the third line.
    close(ends[1]);
    close(ends[0]);

    const engine::Ref<Tour> tour = engine::CreateNode("Guide")->Add<Tour>();
    engine::log::Info("x");
    testing::internal::CaptureStdout();
    tour->Play("-", engine::TheInput(), {});
    for (int frame = 0; frame < 30; ++frame) world.Frame(0.02);
    // Unlike in a file, a wrong step is answered here and the tour goes on, passing once the input
    // ends.
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "done\nnot done: no step of a tour\ndone\n");
    EXPECT_EQ(tour->Result(), Tour::State::Passed);
    dup2(input, STDIN_FILENO);
    close(input);
}

}  // namespace
