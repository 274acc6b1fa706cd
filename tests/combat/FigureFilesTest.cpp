// What the fights ask of the figures in the sample content: a clip or a limb that is missing would only be seen.
#include <set>

#include "Stage.h"
#include "actors/ModelManager.h"
#include "core/typeParser.h"
#include "data/Effects.h"
#include "data/Monsters.h"
#include "data/Skills.h"
#include "engine/ClipPlayer.h"

namespace {

class FigureFiles : public Stage {
protected:
    static void ExpectLimbs(const engine::Node& figure, std::initializer_list<const char*> limbs) {
        // Names each limb that is missing instead of stopping at the first.
        for (const char* limb : limbs) EXPECT_TRUE(figure.Find(limb)) << figure.name << " has no " << limb;
    }
};

// The skills a monster can come to use: its plain one from SkillB, and those that the rules of its
// plan call. With SkillB "5" and a plan of two rules, of which one leads to skill 7 and the other
// to no skill, that gives {5, 7}. A monster without a plan keeps the plain one, rules that don't
// exist are skipped, and the set drops duplicates.
std::set<int> SkillsOf(const AMonsterDataClient& row) {
    std::set<int> skills{typeParser::intParse(row.SkillB)};
    const struct_aiplane* const plan = TemplateAIPlane::Instance().GetAIPlane(typeParser::intParse(row.SkillA));
    for (const int id : typeParser::StringToArray(plan ? plan->conditions : "", ',')) {
        const struct_ai* const rule = TemplateAI::Instance().GetAI(id);
        if (rule && rule->to_event == "skill") skills.insert(rule->event_num);
    }
    return skills;
}

TEST_F(FigureFiles, OfMonstersHaveAClipForEachBlowAndTheLimbsThatThingsHangOn) {
    for (const AMonsterDataClient& row : TemplateMonster::Instance()) {
        // Adds the model's name to each failure below, as the clip alone wouldn't tell whose it
        // is.
        SCOPED_TRACE(row.MonsterModel);
        const Node model = engine::LoadTemplate("Prefabs/Monster/" + row.MonsterModel);
        ASSERT_TRUE(model);
        ExpectLimbs(*model, {"bati", "monster_bullet_BornPoint", "Bip01 HeadNub"});
        if (row.MonsterType == TYPE_MONSTER::Tower) ExpectLimbs(*model, {"AttackPoint"});
        const auto clips = model->Child(0)->Get<engine::ClipPlayer>();
        ASSERT_TRUE(clips);
        for (const char* clip : {"idle", "walk", "beating", "death", "xuanyun"}) EXPECT_TRUE(clips->Has(clip)) << clip;
        // Monsters that don't attack still need the limbs and the common clips, but no skills.
        if (row.IfAttack == 0) continue;
        for (const int id : SkillsOf(row)) {
            const MonsterSkillStruct* const skill = TemplateMonsterSkill::Instance().GetMonsterSkillByID(id);
            ASSERT_TRUE(skill) << id;
            // The clip has to last beyond the latest of the skill's delays, or it would be over
            // before the last blow lands.
            EXPECT_GT(clips->Length(skill->iActionName), std::ranges::max(skill->fAttackDealy)) << skill->iActionName;
        }
    }
}

TEST_F(FigureFiles, OfPlayersHaveAClipForEachStrikeThatLastsAsLongAsIt) {
    struct Clip {
        int profession;
        const char* name;
        float seconds;
    };
    // The strikes whose length matters, in seconds. A new clip for a player has to keep to these
    // within 0.002 s.
    constexpr Clip wanted[]{
        {1, "attack1", 0.567f},  {1, "attack2", 0.333f}, {1, "attack3", 0.733f}, {1, "attack4", 1.1f},
        {1, "skill_e", 1.5f},    {1, "skill_d", 3.5f},   {1, "skill_c", 1.667f}, {1, "skill_b2", 0.233f},
        {1, "skill_b1", 0.333f}, {2, "attack1", 0.6f},   {2, "attack2", 0.567f}, {2, "attack3", 0.933f},
        {2, "attack4", 0.967f},  {2, "skill_e", 1.667f}, {2, "skill_d", 2.333f}, {2, "skill_f", 0.883f},
        {2, "skill_c", 1.367f},  {3, "attack1", 0.6f},   {3, "attack2", 0.433f}, {3, "attack3", 0.733f},
        {3, "attack4", 1.033f},  {1, "dodge", 0.533f},   {2, "dodge", 0.533f},   {3, "dodge", 0.533f},
    };
    // For these it is enough that they exist, whatever their length, and all three professions
    // need them.
    constexpr const char* others[]{"idle",     "idle_battle", "slowrun",     "fastrun",        "beating", "beating1",
                                   "beating2", "death",       "run_to_idle", "attack_to_idle", "xuanyun"};
    // Indexed by the profession itself, which starts at 1, so the first entry is just a filler.
    constexpr const char* hand[]{"", "Bip01 R Finger1", "player_02_C_01_skill_c_3", "Bip01 R Finger1"};
    for (int profession = 1; profession <= 3; ++profession) {
        const Node fighter = ModelManager::CreatePeople(profession);
        ASSERT_TRUE(fighter);
        ExpectLimbs(*fighter, {"bati", "Bip01 HeadNub", hand[profession]});
        const auto clips = fighter->GetBelow<engine::ClipPlayer>();
        for (const char* name : others) EXPECT_TRUE(clips->Has(name)) << profession << name;
        for (const Clip& clip : wanted) {
            // The table holds the clips of all professions together, so those of the other two are
            // passed over.
            if (clip.profession != profession) continue;
            EXPECT_NEAR(clips->Length(clip.name), clip.seconds, 0.002f) << profession << clip.name;
        }
    }
}

}  // namespace
