// What each way to grow stronger costs, and what it adds to the avatar. All figures are reckoned by hand from the
// tables.
#include "data/Growth.h"
#include "data/ItemRules.h"
#include "model/FightPower.h"
#include "protocol/bag.h"
#include "protocol/refinery.h"
#include "protocol/signin.h"
#include "protocol/suits.h"
#include "rules/People.h"
#include "server/RulesTest.h"

using namespace ParamNameDefs;

namespace {

class Strength : public RulesTest {
protected:
    struct Figures {
        std::int64_t gold;
        int attack, magic, health, power, reduction;
    };
    Figures Now() {
        const auto told = Told();
        return {told->GetGold(),
                told->GetIntParamValue(PhyAtt),
                told->GetIntParamValue(SkillAtt),
                told->GetIntParamValue(Hp),
                told->GetFightPower(),
                told->GetIntParamValue(RedDam)};
    }
    std::int64_t LastPiece() {
        caller.Ask(CGHeartBeatRequestData{});
        return caller.Pushed<GCEquipParamUpdateNotify>().back().itemID;
    }
};

TEST_F(Strength, EveryStepTakesAndAddsWhatTheTablesSay) {
    constexpr int ruby1 = 200101, ruby2 = 200102, greatsword = 1002;
    Give("level 30, Gold 200000, item 100005 750, item 200101, item 200102, item 140004 4, item 140003, item 300501");
    Give("worn 410021");
    const std::int64_t sword = LastPiece();
    const struct {
        const char* name;
        std::function<void()> take;
        int gold, attack, magic, health, power;
    } steps[] = {
        // A rare sword has 57 attack and 47 magic. Magic counts four times, ten points of health count once.
        {"strengthened",
         [&] {
             caller.Ask(CGStrenghthenRequest{sword, 1});
         },
         32 * 1 / 5 + 500, 5, 4, 0, 5 + 16},
        {"once more",
         [&] {
             caller.Ask(CGStrenghthenRequest{sword, 1});
         },
         32 * 4 / 5 + 500, 5, 4, 0, 5 + 16},
        {"a ruby",
         [&] {
             caller.Ask(CGEmbedDiamondRequest{sword, 0, ruby1});
         },
         2000, 8, 0, 0, 8},
        {"a better one",
         [&] {
             caller.Ask(CGEmbedDiamondRequest{sword, 0, ruby2});
         },
         4000, 24 - 8, 0, 0, 24 - 8},
        // Five levels take 50 + 100 + 150 + 200 + 250 runes. A twentieth of 67 is more than 3, one of 55 more than 2.
        {"sculpted",
         [&] {
             caller.Ask(CGSculptureRequest{CGSculptureRequest::ESculptureType::Rune, sword, 750});
         },
         750 * 20, 3, 2, 0, 3 + 8},
        // 8 attack, 8 magic, 2 critical, and 20 health for each of its two parts.
        {"an outfit", [&] { caller.Ask(CGValidateSuitRequest{greatsword}); }, 20000, 8, 8, 40, 8 + 32 + 2 + 4},
        {"wings", [&] { Give("worn 450101"); }, 0, 10, 10, 100, 10 + 40 + 10},
        {"finer wings",
         [&] {
             caller.Ask(CGGodEquipStrengthenRequest{LastPiece(), false, false});
         },
         10000, 2, 2, 20, 2 + 8 + 2},
    };
    for (const auto& step : steps) {
        const Figures before = Now();
        step.take();
        const Figures after = Now();
        EXPECT_EQ(before.gold - after.gold, step.gold) << step.name;
        EXPECT_EQ(after.attack - before.attack, step.attack) << step.name;
        EXPECT_EQ(after.magic - before.magic, step.magic) << step.name;
        EXPECT_EQ(after.health - before.health, step.health) << step.name;
        EXPECT_EQ(after.power - before.power, step.power) << step.name;
    }
}

TEST_F(Strength, AboutAQuarterComesFromGearAsHighAsThePlayer) {
    for (const int level : {20, 30, 40}) {
        const People::Person someone = People::Make(100, "Gwen", level, 1);
        double added = 0;
        for (int place = int(EEquipType::weapon); place <= int(EEquipType::boots); ++place) {
            const auto piece = someone->OnGetEquipedItem(EEquipType(place));
            for (const ParamName& stat : sBattleParamName) {
                const int before = piece->equipContent()->GetParam(stat.text);
                added += StaticFuns::GetParamFightPower(stat.text, piece->GetIntParamValue(stat) - before);
            }
        }
        EXPECT_NEAR(added / someone->GetFightPower(), 0.25, 0.05) << level;
    }
}

TEST_F(Strength, WhatAPieceWillBeWorthIsForetold) {
    constexpr int top = 60;  // it becomes finer twice on the way
    Give("level 60, VipLevel 3, Gold 2000000000, worn 410021");
    AEquip sword(LastPiece());
    const auto hear = [&] {
        caller.Ask(CGHeartBeatRequestData{});
        for (const auto& told : caller.Pushed<GCEquipParamUpdateNotify>()) {
            if (told.itemID == sword.m_iItemID()) sword.UpdateByParamUpdates(told.paramUpdates);
        }
    };
    hear();
    const double now = GetFightPower(sword), then = GetFightPower(sword, top);
    EXPECT_DOUBLE_EQ(GetFightPower(sword, 1), now);
    caller.Ask(CGStrenghthenRequest{sword.m_iItemID(), top - 1});
    hear();
    EXPECT_EQ(sword.GetStrengthenLevel(), top);
    EXPECT_DOUBLE_EQ(GetFightPower(sword), then);
    EXPECT_DOUBLE_EQ(GetFightPower(sword, 1), now);
}

TEST_F(Strength, TheReductionOfArmourCounts) {
    Give("worn 412041");  // a legendary plate
    EXPECT_EQ(Now().reduction, 2);
}

TEST_F(Strength, SculpturesForDiamondsAreCheapAgainTheNextDay) {
    Give("worn 410021");
    const std::int64_t sword = LastPiece();
    const auto timesToday = [&] {
        caller.Ask(CGHeartBeatRequestData{});
        const GCEquipParamUpdateNotify last = caller.Pushed<GCEquipParamUpdateNotify>().back();
        const auto times =
            std::ranges::find(last.paramUpdates, SculptureMoneyTimesToday.index, &ParamUpdate::paramNameHash);
        return times == last.paramUpdates.end() ? "" : std::string(times->sParamValue);
    };
    caller.Ask(CGSculptureRequest{CGSculptureRequest::ESculptureType::Money, sword, 1});
    EXPECT_EQ(timesToday(), "1");
    SetTime(0);
    EXPECT_EQ(timesToday(), "0") << "he is told without asking";
}

}  // namespace
