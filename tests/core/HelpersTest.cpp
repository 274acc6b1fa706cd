// Random draws, stored secrets, filtered words, sounds by name.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "core/ApiRandom.h"
#include "core/GameConfig.h"
#include "core/SecurePrefs.h"
#include "core/SoundPlayer.h"
#include "core/Unicode.h"
#include "core/WordFilter.h"
#include "core/typeParser.h"
#include "engine/Camera.h"
#include "engine/Content.h"
#include "engine/Preferences.h"
#include "engine/World.h"

namespace {

TEST(Parsers, TakeWhatTablesAndPlayersWrite) {
    EXPECT_EQ(typeParser::intParse("", -1), -1);
    EXPECT_EQ(typeParser::intParse(" +12 ", -1), 12);
    EXPECT_EQ(typeParser::intParse("x", -1), 0);
    EXPECT_EQ(typeParser::intParse("99999999999", -1), 0);
    EXPECT_EQ(typeParser::floatParse("1,250.5"), 1250.5f);
    EXPECT_EQ(typeParser::floatParse("nan"), 0);
    EXPECT_EQ(typeParser::doubleParse("-inf", -1), -1);
    EXPECT_EQ(typeParser::Int64Parse("x", -1), -1);
}

TEST(Random, WeightsDecideAndDrawsAreDifferent) {
    ApiRandom::Seed(1);
    EXPECT_EQ(ApiRandom::PickByWeight({}), -1);
    EXPECT_EQ(ApiRandom::PickByWeight({0, 0}), 1);
    int second = 0;
    for (int i = 0; i < 4000; ++i) {
        const int picked = ApiRandom::PickByWeight({1, 3, 0});
        ASSERT_LT(picked, 2);
        second += picked;
    }
    EXPECT_NEAR(second, 3000, 200);
    const std::vector<int> drawn = ApiRandom::GetRandom(3, 6, 100);
    EXPECT_EQ(std::set<int>(drawn.begin(), drawn.end()), (std::set<int>{3, 4, 5, 6}));
    EXPECT_EQ(drawn.size(), 4u);
}

TEST(Words, AreMaskedAlsoWithLettersBetweenThem) {
    WordFilter::SetWords({"AB", "管理"});
    const struct {
        const char *text, *masked;
        int deep;
    } cases[] = {
        {"xabx", "x**x", 0},
        {"a.b", "a.b", 0},
        {"a.b", "***", 1},
        {"axxxab", "axxxab", 0},
        {"a", "a", 0},
        {"abab", "****", 0},
        {" ab ", "**", 0},
        {"我是管理员", "我是**员", 0},
        {"\u3000ab\u3000", "**", 0},
    };
    for (const auto& [text, masked, deep] : cases) {
        std::string result;
        EXPECT_EQ(WordFilter::filter(text, result, deep, false, true),
                  std::string(masked).find('*') != std::string::npos);
        EXPECT_EQ(result, masked);
    }
    std::string result;
    EXPECT_TRUE(WordFilter::filter("ab", result, 0, true, false));
    EXPECT_EQ(result, "ab");
    std::string many, masked(40000, '*');
    for (int i = 0; i < 20000; ++i) many += "aB";
    EXPECT_TRUE(WordFilter::filter(many, result, 0, false, false));
    EXPECT_EQ(result, masked) << "and in no time";
    EXPECT_EQ(ToUtf8(ToUnicode("aü管😀\xFF")), "aü管😀\uFFFD");
}

TEST(Secrets, AReceiptIsReadableWithItsKeyOnlyAndNeverThrownAway) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "secrets";
    engine::Preferences::Open(folder);
    engine::SetContentFolder(CONTENT);
    GameConfig::Init();
    const std::string key = "7_RechargeInfo", receipt = R"({"order":"paid"})";
    EXPECT_EQ(SecurePrefs::GetString(key, "none"), "none");
    SecurePrefs::SetString(key, receipt);
    EXPECT_EQ(SecurePrefs::GetString(key), receipt);
    EXPECT_FALSE(engine::Preferences::Has(key));
    EXPECT_EQ(Crypto::Encrypt("123456789012345").size(), 24u);
    EXPECT_EQ(Crypto::Encrypt("1234567890123456").size(), 44u);
    EXPECT_EQ(Crypto::Decrypt(Crypto::Encrypt("")), "");

    GameConfig::Set("prefskey", "another key with 32 characters..");
    const std::string stored = Crypto::Encrypt(key);
    engine::Preferences::SetText(stored, "damaged");
    GameConfig::Init();
    engine::Preferences::SetText(Crypto::Encrypt(key), "damaged");
    EXPECT_THROW(SecurePrefs::GetString(key), std::runtime_error);
    EXPECT_TRUE(engine::Preferences::Has(Crypto::Encrypt(key)));
    std::filesystem::remove_all(folder);
}

TEST(Sounds, OfOneNameShareASourceWithTheFirstFile) {
    engine::World world;
    const engine::Ref<engine::Node> camera = engine::CreateNode("camera");
    camera->tag = "MainCamera";
    camera->Add<engine::Camera>();
    SoundPlayer::PlayAudio("Music/Effect/step", false, SndTag::EFX);
    SoundPlayer::PlayAudio("Music/Other/step", true, SndTag::MUSIC);
    const auto sources = camera->GetAll<engine::AudioSource>();
    ASSERT_EQ(sources.size(), 1u);
    EXPECT_EQ(sources[0]->clip, "Music/Effect/step");
    EXPECT_TRUE(SoundPlayer::IsPlaying("step"));
    EXPECT_FALSE(SoundPlayer::IsPlaying("Music/Effect/step"));
}

}  // namespace
