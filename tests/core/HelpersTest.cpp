// Parsers and calculations, random draws, days and weeks, subscriptions, stored secrets, filtered words, sounds by
// name.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "core/ApiDateTime.h"
#include "core/ApiRandom.h"
#include "core/CommonUtil.h"
#include "core/Digest.h"
#include "core/EventManager.h"
#include "core/GameConfig.h"
#include "core/MathEvaluate.h"
#include "core/MonoInstancePool.h"
#include "core/SceneUtilities.h"
#include "core/SecurePrefs.h"
#include "core/SoundPlayer.h"
#include "core/Unicode.h"
#include "core/WordFilter.h"
#include "core/typeParser.h"
#include "engine/Camera.h"
#include "engine/Content.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"

namespace {

TEST(Parsers, TakeWhatTablesAndPlayersWrite) {
    EXPECT_EQ(typeParser::intParse("", -1), -1);
    EXPECT_EQ(typeParser::intParse(" +12 ", -1), 12);
    // Only empty text gives the default. Text that is no number, or a number too large for an int,
    // gives 0. Int64Parse differs and returns its default for "x".
    EXPECT_EQ(typeParser::intParse("x", -1), 0);
    EXPECT_EQ(typeParser::intParse("99999999999", -1), 0);
    // A comma is taken as a mark between thousands and skipped.
    EXPECT_EQ(typeParser::floatParse("1,250.5"), 1250.5f);
    EXPECT_EQ(typeParser::floatParse("nan"), 0);
    EXPECT_EQ(typeParser::doubleParse("-inf", -1), -1);
    EXPECT_EQ(typeParser::Int64Parse("x", -1), -1);
    EXPECT_EQ(CommonUtil::StringToArray("3,-4", ','), (std::vector{3, -4}));
    // An empty part is an error here, where intParse would quietly give its default.
    EXPECT_THROW(CommonUtil::StringToArray("3,,4", ','), std::invalid_argument);
    const std::string guid = "0123abCD-0123-0123-0123-0123456789ab";
    EXPECT_TRUE(CommonUtil::IsGuidValid(guid));
    EXPECT_FALSE(CommonUtil::IsGuidValid(guid + "0"));
    // Two guids of 36 characters make 72; the other five are what encloses and joins them.
    EXPECT_EQ(CommonUtil::ConvertGuidToString({guid, guid}).size(), 77u);
    // Text that is no guid, such as this one with its quotes, throws and does not get into the
    // result.
    EXPECT_THROW(CommonUtil::ConvertGuidToString({"x' or '1"}), std::invalid_argument);
    // The length is still 36, but the dashes have moved by one place and the last letter is no
    // hexadecimal digit.
    EXPECT_FALSE(CommonUtil::IsGuidValid(guid.substr(1) + "x"));
}

TEST(Calculations, AreThoseOfOtherTools) {
    EXPECT_EQ(Encrypter::MD5(""), "d41d8cd98f00b204e9800998ecf8427e");
    // The short form is the middle of the long one: 16 digits, starting behind the first eight.
    EXPECT_EQ(Encrypter::MD5("", 16), "8f00b204e9800998");
    // Each character counts as one byte, so "ü" is hashed as FC and not as its two bytes of UTF-8.
    // A character above FF has no such byte and throws.
    EXPECT_EQ(Encrypter::MD5("ü"), Encrypter::MD5OfBytes("\xFC"));
    EXPECT_THROW(Encrypter::MD5("管"), std::overflow_error);
    // The remainder takes the sign of the left number, as in C++, and a division by zero gives
    // infinity where malformed text throws.
    const std::pair<const char*, double> cases[] = {
        {"1+2*3", 7}, {"-7%3", -1}, {"(1 + 2) / 4", 0.75}, {"1/0", std::numeric_limits<double>::infinity()}};
    for (const auto& [expression, value] : cases) EXPECT_EQ(MathEvaluate::Evaluate(expression), value) << expression;
    for (const char* const wrong : {"1+", "x", ""}) {
        EXPECT_THROW(MathEvaluate::Evaluate(wrong), std::invalid_argument) << wrong;
    }
}

TEST(Random, WeightsDecideAndDrawsAreDifferent) {
    // A fixed seed, so that the draws below are the same in each run.
    ApiRandom::Seed(1);
    EXPECT_EQ(ApiRandom::PickByWeight({}), -1);
    // If no entry has a weight, the answer is still an index; -1 is kept for the empty list.
    EXPECT_EQ(ApiRandom::PickByWeight({0, 0}), 1);
    int second = 0;
    for (int i = 0; i < 4000; ++i) {
        const int picked = ApiRandom::PickByWeight({1, 3, 0});
        ASSERT_LT(picked, 2);
        second += picked;
    }
    // The second entry holds 3 of 4 parts, so 4000 draws should give 3000. The standard deviation
    // is about 27, which leaves 200 as a wide margin.
    EXPECT_NEAR(second, 3000, 200);
    // Both ends belong to the range and no number comes twice, so a request for 100 ends with the
    // four there are.
    const std::vector<int> drawn = ApiRandom::GetRandom(3, 6, 100);
    EXPECT_EQ(std::set<int>(drawn.begin(), drawn.end()), (std::set<int>{3, 4, 5, 6}));
    EXPECT_EQ(drawn.size(), 4u);

    struct Row {
        int Weight;
        bool operator==(const Row&) const = default;
    };
    const std::vector<Row> rows{{0}, {0}, {5}, {1}};
    // A request for all rows returns them in their old order, and for GetRandomList 0 also means
    // all.
    EXPECT_EQ(ApiRandom::RandomList(rows, 4), rows);
    EXPECT_EQ(ApiRandom::GetRandomList(rows, 0), rows);
    // Two rows have a weight, so a draw of two must yield these. Their order is left to chance,
    // hence the sorting.
    std::vector<Row> heavy = ApiRandom::RandomList(rows, 2);
    std::ranges::sort(heavy, {}, &Row::Weight);
    EXPECT_EQ(heavy, (std::vector<Row>{{1}, {5}}));
    EXPECT_EQ(ApiRandom::RandomList(rows, 3).size(), 3u) << "also when no weight is left";
    EXPECT_EQ(ApiRandom::GetRandomList(rows, 2).size(), 2u);
    EXPECT_EQ(ApiRandom::Old_RandomList(rows, 9).size(), 4u);
}

TEST(Days, WeeksBeginOnMondayAndANewDayIsNoticedOnce) {
    using namespace ApiDateTime;
    // Day 0, the first of January 1970, was a Thursday. The first Monday is day 4 and begins at 4
    // * 86400 = 345600.
    EXPECT_FALSE(IsSameWeek(345599, 345600));
    EXPECT_TRUE(IsSameWeek(345600, 345600 + 604799));
    EXPECT_EQ(FirstSecondOfWeek(345600 + 604800 + 5), 950400u);
    // Days are taken in pairs from day 0 on: 259200 is the start of day 3, whose pair began with
    // day 2 at 172800.
    EXPECT_EQ(FirstSecondOfTwoDays(172800 + 86400), 172800u);
    EXPECT_EQ(SecondsFromToday(TimeFromSeconds(86400 + 3661)), 3661);
    const std::uint64_t now = SecondsFromBegin();
    // Checked against the real clock, so the distances must hold at any hour: 24 hours lead to a
    // neighbouring day at most, while 180000 seconds are 50 hours and always lead further.
    EXPECT_TRUE(IsBetweenTwoDays(now - 86400) && IsBetweenTwoDays(now + 86400));
    EXPECT_FALSE(IsBetweenTwoDays(now - 180000) || IsBetweenTwoDays(now + 180000));
    EXPECT_FALSE(IsInContinuousTwoDays(now - 3 * 86400));

    // Starts in the last second of day 0. The next second is a new day, which is told once by
    // false and then remembered.
    SameDay day(86399);
    EXPECT_FALSE(day.CheckSameDay(TimeFromSeconds(86400), 0));
    EXPECT_TRUE(day.CheckSameDay(TimeFromSeconds(86401), 0));
    // The check at 86401 found the same day and left the remembered time as it was.
    EXPECT_EQ(day.Seconds(), 86400u);
    // With days that begin at 3600, the remembered 86400 still belongs to the day before and 90000
    // is the first second of the next one.
    EXPECT_FALSE(day.CheckSameDay(TimeFromSeconds(90000), 3600)) << "days may begin at one o'clock";
}

TEST(Subscriptions, EndWithTheirSubscriberAndAlsoWhileANoticeIsHandedOut) {
    struct Market : EventManager::Publisher {
        std::string Name() const override { return "market"; }
    } market;
    std::string heard;
    // A subscription names the publisher and the notice with a colon between them, so "news" from
    // the same market does not reach these two.
    auto first = EventManager::Subscribe("market:price"), second = EventManager::Subscribe("market:price");
    // Ends both subscriptions while the notice is on its way: second is never called, though it
    // was there when the notice was sent. The reset comes last because it gives up the
    // subscription that owns this handler.
    first->Handler = [&](const EventManager::Values& values) {
        heard += std::any_cast<std::string>(values.at(0));
        second->Unsubscribe();
        first.reset();
    };
    second->Handler = [&](const EventManager::Values&) { heard += "second"; };
    market.Notify("news", {std::string("no")});
    market.Notify("price", {std::string("first")});
    market.Notify("price", {std::string("again")});
    EXPECT_EQ(heard, "first");
}

TEST(Words, AreMaskedAlsoWithLettersBetweenThem) {
    WordFilter::SetWords({"AB", "管理"});
    // With deep at 1 a foreign character may stand between the letters of a word, and it is masked
    // along with them: "a.b" becomes three stars. At 0 the same text passes.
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
        // The expected answer follows from the table: true exactly where the masked text has a
        // star. Stars count characters, not bytes, so the two signs of 管理 give two.
        EXPECT_EQ(WordFilter::filter(text, result, deep, false, true),
                  std::string(masked).find('*') != std::string::npos);
        EXPECT_EQ(result, masked);
    }
    std::string result;
    EXPECT_TRUE(WordFilter::filter("ab", result, 0, true, false));
    EXPECT_EQ(result, "ab") << "it was only checked";
    // Titles are a list apart from the words: filter ignores them, while IsForbiddenName looks at
    // both. It ignores case and also finds a title inside a longer name.
    WordFilter::SetTitles({"admin"});
    EXPECT_FALSE(WordFilter::filter("admin", result, 0, false, false)) << "anybody may speak of them";
    for (const auto& [name, isForbidden] : {std::pair("Admin Bo", true), {"xabx", true}, {"Bo", false}}) {
        EXPECT_EQ(WordFilter::IsForbiddenName(name, 0), isForbidden) << name;
    }
    std::string many, masked(40000, '*');
    for (int i = 0; i < 20000; ++i) many += "aB";
    EXPECT_TRUE(WordFilter::filter(many, result, 0, false, false));
    EXPECT_EQ(result, masked) << "and in no time";
    // A character beyond 16 bits survives the way there and back; a byte that is no UTF-8 becomes
    // the replacement character.
    EXPECT_EQ(ToUtf8(ToUnicode("aü管😀\xFF")), "aü管😀\uFFFD");
}

TEST(Secrets, AReceiptIsReadableWithItsKeyOnlyAndNeverThrownAway) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "secrets";
    engine::Preferences::Open(folder);
    engine::SetContentFolder(CONTENT);
    // Must come before the first secret is stored, since the key for the encryption is one of the
    // settings.
    GameConfig::Init();
    const std::string key = "7_RechargeInfo", receipt = R"({"order":"paid"})";
    EXPECT_EQ(SecurePrefs::GetString(key, "none"), "none");
    SecurePrefs::SetString(key, receipt);
    EXPECT_EQ(SecurePrefs::GetString(key), receipt);
    // The name is encrypted as well as the value, so nothing is found under the plain one. This
    // needs an encryption that gives the same result for the same text each time.
    EXPECT_FALSE(engine::Preferences::Has(key));
    // Text is padded to blocks of 16 bytes and written as Base64. 15 bytes fit one block, which
    // takes 24 characters; 16 bytes need a second block for the padding, and 32 bytes take 44.
    EXPECT_EQ(Crypto::Encrypt("123456789012345").size(), 24u);
    EXPECT_EQ(Crypto::Encrypt("1234567890123456").size(), 44u);
    EXPECT_EQ(Crypto::Decrypt(Crypto::Encrypt("")), "");

    GameConfig::Set("prefskey", "another key with 32 characters..");
    const std::string stored = Crypto::Encrypt(key);
    engine::Preferences::SetText(stored, "damaged");
    GameConfig::Init();
    engine::Preferences::SetText(Crypto::Encrypt(key), "damaged");
    // A damaged entry throws instead of passing for a missing one, and it is not deleted, as the
    // next check shows.
    EXPECT_THROW(SecurePrefs::GetString(key), std::runtime_error);
    EXPECT_TRUE(SecurePrefs::HasKey(key, false));
    std::filesystem::remove_all(folder);
}

TEST(Secrets, KeepNumbersAndMoveBetweenTheirFormAndThePlainOne) {
    using SecurePrefs::KeyType;
    const auto folder = std::filesystem::path(testing::TempDir()) / "numbers";
    engine::Preferences::Open(folder);
    engine::SetContentFolder(CONTENT);
    GameConfig::Init();
    SecurePrefs::SetFloat("speed", 1.5f);
    EXPECT_EQ(SecurePrefs::GetFloat("speed"), 1.5f);
    // The type is kept with the value, so a float cannot be read as an int.
    EXPECT_THROW(SecurePrefs::GetInt("speed"), std::runtime_error);
    // The default needs more than 32 bits, so it would show if it were cut on the way.
    EXPECT_EQ(SecurePrefs::GetLong("none", 1LL << 40), 1LL << 40);
    EXPECT_TRUE(SecurePrefs::GetBool("none", true));

    engine::Preferences::SetInt("gold", 7);
    // With false only the encrypted form counts, and "gold" is still a plain entry.
    EXPECT_FALSE(SecurePrefs::HasKey("gold", false));
    EXPECT_EQ(SecurePrefs::FromUnencrypredToEncrypted("gold", KeyType::Int), "7");
    EXPECT_FALSE(engine::Preferences::Has("gold"));
    EXPECT_EQ(SecurePrefs::GetInt("gold"), 7);
    // The wrong type is refused before anything is moved, so the next line still finds the value.
    EXPECT_THROW(SecurePrefs::FromEncryptedToUnencrypted("gold", KeyType::Long), std::invalid_argument);
    EXPECT_EQ(SecurePrefs::FromEncryptedToUnencrypted("gold", KeyType::Int), "7");
    EXPECT_EQ(engine::Preferences::GetInt("gold"), 7);
    // The encrypted entry went with the move, so a second one has nothing to return.
    EXPECT_EQ(SecurePrefs::FromEncryptedToUnencrypted("gold", KeyType::Int), std::nullopt);
    // By now "gold" exists in the plain form only, so this shows that the deletion reaches that
    // form too.
    SecurePrefs::DeleteKey("gold");
    EXPECT_FALSE(SecurePrefs::HasKey("gold"));
    std::filesystem::remove_all(folder);
}

TEST(Scenes, ShowOneModelAtATimeAndKeepMarksForAMoment) {
    engine::World world;
    const engine::Ref<engine::Node> stage = engine::CreateNode("stage"), holder = engine::CreateNode("holder", stage);
    stage->Add<Render_ToTexture>();
    for (const char* const name : {"first", "second"}) {
        const engine::Ref<engine::Node> model = engine::CreateNode(name);
        model->Add<PointTest>();
        Render_ToTexture::Instance()->RenderTo(model);
        // The frame lets the exchange of models finish before the next one comes.
        world.Frame(0.02);
    }
    ASSERT_EQ(holder->ChildCount(), 1);
    EXPECT_EQ(holder->Child(0)->name, "second");
    EXPECT_NEAR(holder->Child(0)->Forward().z, -1, 1e-5);
    const engine::Ref<engine::Node> mark = engine::CreateNode("mark");
    mark->Add<PointTest>();
    // Runs for about 2.9 seconds, just short of the three that a mark lasts. The three frames
    // after it pass that limit, and the Ref turns false once its node is destroyed.
    for (double time = 0; time < 2.9; time += 0.1) world.Frame(0.1);
    EXPECT_TRUE(mark);
    for (int i = 0; i < 3; ++i) world.Frame(0.1);
    EXPECT_FALSE(mark);
    EXPECT_FALSE(MonoInstancePool::getInstance<PointTest>(false, "stage")) << "another type has that name";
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
    // The last part of the path, "step", names the source. The second call finds that source and
    // keeps its clip, although it asked for another file.
    EXPECT_EQ(sources[0]->clip, "Music/Effect/step");
    EXPECT_TRUE(SoundPlayer::IsPlaying("step"));
    EXPECT_FALSE(SoundPlayer::IsPlaying("Music/Effect/step"));
}

TEST(Sounds, OfButtonsAreHeardBeforeThereIsAWorld) {
    engine::World world;
    // There is no camera yet that could carry the sound, so the call reports false. The UICamera
    // added next is enough, without a main camera.
    EXPECT_FALSE(SoundPlayer::PlaySound("Music/UI/Click"));
    const engine::Ref<engine::Node> screens = engine::CreateNode("2DCamera");
    screens->Add<UICamera>();
    EXPECT_TRUE(SoundPlayer::PlaySound("Music/UI/Click"));
    EXPECT_FALSE(screens->Get<engine::AudioListener>()) << "it stays when a world comes";
}

}  // namespace
