// The game's own tables: all of them load without a complaint, and what they name exists.
#include <gtest/gtest.h>

#include <fmt/ranges.h>

#include <regex>
#include <set>

#include "LogCapture.h"
#include "combat/skills/Factory_Skill.h"
#include "core/GameConfig.h"
#include "data/Activities.h"
#include "data/Astral.h"
#include "data/Effects.h"
#include "data/Growth.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "data/Missions.h"
#include "data/Monsters.h"
#include "data/Payments.h"
#include "data/Recipes.h"
#include "data/Shops.h"
#include "data/Skills.h"
#include "data/Suits.h"
#include "data/Texts.h"
#include "data/Vip.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "model/AMissionComponent.h"
#include "model/MissionText.h"
#include "startup/Startup.h"
#include "tables/Steps.h"
#include "tables/Table.h"
#include "tables/TemplateManager.h"
#include "toolkit/UIWidget.h"

namespace {

struct Setting {
    const char *language, *gameId;
};
void PrintTo(const Setting& setting, std::ostream* out) { *out << setting.language << " " << setting.gameId; }

class GameData : public testing::TestWithParam<Setting> {
protected:
    GameData() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Set("lang", GetParam().language);
        GameConfig::Set("gameid", GetParam().gameId);
        GameConfig::Init();
        TemplateManager::LoadStartUpSet();
        TemplateManager::LoadAtOnce();
    }

    template <class Found>
    void Expect(const Found& found, std::string_view from, std::int64_t id, std::string_view what) {
        if (!found) missing.push_back(fmt::format("{} names {} {}, which isn't there", from, what, id));
    }
    void ExpectItem(std::string_view from, std::int64_t id) {
        Expect(APropDataLoader::Instance().FindContentByContentID(id), from, id, "item");
    }
    /// Numbers with something between them; what is below 1 stands for nothing.
    template <class Find>
    void ExpectAll(std::string_view from, std::string_view text, char separator, std::string_view what,
                   const Find& find) {
        for (const std::string_view part : Split(text, separator)) {
            const int id = Tolerant(part);
            if (id > 0) Expect(find(id), from, id, what);
        }
    }

    LogCapture log;
    std::vector<std::string> missing;
};

TEST_P(GameData, LoadsWithoutAComplaint) { EXPECT_EQ(fmt::format("{}", fmt::join(log.Lines(), "\n")), ""); }

TEST_P(GameData, NamesOnlyWhatExists) {
    const auto& levels = TemplateLevelA::Instance();
    const auto& monsters = TemplateMonster::Instance();
    const auto& monsterSkills = TemplateMonsterSkill::Instance();
    const auto& effects = TemplateEffect::Instance();
    const auto& sounds = TemplateMusic::Instance();
    const auto& mounts = TemplateMountInfo::Instance();
    const auto& npcs = ANpcDataLoader::Instance();

    for (const auto& item : APropDataLoader::Instance().All()) {
        const std::string from = fmt::format("item {}", item->m_iContentID);
        if (item->m_targetLevelID > 0)
            Expect(levels.GetLevelAByID(item->m_targetLevelID), from, item->m_targetLevelID, "level");
        const auto* const equip = dynamic_cast<const AEquipContent*>(item.get());
        if (!equip) continue;
        for (const int kind : equip->m_lDiamonds) {
            Expect(APropDataLoader::Instance().GetTypedDiamonds(kind), from, kind, "gem kind");
        }
        for (const int model : equip->m_lModels) {
            if (model > 0) Expect(mounts.GetMountItemById(model), from, model, "model");
        }
    }
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(0)) {
        const std::string from = fmt::format("outfit {}", suit->contentID);
        ExpectItem(from, suit->propId);
        for (const auto& [item, count] : suit->lValidateNeededItem) ExpectItem(from, item);
        if (suit->mainWeaponId > 0)
            Expect(mounts.GetMountItemById(suit->mainWeaponId), from, suit->mainWeaponId, "model");
    }
    for (const auto& recipe : ACompositeLoader::Instance().GetCompositeDatas()) {
        const std::string from = fmt::format("recipe {}", recipe.contentID);
        ExpectItem(from, recipe.gainedItemID);
        for (const auto& [item, count] : recipe.neededItems) ExpectItem(from, item);
    }

    for (const LevelAStruct& level : levels.GetLevelDic()) {
        const std::string from = fmt::format("level {}", level.levelAID);
        if (level.preLevelID > 0) Expect(levels.GetLevelAByID(level.preLevelID), from, level.preLevelID, "level");
        const LevelBStruct* const layout = TemplateLevelB::Instance().GetLevelBByID(level.levelAMapConfig);
        Expect(layout, from, level.levelAMapConfig, "layout");
        for (const int item : {level.dropItem1, level.dropItem2, level.dropItem3}) {
            if (item > 0) ExpectItem(from, item);
        }
        if (level.levelABattleStyle <= 3) {
            const int chapter = level.levelAMainLevelID;
            Expect(TemplateMainLevel::Instance().GetMainLevelData(chapter), from, chapter, "chapter");
        }
        for (std::size_t map = 0; layout && map < layout->levelBMapID.size(); ++map) {
            Expect(TemplateLevelMap::Instance().GetLevelMapByID(layout->levelBMapID[map]), from,
                   layout->levelBMapID[map], "map");
            const int areasId = layout->levelBCreateEnemyID[map];
            const LevelCubeStruct* const areas = TemplateLevelCube::Instance().GetLevelCubeByID(areasId);
            Expect(areas, from, areasId, "areas");
            for (std::size_t area = 0; areas && area < areas->cubeEvent.size(); ++area) {
                const auto events = Split(areas->cubeEvent[area], '|'), values = Split(areas->cubeEventPara[area], '|');
                ASSERT_EQ(events.size(), values.size()) << "areas " << areasId;
                for (std::size_t event = 0; event < events.size(); ++event) {
                    if (events[event] != "2") continue;
                    const int wavesId = Tolerant(values[event]);
                    const LevelCStruct* const waves = TemplateLevelC::Instance().GetLevelCByID(wavesId);
                    Expect(waves, from, wavesId, "waves");
                    if (!waves) continue;
                    EXPECT_EQ(waves->iWaveCount, int(waves->iMonsterIdCount.size())) << "waves " << wavesId;
                    for (const std::string& groups : waves->iMonsterIdCount) {
                        std::set<int> kinds;
                        for (const std::string_view group : Split(groups, '|')) {
                            const int id = Tolerant(Split(group, ',').front());
                            const AMonsterDataClient* const monster = monsters.GetMonsterByID(id);
                            Expect(monster, from, id, "monster");
                            const bool isFriendly = monster && monster->MonsterType == TYPE_MONSTER::Pet;
                            EXPECT_TRUE(kinds.insert(id).second && !isFriendly)
                                << "waves " << wavesId << " may never end because of monster " << id;
                        }
                    }
                }
            }
        }
    }
    for (const auto& floor : ATowerEndlessDataLoader::Instance()) {
        Expect(levels.GetLevelAByID(floor.levelID), fmt::format("floor {}", floor.id), floor.levelID, "level");
    }
    for (const LevelMapStruct& map : TemplateLevelMap::Instance()) {
        for (const int sound : map.BackgroundMusicID) {
            Expect(sounds.GetMusicByID(sound), "map " + map.MapName, sound, "sound");
        }
    }

    for (const auto& monster : monsters) {
        const std::string from = fmt::format("monster {}", monster.contentID);
        Expect(AMonsterParamLoader::Instance().OnGetData(monster.paramType, 1), from, monster.paramType, "stats");
        ExpectAll(from, monster.SkillA, ',', "plan", [](int id) { return TemplateAIPlane::Instance().GetAIPlane(id); });
        ExpectAll(from, monster.SkillB, ',', "skill", [&](int id) { return monsterSkills.GetMonsterSkillByID(id); });
        Expect(effects.GetEffectByID(monster.BeatingEffect), from, monster.BeatingEffect, "effect");
        for (const int sound : monster.liDeathMusic) Expect(sounds.GetMusicByID(sound), from, sound, "sound");
    }
    for (const auto& plan : TemplateAIPlane::Instance()) {
        ExpectAll(fmt::format("plan {}", plan.id), plan.conditions, ',', "condition",
                  [](int id) { return TemplateAI::Instance().GetAI(id); });
    }
    for (const auto& rule : TemplateAI::Instance()) {
        const std::string from = fmt::format("condition {}", rule.id);
        if (rule.to_event == "skill")
            Expect(monsterSkills.GetMonsterSkillByID(rule.event_num), from, rule.event_num, "skill");
        if (rule.to_event == "talk")
            Expect(TemplateMonsterTalk::Instance().Find(rule.event_num), from, rule.event_num, "talk");
        if (rule.to_event == "buff")
            Expect(ABuffDataLoader::Instance().Find(rule.event_num), from, rule.event_num, "buff");
    }
    for (const auto& [id, skill] : monsterSkills.mMonsterSkillDic) {
        const std::string from = fmt::format("skill {}", id);
        ExpectAll(from, skill->iSkillEffectID, '|', "effect",
                  [&](int effect) { return effects.GetEffectByID(effect); });
        const int bullet = skill->iBulletID;
        const bool hasBullet =
            skill->iSkillType == SkillType::BULLET ? bool(TemplateBullet::Instance().Find(bullet))
            : skill->iSkillType == SkillType::CALL ? bool(TemplateBulletCall::Instance().Find(bullet))
            : skill->iSkillType == SkillType::FACE ? bool(TemplateBulletFace::Instance().Find(bullet))
            : skill->iSkillType == SkillType::FALL ? bool(TemplateBulletFall::Instance().Find(bullet))
                                                   : bullet <= 0 || TemplateBulletNormal::Instance().Find(bullet);
        Expect(hasBullet, from, bullet, "bullet");
        const std::size_t hits = std::size_t(skill->iAttackCount);
        EXPECT_TRUE(skill->fAttackDealy.size() == hits && skill->iShape.size() == hits &&
                    skill->lfAttackLength.size() == hits && skill->liPlayerBackType.size() == hits)
            << from << " has hits without times, shapes, areas or reactions";
    }
    for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        if (skill->iOccupation <= 0) continue;
        const std::string from = fmt::format("skill {}", id);
        Expect(Factory_Skill::IsSkillOf(id, Occupation(skill->iOccupation)), from, id, "code");
        EXPECT_NE(std::ranges::find(skillButtons, skill->sButtonName), std::end(skillButtons))
            << from << " has no button " << skill->sButtonName;
    }
    for (const auto& call : TemplateBulletCall::Instance()) {
        for (const int monster : call.liMonsterID) {
            Expect(monsters.GetMonsterByID(monster), fmt::format("call {}", call.iID), monster, "monster");
        }
    }

    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        const std::string from = fmt::format("mission {}", mission.contentID);
        if (mission.premissionID > 0) {
            Expect(AMissionDataLoader::Instance().OnFindMissionDataByContentID(mission.premissionID), from,
                   mission.premissionID, "mission");
        }
        for (const int npc : {mission.receiveNPC, mission.completeNPC}) {
            if (npc > 0) Expect(npcs.OnFindNpcByNpcID(npc), from, npc, "townsman");
        }
        if (mission.missionConditionType == EMissionConditionType::killMonster) {
            Expect(monsters.GetMonsterByID(mission.targetID), from, mission.targetID, "monster");
            Expect(levels.GetLevelAByID(mission.levelID), from, mission.levelID, "level");
        }
        AMission taken(mission.contentID);
        for (const int level : mission.lDailyMissionTargetIDs) {
            if (level <= 0) continue;
            Expect(levels.GetLevelAByID(level), from, level, "level");
            taken.SetTargetID(level);
        }
        EXPECT_NE(StaticFuns::GetMissionDes(&taken, false), "") << from << " tells no goal";
        for (int slot = 0; slot < 4; ++slot) {
            for (unsigned profession = 1; profession <= 3; ++profession) {
                if (const int item = mission.GetRewardItemID(profession, slot); item > 0) ExpectItem(from, item);
            }
        }
    }
    for (const auto& npc : npcs) {
        Expect(TemplateNpc::Instance().GetNpc(npc.contentID), "townsman " + npc.npcName, npc.contentID, "kind");
    }

    const auto expectRewards = [&](const std::string& from, const ARewardData& rewards) {
        for (const auto& [item, count] : rewards.rewardItems) ExpectItem(from, item);
    };
    for (const auto& day : TemplateDailyCheck::Instance().checks)
        expectRewards(fmt::format("day {}", day.iDay), day.vipRewards);
    for (const auto& day : TemplateDailyCheck::Instance().signins)
        expectRewards(fmt::format("sign-in {}", day.iDay), day.vipRewards);
    for (const auto& gift : AOneDayGiftDataLoader::Instance())
        expectRewards(fmt::format("gift {}", gift.contentID), gift.lRewards);
    for (const auto& tier : APayPlusRewardLoader::Instance())
        expectRewards(fmt::format("payment {}", tier.id), tier.rewardData);
    for (const auto& item : APayFirstRewardDataLoader::Instance().m_vPay)
        ExpectItem("the first payment", item.productId);
    for (const auto& reward : AVipRewardDataLoader::Instance()) {
        for (const auto& [item, count] : reward.rewardList) ExpectItem(fmt::format("VIP reward {}", reward.id), item);
    }
    for (int level = 0; level <= 10; ++level) {
        const AVipData* const vip = AVipDataLoader::Instance().GetVipDataByVipLevel(level);
        ASSERT_TRUE(vip) << "VIP level " << level;
        Expect(AVipRewardDataLoader::Instance().GetVipData(vip->rewardID), fmt::format("VIP {}", level), vip->rewardID,
               "reward");
    }
    for (const auto& goods : ANormalShopDataLoader::Instance().AllData())
        ExpectItem(fmt::format("goods {}", goods.goodsID), goods.itemContentID);
    for (const auto& goods : ARandomShopLoader::Instance())
        ExpectItem(fmt::format("random goods {}", goods.goodsID), goods.itemContentID);
    for (const auto& goods : TemplateAstralShop::Instance().GetShopDatas()) {
        Expect(AAstralDataLoader::Instance().LookupAstralData(int(goods.iContentID)),
               fmt::format("astral goods {}", goods.iProductID), goods.iContentID, "star");
    }
    for (const int card : {1, 2})
        Expect(APayCouponLoader::Instance().OnGetData(card), "the card screen", card, "month card");

    EXPECT_EQ(fmt::format("{}", fmt::join(missing, "\n")), "");
}

TEST_P(GameData, GivesNoWorsePieceForALaterMission) {
    std::map<std::pair<unsigned, EEquipType>, int> latest;
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        for (const unsigned profession : {1u, 2u, 3u}) {
            const int item = mission.GetRewardItemID(profession, 0);
            const auto* const piece = APropDataLoader::Instance().Find<AEquipContent>(item);
            if (!piece) continue;
            const int worth =
                piece->m_iPhyAtt + piece->m_iPhyDef + piece->m_iSkillAtt + piece->m_iSkillDef + piece->m_iHp / 10;
            int& last = latest[{profession, piece->m_eEquipType}];
            EXPECT_GT(worth, last) << "mission " << mission.contentID << " gives " << item;
            last = worth;
        }
    }
    EXPECT_EQ(latest.size(), 3 * 6u);
}

TEST_P(GameData, HoldsWhatTheCodeNames) {
    for (const int item : {1001,   1002,   1004,   1005,   100001, 100002, 100003, 100004, 100005, 100006,
                           100150, 100160, 160001, 160002, 160003, 160006, 160031, 160033, 160052, 160054,
                           160055, 160056, 160057, 160058, 160059, 210001, 300205, 300501, 600126}) {
        ExpectItem("the code", item);
    }
    for (const int level : {10002, 10069, 10073, 10076, 11015, 60001}) {
        Expect(TemplateLevelA::Instance().GetLevelAByID(level), "the code", level, "level");
    }
    for (const int skill : {1, 2, 3, 4, 6, 7, 8, 9, 11, 12, 13, 14}) {
        Expect(ASkillDataLoader::Instance().LookupSkillByID(skill), "the code", skill, "skill");
    }
    for (const int suit : {1, 301, 1001})
        Expect(ASuitDataLoader::Instance().FindSuitDataByContent(suit), "the code", suit, "outfit");
    for (const int guide : {80001, 90001})
        Expect(TemplateNewGuide::Instance().GetNewGuideData(guide), "the code", guide, "guide");
    for (const int player : {10001, 10002, 10003})
        Expect(TemplatePlayerMusic::Instance().GetPlayerMusicByID(player), "the code", player, "player's sounds");
    Expect(TemplateLevelMap::Instance().GetLevelMapByID(10004), "the code", 10004, "map");
    for (int profession = 1; profession <= 3; ++profession) {
        for (int slot = 0; slot < 6; ++slot) {
            const int stat =
                APropDataLoader::Instance().GetEquipBaseParamValue(profession, EEquipType(slot), EPropQuality::Red16,
                                                                   slot == 0 || slot == 3 ? "phyatt"
                                                                   : slot == 1            ? "skiatt"
                                                                                          : "hp");
            EXPECT_GT(stat, 0) << "profession " << profession << ", slot " << slot;
        }
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(missing, "\n")), "");
}

/// The files below that folder with one of these endings.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, const std::set<std::string>& endings) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (endings.contains(entry.path().extension())) files.push_back(entry.path());
    }
    return files;
}

TEST_P(GameData, HasATextForEachKeyInCodeAndLayouts) {
    const auto& texts = TemplateLocalText::Instance().dicTexts;
    int found = 0;
    const auto expectText = [&](const std::string& key, const std::filesystem::path& from) {
        ++found;
        if (!texts.contains(key)) missing.push_back(from.filename().string() + " names the text " + key);
    };

    // What is put together from parts isn't seen here.
    const std::regex call(R"re(\b(?:GetText|Format|Text|Ask|CommonTip|PlayerTip|)re"
                          R"re(TellAndReturnToLogin|SystemTipEvent)\()re"
                          R"re((?:TIPTYPE::\w+, *)?((?:[^"(),;{}]*"[\w:]+")+) *[,)])re");
    const std::regex word(R"re("([\w:]+)")re");
    const std::filesystem::path sources = std::filesystem::path(CONTRACT).parent_path();
    for (const std::filesystem::path& file : FilesIn(sources, {".h", ".cpp"})) {
        const std::string code = engine::ReadFile(file).value();
        for (std::sregex_iterator each(code.begin(), code.end(), call), end; each != end; ++each) {
            const std::string keys = each->str(1);
            for (std::sregex_iterator key(keys.begin(), keys.end(), word); key != end; ++key)
                expectText(key->str(1), file);
        }
    }
    EXPECT_GT(found, 80);

    found = 0;
    engine::World world;
    RegisterGame();
    std::filesystem::path shown;
    UILabel::translate = [&](const std::string& key) {
        expectText(key, shown);
        return key;
    };
    for (const std::filesystem::path& file : FilesIn(std::filesystem::path(CONTENT) / "Prefabs/UI", {".xml"})) {
        if (file.parent_path().filename() == "Parts") continue;  // each stands in a layout
        shown = file;
        const engine::Ref<engine::Node> layout = engine::LoadTemplate("Prefabs/UI/" + file.stem().string());
        ASSERT_TRUE(layout) << file;
        for (const engine::Ref<UILabel>& label : engine::Instantiate(layout)->GetAllBelow<UILabel>(true)) {
            for (engine::Ref<engine::Node> node = label->node; node; node = node->Parent()) node->SetActive(true);
        }
    }
    UILabel::translate = nullptr;
    EXPECT_GT(found, 100);
    EXPECT_EQ(fmt::format("{}", fmt::join(missing, "\n")), "");
}

INSTANTIATE_TEST_SUITE_P(Editions, GameData,
                         testing::Values(Setting{"enus", "1"}, Setting{"zhcn", "1"}, Setting{"enus", "201"}),
                         [](const auto& info) { return std::string(info.param.language) + info.param.gameId; });

}  // namespace
