/*
 * Draws the same picture under different strains and compares the saved files byte for byte. A
 * plain drawing gives the bytes to expect; then the sheet of letters is flooded or a painter
 * throws, and the result must not differ. The last test fills a LetterSheet directly, without a
 * Canvas.
 */
#include "engine/Canvas.h"

#include <gtest/gtest.h>

#include "engine/Content.h"
#include "engine/LetterSheet.h"

using namespace engine;

namespace {

constexpr char32_t firstHan = 0x4E00;

// Builds the three-byte form, which fits only U+0800 to U+FFFF: 0x4E00 becomes E4 B8 80.
std::string Utf8(char32_t letter) {
    return {char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 0x3F)), char(0x80 | (letter & 0x3F))};
}

std::string Saved(Canvas& canvas) {
    const auto file = std::filesystem::path(testing::TempDir()) / "canvas.png";
    EXPECT_TRUE(canvas.SavePicture(file));
    const std::string bytes = ReadFile(file).value_or("");
    std::filesystem::remove(file);
    return bytes;
}

TEST(Canvas, TextStaysWhatItIsWhenMoreLettersComeThanTheSheetHolds) {
    Canvas canvas(400, 60);
    const auto draw = [&](int others) {
        canvas.Clear({0, 0, 0});
        canvas.Text({10, 10}, "Greenwood 绿林", 24, {});
        // With alpha 0 these letters take room in the sheet but leave no mark, so the pictures
        // stay comparable.
        for (int i = 0; i < others; ++i) canvas.Text({0, 0}, Utf8(firstHan + char32_t(i)), 200, {1, 1, 1, 0});
        canvas.Text({200, 10}, "Greenwood 绿林", 24, {});
        return Saved(canvas);
    };
    const std::string alone = draw(0);
    EXPECT_EQ(draw(600), alone);
    EXPECT_EQ(draw(0), alone);
}

TEST(Canvas, APictureThatBreaksOffWhileItIsPaintedSpoilsNoOther) {
    Canvas canvas(400, 200);
    const auto draw = [&](bool breaksOff) {
        canvas.Clear({0.1f, 0.2f, 0.3f});
        canvas.Fill({20, 20, 50, 50}, {});
        if (breaksOff) canvas.Painted({0, 100, 200, 100}, "any", {}, [](Canvas&, Vector2) { throw 1; });
        canvas.Fill({100, 20, 50, 50}, {});
        return Saved(canvas);
    };
    const std::string sound = draw(false);
    EXPECT_EQ(draw(true), sound) << "it is empty, and the rest is drawn";
    EXPECT_EQ(draw(false), sound);
}

TEST(Canvas, ALargeWindowFullOfDifferentLettersIsMadeOnlyOnce) {
    // The sheet needs a current GL context, which no canvas provides here.
    const GlContext context(nullptr);
    LetterSheet sheet;
    for (char32_t letter = firstHan; letter < firstHan + 800; ++letter) {
        ASSERT_TRUE(sheet.Find(letter, 72, true)) << "no room after " << letter - firstHan;
    }
}

}  // namespace
