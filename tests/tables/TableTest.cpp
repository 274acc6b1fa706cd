// How tables are read, also damaged ones.
#include "tables/Table.h"

#include <gtest/gtest.h>

#include <fmt/ranges.h>

#include <filesystem>

#include "LogCapture.h"
#include "core/GameConfig.h"
#include "data/Effects.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "data/Monsters.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "tables/Steps.h"
#include "tables/TableTexts.h"
#include "tables/TemplateManager.h"

namespace {

class Tables : public testing::Test {
protected:
    Tables() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Set("lang", "enus");
        GameConfig::Set("gameid", "1");
        GameConfig::Set("deploy", "dev");  // from what was downloaded
        GameConfig::Init();
        DataManager::TableDatas().clear();
    }
    ~Tables() override {
        GameConfig::Set("deploy", "local");
        DataManager::TableDatas().clear();
    }

    static std::string Cells(std::string_view line) {
        const Row row(line, "table", 1);
        std::string cells;
        for (int column = 0; column < row.Count(); ++column) cells += fmt::format("({})", row[column]);
        return cells;
    }

    LogCapture log;
    DataSet data;
};

TEST_F(Tables, CellsAreSplitAtCommasUnlessTheyAreQuoted) {
    const struct {
        const char *line, *cells;
    } cases[] = {
        {"a,b,c", "(a)(b)(c)"},
        {"a,,c", "(a)()(c)"},
        {",a", "()(a)"},
        {",", "()"},
        {",,", "()()"},
        {"a,b,", "(a)(b)"},
        {"\"1,2\",x", "(1,2)(x)"},
        {"\"a\"\"b\"", "(a\"\"b)"},
        {"\"\"", "(\"\")"},
        {"a\"b,c", "(a\"b)(c)"},
        {"\"a\"b,c", "(a)(b)(c)"},
        {" a , b", "( a )( b)"},
        {"\"open,b", "(\"open)(b)"},
        {"\"a\"\"b,c", "(a)(\"b)(c)"},
    };
    for (const auto& [line, cells] : cases) EXPECT_EQ(Cells(line), cells) << line;
}

TEST_F(Tables, ABadCellEndsItsTableWithOneLineThatSaysWhere) {
    DataManager::TableDatas() = {{"MusicConfig", "id,file,detail\r\n1,a,x\r\n\r\n1,again,x\n2,b,x\nthree,c,x\n4,d,x\n"},
                                 {"NpcConfig", "id,model\n1,m\n"},
                                 {"BulletFaceConfig", "h\n1,a,0.5,1,\"1,2,x\",0,\"0,0,0\",0\n"}};
    LoadMusic(data);
    LoadNpc(data);
    LoadBulletFace(data);
    LoadAI(data);
    const auto& sounds = data.Of<TemplateMusic>();
    EXPECT_EQ(sounds.size(), 2u);
    EXPECT_EQ(sounds.GetMusicByID(1)->MusicFileName, "a");
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{
                               "MusicConfig:4:1: 1 is there already",
                               "MusicConfig:6:1: \"three\" is no number; the rest of the table isn't read",
                               "NpcConfig:2:3: the row ends before this column; the rest of the table isn't read",
                               "BulletFaceConfig:2:8: \"0\" is no place; the rest of the table isn't read",
                               "Table AIIdConfig not exist!!!!"}));
}

TEST_F(Tables, AMisspeltRuleAndAnItemWithFurtherPartsAreToldAndRead) {
    DataManager::TableDatas() = {{"AIIdConfig", "h\n1,hp,0.5,talk,1\n2,hpp,0.5,buf,3\n"},
                                 {"BulletFaceConfig", "h\n1,a,0.5,1,\"1,2,x,y\",0,\"0,0,0\",\"1,1,1\"\n"}};
    LoadAI(data);
    LoadBulletFace(data);
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"AIIdConfig:3:2: \"hpp\" is none of hp, hpdrop, hurt, attack",
                                                     "AIIdConfig:3:4: \"buf\" is none of skill, talk, buff",
                                                     "怪物配置表，主角被击反应配置有误: 1,2,x,y"}));
    EXPECT_EQ(data.Of<TemplateAI>().size(), 2u);
    EXPECT_EQ(data.Of<TemplateBulletFace>().size(), 1u);
    EXPECT_EQ(InBrackets("(1,-2,0.5)"), (engine::Vector3{1, -2, 0.5f}));
    EXPECT_THROW(InBrackets("1,-2,0.5"), std::invalid_argument);
}

TEST_F(Tables, TheirFolderTellsWhatExplainsEach) {
    const std::filesystem::path folder = std::filesystem::path(CONTENT) / "Configs";
    const std::string guide = engine::ReadFile(folder / "README.md").value();
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        std::string table = file.path().stem();
        for (const std::string_view variant : {"_En", "BT", "Tower"}) {
            if (table.ends_with(variant)) table.resize(table.size() - variant.size());
        }
        const bool isTable = file.path().extension() == ".csv";
        EXPECT_TRUE(!isTable || guide.find(table) != guide.npos) << table;
    }
}

TEST_F(Tables, AMistypedIdIsToldButNoHeader) {
    DataManager::TableDatas() = {{"LevelConfigA", "ID,chapter\n1O070,1\n"},
                                 {"LevelConfigATower", "ID,chapter\n"},
                                 {"CompositeConfig", "ID,gold\n,remark\n10o1,400,200102,1,120002,1\n"},
                                 {"TitleConfig", "ID\n1x,a,A,b,B,c,C,1,hp,5\n"},
                                 {"MonsterParamConfig", "ID\n1.5,2\n"}};
    LoadLevelA(data);
    LoadComposite(data);
    LoadTitle(data);
    LoadMonsterParam(data);
    EXPECT_EQ(log.Lines(),
              (std::vector<std::string>{
                  "LevelConfigA:2:1: \"1O070\" is no number", "CompositeConfig:3:1: \"10o1\" is no number",
                  "TitleConfig:2:1: \"1x\" is no number", "MonsterParamConfig:2:1: \"1.5\" is no number"}));
}

TEST_F(Tables, AnyExceptionEndsItsTableOnly) {
    DataManager::TableDatas() = {{"MusicConfig", "h\n1,a,x\n"}};
    EXPECT_FALSE(ReadRows({"MusicConfig"}, [](const Row&) -> bool { throw std::length_error("too much"); }));
    EXPECT_TRUE(log.Has("MusicConfig:2: too much; the rest of the table isn't read"));
}

TEST_F(Tables, AColumnFindsTheTextsOfItsOwnLoad) {
    DataSet::Publish(std::make_shared<DataSet>());
    DataManager::TableDatas() = {{"HelpConfig", "h\n1,n,N,1,i,1,t,T,0,0,queding,1\n"}};
    TemplateManager::LoadAtOnce();
    ASSERT_TRUE(TemplateHelp::Instance().Find(1));
    EXPECT_EQ(TemplateHelp::Instance().Find(1)->desc, "OK");
}

TEST_F(Tables, ADamagedPriceListLeavesTheOneBeforeIt) {
    const std::string first = "h\n1,30,4.99,a,0,60,0,0,d,1,1\n", second = "2,60,9.99,b,0,120,0,0,d,1,2\n";
    for (const std::string& list : {first + second, first + "2,60,much" + second}) {
        DataManager::TableDatas() = {{"PaymentConfig", list}};
        TemplateManager::LoadAtOnce();
        EXPECT_EQ(TemplatePayment::Instance().GetProductIdList(), (std::vector<std::string>{"a", "b"}));
    }
}

TEST_F(Tables, WhoKeepsARecordKeepsNoOther) {
    auto set = std::make_shared<DataSet>();
    const std::weak_ptr<DataSet> all = set;
    const auto kept = DataSet::Keep(set->Of<TemplateMusic>().Add(1, {1, "march"}));
    set.reset();
    EXPECT_TRUE(all.expired());
    EXPECT_EQ(kept->MusicFileName, "march");
}

TEST_F(Tables, RulesOfSingleTables) {
    const std::string tail = ",1,1,a,A,1,0,6,3,1,p,1,1,1,0.5,60,0,0,10,10,1,0,0,0,0,0,0,5,0,0,0,1,2,3\n";
    DataManager::TableDatas() = {
        {"LevelConfigA", "h\n10" + tail + "0" + tail + "11" + tail},
        {"LevelConfigATower", "h\n20,2" + tail.substr(2)},
        {"StrengthenConfig", "h\n0,1,phyatt,5,-1,0,1.5,2,phyatt,6,hp,7,2\n1\n2,1,nonsense,1,hp,2,\n"},
        {"LevelConfigCube", "h\n1,x,2,w,T1,1,w,1,0,T2,1,w,1,\n"},
        {"LevelConfigCubeTower", "h\n"},
        {"EquipConfig",
         "h\n1,a,A,0,2,0,1,1,d,D,i,0,0,0,1,1,1,5,0,0,0,0,0,0,0,0,3|5,-1,0\n"
         "2,a,A,0,2,0,1,1,d,D,i,0,0,0,1,1,1,9,0,0,0,0,0,0,0,0,3||5,7|8,0\n3,a\n"},
        {"MonsterParamConfig", "h\n,bosses\n1,2,3,4,5,6,7,8,9,10,11,12,13,14,15\n"}};
    LoadLevelA(data);
    LoadStrength(data);
    LoadLevelCube(data);
    LoadEquip(data);
    LoadMonsterParam(data);
    EXPECT_TRUE(data.Of<AMonsterParamLoader>().OnGetData(1, 2)) << "a remark needs no further cells";
    EXPECT_TRUE(data.Of<TemplateLevelA>().GetLevelAByID(10));
    EXPECT_FALSE(data.Of<TemplateLevelA>().GetLevelAByID(11)) << "an id below 1 ends its file";
    EXPECT_TRUE(data.Of<TemplateLevelA>().GetLevelAByID(20)) << "but not the next one";
    EXPECT_EQ(data.Of<TemplateLevelCube>().GetLevelCubeByID(1)->unLockRule.size(), 2u);
    EXPECT_EQ(data.Of<TemplateLevelCube>().GetLevelCubeByID(1)->unLockRulePara.size(), 1u);
    // A second first piece of a kind ends the table, though it is in the catalogue.
    const auto& items = data.Of<APropDataLoader>();
    EXPECT_EQ(items.GetEquipBaseParamValue(1, EEquipType::weapon, EPropQuality::Green, "phyatt"), 5);
    EXPECT_EQ(items.Find<AEquipContent>(1)->m_lDiamonds, (std::vector<int>{3, 5}));
    EXPECT_EQ(items.Find<AEquipContent>(2)->m_lDiamonds, (std::vector<int>{3}));
}

TEST_F(Tables, AReloadTakesNothingAwayUntilItIsComplete) {
    GameConfig::Set("deploy", "local");
    GameConfig::Init();
    engine::World world;
    TemplateManager::LoadStartUpSet();
    EXPECT_EQ(TemplateLocalText::GetText("queding"), "OK");
    TemplateManager& manager = TemplateManager::Instance();
    const auto load = [&] {
        int frames = 0;
        for (manager.AttachExcel(); !manager.IsComplete(); ++frames) world.Frame(0.02);
        return frames;
    };
    EXPECT_EQ(load(), 74);
    const auto kept = DataSet::Keep(APropDataLoader::Instance().FindContentByContentID(100001));
    ASSERT_TRUE(kept);

    GameConfig::Set("deploy", "dev");
    GameConfig::Init();
    DataManager::TableDatas() = {{"MusicConfig", "h\n7,new,x\n"}};
    manager.AttachExcel();
    for (int frame = 0; frame < 73; ++frame) {
        world.Frame(0.02);
        ASSERT_TRUE(APropDataLoader::Instance().FindContentByContentID(100001)) << frame;
        ASSERT_FALSE(manager.IsComplete());
    }
    world.Frame(0.02);
    EXPECT_TRUE(manager.IsComplete());
    EXPECT_FALSE(APropDataLoader::Instance().FindContentByContentID(100001));
    EXPECT_EQ(TemplateMusic::Instance().size(), 1u);
    EXPECT_EQ(kept->m_sName, "Armour Rune") << "who keeps a record keeps it whole";
    EXPECT_EQ(TemplateLocalText::GetText("queding"), "OK") << "the texts always come with the game";
}

}  // namespace
