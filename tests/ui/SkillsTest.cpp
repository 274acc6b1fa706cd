// How skills grow, and the screen that tells of it.
#include "ScreenStage.h"
#include "model/SkillGrowth.h"
#include "protocol/skills.h"
#include "results/GrowthEvents.h"

using namespace ParamNameDefs;

namespace {

// Tests here either call the growth calculations directly with a skill made by SkillWith, or give
// the avatar skills through Learn and read the skill screen. The constructor removes what the
// avatar had learned and sets level, gold and points, so a test starts from known numbers. Server
// updates go to the component first; an open screen is then told by an event.
class Skills : public ScreenStage {
protected:
    Skills() {
        me.skillComponentClient = {};
        SetParams(20, 100000, 1000);
    }

    void SetParams(int level, std::int64_t gold, int skillPoints) {
        me.SetParamValue(Level, level);
        me.SetParamValue(Gold, gold);
        me.SetParamValue(SkillPoint, skillPoints);
    }
    // Updates add up: learning 2 and then 1 leaves the avatar with both. The caller has to choose
    // steps that fit quality and level, as explained at SkillWith.
    void Learn(int id, int quality = 1, int level = 1, int steps = 0) {
        me.skillComponentClient.OnReceiveSkillUpdate({{{id, quality, level, steps, 0}}});
    }
    bool IsUsable(const char* button) const { return At(button)->Get<engine::Collider>()->IsEnabled(); }
    // Counts from zero, while the rows begin at child 1 of the table.
    Node Row(int number) const { return At("Tabs_eqlist")->Child(number + 1); }
};

// Steps are counted over all qualities, ten levels to a quality: (quality - 1) * 10 + level - 1.
// Quality 1 at level 10 has 9 and quality 6 at level 10 has 59. Nothing here checks that, so
// callers must keep the three in agreement.
ASkill SkillWith(int quality, int level, int steps) {
    ASkill skill(1);
    skill.quality = EPropQuality(quality);
    skill.level = level;
    skill.strenSuccessTimes = steps;
    return skill;
}

TEST_F(Skills, EachStepCostsMoreAndNoPriceOverflows) {
    EXPECT_EQ(StaticFuns::CalCost(100, 0, 1.5f), 600);
    EXPECT_EQ(StaticFuns::CalCost(100, 1, 1), 900);
    // A sum that had wrapped round to a negative number would fail here.
    EXPECT_GT(StaticFuns::CalCost(1e9f, 1000, 4), 2'000'000'000);
    EXPECT_TRUE(StaticFuns::UseForGuideTemp(4711)) << "unknown";
    EXPECT_FALSE(StaticFuns::UseForGuideTemp(1));
}

TEST_F(Skills, StepsGoAsFarAsTheAvatarsLevelAllowsAndOnIntoTheNextQuality) {
    // The avatar's level is the limit, so a skill at level 1 gets 10 - 1 = 9 steps. At level 10 it
    // has caught up with him and gets none.
    const SkillSteps nine = StaticFuns::CalUtmostCost(SkillWith(1, 1, 0), 10);
    EXPECT_EQ(nine.count, 9);
    EXPECT_EQ(nine.skill.level, 10);
    EXPECT_EQ(StaticFuns::CalUtmostCost(SkillWith(1, 10, 9), 10).count, 0);

    // Level 10 of the first quality counts as 10 in total. The first step leads to level 1 of
    // Blue, the second to level 2, which is 12 and the limit.
    const SkillSteps two = StaticFuns::CalUtmostCost(SkillWith(1, 10, 9), 12);
    EXPECT_EQ(two.count, 2);
    EXPECT_EQ(two.skill.quality, EPropQuality::Blue);
    EXPECT_EQ(two.skill.level, 2);
    // The step into a quality costs what the old one asks for, and by itself what the new one does.
    EXPECT_EQ(two.gold, StaticFuns::CalCost(2000, 9, 0.5f) + StaticFuns::CalCost(2000, 10, 0.6f));
    EXPECT_EQ(StaticFuns::NextStep(SkillWith(1, 10, 9)).gold, StaticFuns::CalCost(2000, 9, 0.6f));
    // With level 11 as the limit the run is a single step into the new quality. It then takes the
    // factor 0.6, as NextStep does, and not the 0.5 that the same step has within the longer run.
    EXPECT_EQ(StaticFuns::CalUtmostCost(SkillWith(1, 10, 9), 11).gold, StaticFuns::CalCost(2000, 9, 0.6f))
        << "one step has one price";

    // Quality 6 at level 10 is the end. An avatar of level 100 doesn't change that.
    EXPECT_EQ(StaticFuns::NextStep(SkillWith(6, 10, 59)).count, 0);
    EXPECT_EQ(StaticFuns::CalUtmostCost(SkillWith(6, 10, 59), 100).count, 0);
}

TEST_F(Skills, TheOwnOnesComeFirstThenThoseToBeLearned) {
    Learn(2);
    // Quality 2, level 3 is shown as 10 + 3 = 13, in the colour of its quality.
    Learn(1, 2, 3, 12);
    Open(E_UISKILL);
    EXPECT_EQ(Texts("Tabs_eqlist", "Eq_name"),
              (std::vector<std::string>{"[ffffff]Five Blows[-]", "[7ee070]Leap Strike[-]", "[ffffff]Whirl[-]",
                                        "[ffffff]Tornado[-]"}));
    EXPECT_EQ(Texts("Tabs_eqlist", "Eq_level")[1], "[7ee070]Level 13[-]");
    EXPECT_EQ(Texts("Tabs_eqlist", "Eq_level")[2], "[ffffff]not yours yet[-]");
    EXPECT_TRUE(IsShown("Tab01_xiulian"));

    // Row 2 is the first one not learned yet. Choosing it hides the part for raising a skill and
    // names the level needed to learn it.
    SendClick(*Row(2));
    EXPECT_FALSE(IsShown("Tab01_xiulian"));
    EXPECT_EQ(TextAt("SK_CD"), "[ff0000]Needs level 10[-]");
    EXPECT_EQ(TextAt("SK_MP"), "Mana 40");
    EXPECT_EQ(TextAt("SK_level"), "[ffffff]not yours yet[-]");
}

TEST_F(Skills, ButtonsAndMarksSayWhatThePlayerCanPayFor) {
    struct Case {
        int level, gold, points;
        bool canGrow;
        const char *goldText, *pointText;
    };
    Learn(1);  // the first step takes 4000 gold and 2 points
    // One case that can just be paid, then one with a point too few, one with a gold piece too
    // few, and one where the avatar's level 1 stops a skill of level 1. The price that falls short
    // turns red; the level is explained in Limit instead.
    for (const Case& each : {Case{20, 4000, 2, true, "4000", "2"}, Case{20, 4000, 1, false, "4000", "[ff0033]2"},
                             Case{20, 3999, 2, false, "[ff0033]4000", "2"}, Case{1, 4000, 2, false, "4000", "2"}}) {
        SetParams(each.level, each.gold, each.points);
        Open(E_UISKILL);
        EXPECT_EQ(TextAt("SK_needGold"), each.goldText);
        EXPECT_EQ(TextAt("SK_needSkillPoint"), each.pointText);
        EXPECT_EQ(IsUsable("But_qianghua_btn"), each.canGrow) << each.level << " " << each.gold;
        // The mark in the row and the button must agree, or the list would promise a step that
        // can't be taken.
        EXPECT_EQ(Row(0)->Find("Sprite_keshengji", true)->IsActive(), each.canGrow);
        EXPECT_EQ(TextAt("Limit"), each.level == 1 ? "Reach level 2 to raise it further." : "");
    }
}

TEST_F(Skills, AStepShowsAtOnceWhatItBroughtWhicheverRowIsChosen) {
    Learn(1);
    Learn(2);
    Open(E_UISKILL);
    EXPECT_EQ(TextAt("SK_NowDetails"), "Leaps and strikes the ground. Damage 180%.");
    EXPECT_EQ(TextAt("SK_NextDetails"), "Leaps and strikes the ground. Damage 183%.");
    SendClick(*Row(1));
    // Skill 1 grows while the row of skill 2 is chosen, so the screen must go by the skill's
    // number and not by the choice. The last value adds to the 180%: 1.8 + 0.029998 is 182.9998%,
    // which has to be rounded to 183; cutting it off would show 182.
    me.skillComponentClient.OnReceiveSkillUpdate({{{1, 1, 2, 1, 0.029998f}}});  // a sum of fractions
    EventListener::Instance().DispatchEvent(EventDefs::SkillUpdate, GCSkillStrengthenResult::EResult::Success);
    Run(0.1f);
    EXPECT_EQ(Texts("Tabs_eqlist", "Eq_level")[0], "[ffffff]Level 2[-]");
    SendClick(*Row(0));
    EXPECT_EQ(TextAt("SK_NowDetails"), "Leaps and strikes the ground. Damage 183%.");
}

TEST_F(Skills, AtTheFinalLevelNothingIsLeftToPay) {
    Learn(1, 6, 10, 59);
    // More than enough of everything, so that the final level is the one thing left that can
    // switch the button off.
    SetParams(100, 2'000'000'000, 1'000'000);
    Open(E_UISKILL);
    EXPECT_EQ(TextAt("SK_Nextlevel"), "");
    EXPECT_EQ(TextAt("SK_NextDetails"), "");
    EXPECT_FALSE(IsShown("SK_needGold"));
    EXPECT_EQ(TextAt("Limit"), "This skill has reached its highest level.");
    EXPECT_FALSE(IsUsable("But_qianghua10_btn"));
}

}  // namespace
