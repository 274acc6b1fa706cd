#include "engine/Sounds.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sndfile.hh>

#include "engine/Audio.h"
#include "engine/Content.h"
#include "engine/World.h"

using namespace engine;

namespace {

/// The names in the table of sounds, and one for each kind besides.
std::vector<std::string> KnownSounds() {
    std::vector<std::string> names{"Music/UI/Click", "Music/UI/taobao", "Music/UI/coin",
                                   "Music/fanfare",  "Music/lose",      ""};
    std::istringstream table(ReadFile(std::filesystem::path(CONTENT) / "Configs/MusicConfig.csv").value());
    std::string line;
    std::getline(table, line);
    while (std::getline(table, line)) {
        const std::size_t from = line.find(',') + 1;
        names.push_back(line.substr(from, line.find(',', from) - from));
    }
    return names;
}

TEST(Sounds, OfEachNameAreEvenAndNeverClick) {
    for (const std::string& name : KnownSounds()) {
        const Score score = ScoreOf(name);
        const std::vector<std::int16_t> samples = Render(score);
        ASSERT_GT(samples.size(), 2000u) << name;
        const bool isMusic = name.find("Background") != std::string::npos;
        // Music goes round, so its end must lead into its start; anything else comes out of silence and goes back
        // there.
        int last[2] = {isMusic ? samples.end()[-2] : 0, isMusic ? samples.end()[-1] : 0}, highest = 0, jump = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            jump = std::max(jump, std::abs(samples[i] - std::exchange(last[i % 2], samples[i])));
            highest = std::max(highest, std::abs(samples[i]));
        }
        EXPECT_NEAR(highest, score.peak * 32767, 2) << name;
        EXPECT_LE(highest, isMusic ? 8000 : 16384) << name;
        EXPECT_LT(jump, highest / (isMusic ? 5 : 2)) << name;
        if (!isMusic) {
            EXPECT_LT(std::abs(last[0]), 50) << name;
        }
    }
}

TEST(Sounds, AreTheSameForANameAndDifferForItsNumber) {
    EXPECT_EQ(Render(ScoreOf("Music/Effect/sword_1")), Render(ScoreOf("Music/Effect/sword_1")));
    EXPECT_NE(Render(ScoreOf("Music/Effect/sword_1")), Render(ScoreOf("Music/Effect/sword_2")));
}

TEST(Sounds, GiveWayToAFileAndPlayForItsLengthWithoutADevice) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "sounds-test";
    std::filesystem::create_directories(folder);
    const std::vector<short> silence(3 * 8000);
    SndfileHandle((folder / "sword_9.wav").string(), SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1, 8000)
        .write(silence.data(), sf_count_t(silence.size()));
    SetContentFolder(folder);
    World world;
    const Ref<AudioSource> source = CreateNode("source")->Add<AudioSource>();
    source->clip = "sword_9";
    source->Play();
    world.Frame(2.5f);
    EXPECT_TRUE(source->IsPlaying());
    world.Frame(1);
    EXPECT_FALSE(source->IsPlaying());
    std::filesystem::remove_all(folder);
}

}  // namespace
