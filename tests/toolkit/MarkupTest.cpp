// What labels make of texts, also of those that other players write.
#include "toolkit/Markup.h"

#include <gtest/gtest.h>

#include "engine/Font.h"
#include "engine/World.h"
#include "toolkit/UIWidget.h"

namespace {

constexpr engine::Color white, red{1, 0, 0}, green{0, 1, 0};

/// Each run with what is special about it.
std::string Describe(std::string_view text, float width = 0) {
    std::string told;
    for (const TextLine& line : LayOut(text, 20, width)) {
        if (!told.empty()) told += "/";
        for (const TextRun& run : line.runs) {
            told += "(" + run.text + (run.color == red ? " red" : run.color == green ? " green" : "");
            told += std::string(run.isUnderlined ? " u" : "") + (run.isRaised ? " sup" : "");
            told += (run.link.empty() ? "" : " ->" + run.link) + ")";
        }
    }
    return told;
}

TEST(Markup, MarksChangeWhatFollowsAndAnythingElseIsText) {
    const struct {
        const char *text, *runs;
    } cases[] = {
        {"", ""},
        {"a[ff0000]b[00ff00]c[-]d[-]e[-][-]f", "(a)(b red)(c green)(d red)(e)(f)"},
        {"[00ff00][url=avatar|7|Ann][u]Ann[/u][/url][-]: hi", "(Ann green u ->avatar|7|Ann)(: hi)"},
        {"x[sup]2", "(x)(2 sup)"},
        {"[b] [ff00] [zzzzzz] [", "([b] [ff00] [zzzzzz] [)"},
        {"[url=no end", "([url=no end)"},
        {"one\r\ntwo\n", "(one)/(two)/"},
        {"管理\xFF", "(管理\xFF)"},
    };
    for (const auto& [text, runs] : cases) EXPECT_EQ(Describe(text), runs) << text;
    EXPECT_EQ(WithoutMarks("[ff0000]a[-]\n[u]b"), "a\nb");
}

TEST(Markup, WhatStrangersWriteIsNoMark) {
    for (const char* text : {"Ann", "[ff0000]", "[", "]", "[-][/u][url=x]y", "管理[u]"}) {
        EXPECT_EQ(Describe("[u]" + PlainText(text) + "[/u]."), "(" + std::string(text) + " u)(.)");
        EXPECT_EQ(Describe("[url=" + PlainText(text) + "]a[/url]"), "(a ->" + std::string(text) + ")");
    }
    EXPECT_EQ(Describe(PlainText("a\nb\f\x10[u]c")), "(a b  [u]c)");
    EXPECT_EQ(Describe(PlainText("[[[[", 2)), "([[)");
}

TEST(Markup, LinesBreakBetweenWordsOrWhereverTheyMust) {
    const float four = engine::MeasureText("mmmm", 20).x + 1;
    EXPECT_EQ(Describe("mm mm [ff0000]mm[-] m", four), "(mm )/(mm )/(mm red)( m)");
    EXPECT_EQ(Describe("mmmmmmmmm", four), "(mmmm)/(mmmm)/(m)");
    EXPECT_EQ(Describe("mm", 1), "(m)/(m)");
    const float letters = engine::MeasureText("管理管理", 20).x + 1;
    EXPECT_EQ(Describe("管理管理管。", letters), "(管理管理)/(管。)");
    EXPECT_EQ(Describe("管理管理。管", letters), "(管理管)/(理。管)");
    // Bytes that are no letters are letters, too.
    EXPECT_GT(LayOut(std::string(100'000, '\x80'), 20, four).size(), 1000u);
    const std::string endless(100'000, '[');
    EXPECT_EQ(WithoutMarks(endless), endless);
}

TEST(Markup, ALineIsShortenedToItsRoom) {
    const std::string_view text = "mmmm [ff0000]mmmm";
    const float whole = LayOut(text, 20).front().width;
    const struct {
        float width;
        const char* shown;
    } cases[] = {{whole, "mmmm mmmm"}, {whole - 1, "mmmm mm…"}, {whole / 2, "mmm…"}, {1, "…"}};
    for (const auto& [width, shown] : cases) {
        TextLine line = LayOut(text, 20).front();
        Shorten(line, width);
        std::string all;
        for (const TextRun& run : line.runs) all += run.text;
        EXPECT_EQ(all, shown);
    }
}

TEST(Markup, ALabelKnowsItsSizeAtOnceAndTheLinkUnderAFinger) {
    engine::World world;
    const engine::Ref<UILabel> label = engine::CreateNode("label")->Add<UILabel>();
    label->width = 400;
    label->text = "[url=team|5]join[/url] us";
    EXPECT_EQ(label->PrintedSize(), engine::MeasureText("join us", label->fontSize));
    EXPECT_EQ(label->LinkAt({-label->PrintedSize().x / 2 + 3, 0}), "team|5");
    EXPECT_EQ(label->LinkAt({label->PrintedSize().x / 2 - 3, 0}), "");
    EXPECT_EQ(label->LinkAt({-190, 0}), "");
}

}  // namespace
