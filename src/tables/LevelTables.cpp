/*
 * Fills the stores for levels, their chapters, layouts, areas and waves, and for tower floors,
 * maps, sounds, townsmen and mounts. A format covers the columns with a fixed place, and simple
 * tables pass straight through ReadInto under the key it is given. Where a row ends in repeated
 * groups or has arrays in the middle, the lambda of the loader reads those cells and then adds the
 * record. The format and the loader of such a table have to agree on where the fixed columns end.
 * The loaders share nothing but the DataSet.
 */
#include "data/Levels.h"
#include "data/Maps.h"
#include "engine/Log.h"
#include "tables/Steps.h"
#include "tables/Table.h"

namespace {

using Level = LevelAStruct;
// Names two files divided by '|', whose rows share one layout and end up in one store, so ids must
// differ across both. Columns 22, 24, 26 and 30 are not read. LoadLevelA uses this format through
// Parse, not through Read.
const TableFormat<Level> levels{"LevelConfigA|LevelConfigATower",
                                {{rowId, &Level::levelAID},
                                 {1, &Level::levelAMainLevelID},
                                 {2, &Level::levelASubLevelID},
                                 {3, &Level::levelASubLevelName, English{4}},
                                 {5, &Level::avatarLevel},
                                 {6, &Level::preLevelID},
                                 {7, &Level::levelALevelCost},
                                 {8, &Level::levelAMaxCompleteTimes},
                                 {9, &Level::levelAMapConfig},
                                 {10, &Level::levelAPictureShow},
                                 {11, &Level::levelABattleStyle},
                                 {12, &Level::levelAConditionOfVectory},
                                 {13, &Level::levelAExpectedContinuousAttack},
                                 {14, &Level::levelAExpectedBloodReduce},
                                 {15, &Level::levelAExpectedTimeToAccess},
                                 {16, &Level::levelAIsHasLimitedTime},
                                 {17, &Level::levelALimitedTime},
                                 {18, &Level::levelAFullExperience},
                                 {19, &Level::levelAFullMoney},
                                 {20, &Level::levelAX},
                                 {21, &Level::levelARewardForStar1},
                                 {23, &Level::levelARewardForStar2},
                                 {25, &Level::levelARewardForStar3},
                                 {27, &Level::exceptedFightingCapacity},
                                 {28, &Level::guideTriggerID},
                                 {29, &Level::guideLevelBegin},
                                 {31, &Level::dropItem1},
                                 {32, &Level::dropItem2},
                                 {33, &Level::dropItem3}},
                                Repeated::IsLogged};

// template_ carries the underscore because the bare word is reserved in C++.
const TableFormat<MainLevel> chapters{
    "MainLevelConfig", {{0, &MainLevel::id}, {1, &MainLevel::name, English{2}}, {3, &MainLevel::template_}}};

// The three rewards have fixed places, each prop followed by its count from column 6 to 11, so no
// loop is needed to read them.
const TableFormat<LevelDStruct> chapterStars{"LevelConfigD",
                                             {{0, &LevelDStruct::levelDID},
                                              {1, &LevelDStruct::levelDMainLevelID},
                                              {2, &LevelDStruct::levelDStarCount},
                                              {3, &LevelDStruct::levelDRewardMoney},
                                              {4, &LevelDStruct::levelDRewardEXP},
                                              {5, &LevelDStruct::levelDX},
                                              {6, &LevelDStruct::levelDRewardProp1},
                                              {7, &LevelDStruct::levelDRewardProp1Count},
                                              {8, &LevelDStruct::levelDRewardProp2},
                                              {9, &LevelDStruct::levelDRewardProp2Count},
                                              {10, &LevelDStruct::levelDRewardProp3},
                                              {11, &LevelDStruct::levelDRewardProp3Count}},
                                             Repeated::IsLogged};

// The fixed part ends at column 3. LoadLevelB reads on from 4 and takes levelBMapTotal as the
// number of groups to expect.
const TableFormat<LevelBStruct> layouts{"LevelConfigB|LevelConfigBTower",
                                        {{0, &LevelBStruct::levelBID},
                                         {1, &LevelBStruct::levelBStyle},
                                         {2, &LevelBStruct::levelBMapTotal},
                                         {3, &LevelBStruct::levelName}},
                                        Repeated::IsLogged};

// Only the first four columns are fixed; LoadLevelCube sorts the cells from 4 on into lists by
// their position and does not use iAreaCount for it.
const TableFormat<LevelCubeStruct> areas{"LevelConfigCube|LevelConfigCubeTower",
                                         {{0, &LevelCubeStruct::iID},
                                          {1, &LevelCubeStruct::details},
                                          {2, &LevelCubeStruct::iAreaCount},
                                          {3, &LevelCubeStruct::allWalls}},
                                         Repeated::IsLogged};

// The groups of seven that LoadLevelC reads begin at column 6, right after these. A further fixed
// column would have to move that start as well.
const TableFormat<LevelCStruct> waves{"LevelConfigC|LevelConfigCTower",
                                      {{0, &LevelCStruct::iID},
                                       {1, &LevelCStruct::iDetails},
                                       {2, &LevelCStruct::iMonsterLevel},
                                       {3, &LevelCStruct::iRule},
                                       {4, &LevelCStruct::iWaveCount},
                                       {5, &LevelCStruct::iMaxMonsterCount}},
                                      Repeated::IsLogged};

// Both steps of the description apply to one field: the quotation marks come off, and column 5 is
// its English counterpart.
const TableFormat<ATowerEndlessData> floors{"TowerEndlessConfig",
                                            {{0, &ATowerEndlessData::id},
                                             {1, &ATowerEndlessData::levelID},
                                             {2, &ATowerEndlessData::minLevel},
                                             {3, &ATowerEndlessData::dropID},
                                             {4, &ATowerEndlessData::sDes, Unquoted, English{5}}}};

/// Three numbers up to 255, in quotation marks; fewer are none.
template <int LevelMapStruct::*... part>
void ReadLight(LevelMapStruct& map, std::string_view cell) {
    // The parts are views, so the unquoted text is kept in a variable that lives as long as they
    // are used.
    const std::string numbers = Unquoted(cell);
    const auto parts = Split(numbers, ',');
    std::size_t next = 0;
    // The fold over the comma runs from left to right, so next++ hands out the parts in the order
    // of the members: "255,128,0" sets R to 255, G to 128 and B to 0. With only two parts nothing
    // is written and the three fields keep their initial values; parts beyond the third are
    // ignored.
    if (parts.size() >= sizeof...(part)) (ReadCell(map.*part, parts[next++]), ...);
}

// The last column has a function in place of a field, because its one cell fills three fields of
// the record.
const TableFormat<LevelMapStruct> maps{"LevelConfigMap",
                                       {{0, &LevelMapStruct::MapID},
                                        {1, &LevelMapStruct::MapName},
                                        {2, &LevelMapStruct::BackgroundMusicID},
                                        {3, &LevelMapStruct::ShadowAngle},
                                        {4, &LevelMapStruct::Detail},
                                        {5, &LevelMapStruct::LightStren},
                                        {6, &LevelMapStruct::LightRange},
                                        {7, ReadLight<&LevelMapStruct::R, &LevelMapStruct::G, &LevelMapStruct::B>}},
                                       Repeated::IsLogged};

const TableFormat<MusicStruct> sounds{
    "MusicConfig",
    {{0, &MusicStruct::MusicID}, {1, &MusicStruct::MusicFileName}, {2, &MusicStruct::Detail}},
    Repeated::IsLogged};

// The gaps are arrays that LoadPlayerMusic reads: columns 3 to 7 for the attacks and 9 to 18 for
// the skills, each right after its number.
const TableFormat<PlayerMusicStruct> playerSounds{"PlayerMusicConfig",
                                                  {{0, &PlayerMusicStruct::PlayerID},
                                                   {1, &PlayerMusicStruct::PlayerName},
                                                   {2, &PlayerMusicStruct::NormalAttackNum},
                                                   {8, &PlayerMusicStruct::SkillNum},
                                                   {19, &PlayerMusicStruct::Beating},
                                                   {20, &PlayerMusicStruct::BeatingDown},
                                                   {21, &PlayerMusicStruct::Death},
                                                   {22, &PlayerMusicStruct::Dodge},
                                                   {23, &PlayerMusicStruct::walk1},
                                                   {24, &PlayerMusicStruct::walk2}},
                                                  Repeated::IsLogged};

// What is spoken goes through Localised, while the names of model and icon are taken as they
// stand, since they are keys and not text to show.
const TableFormat<struct_npc> townsmen{"NpcConfig",
                                       {{0, &struct_npc::Id},
                                        {1, &struct_npc::ModelName},
                                        {2, &struct_npc::NpcType},
                                        {3, &struct_npc::Talk, Localised},
                                        {4, &struct_npc::bAutoPath, IsNot0},
                                        {5, &struct_npc::sIconName},
                                        {6, &struct_npc::UIId}}};

const TableFormat<ANpcData> cityNpcs{"CityNpcConfig",
                                     {{0, &ANpcData::npcID},
                                      {1, &ANpcData::npcName, Localised},
                                      {2, &ANpcData::contentID},
                                      {3, &ANpcData::npcFuncID},
                                      {4, &ANpcData::cityID},
                                      {5, &ANpcData::npcPosition},
                                      {6, &ANpcData::sNpcTitle, Localised}}};

// Up to four groups of four cells follow from column 3 on; LoadMountInfo reads them.
const TableFormat<MountItem> mounts{"MountInfo",
                                    {{0, &MountItem::id}, {1, &MountItem::name}, {2, &MountItem::modelName}}};

// Strips quotation marks and square brackets wherever they stand and keeps the rest, so a quoted
// [1,0,2] becomes 1,0,2. The result is still text; no number is checked here.
std::string Vector(std::string_view cell) {
    std::string text(cell);
    std::erase_if(text, [](char letter) { return letter == '"' || letter == '[' || letter == ']'; });
    return text;
}

}  // namespace

// Goes through ReadRows and Parse by itself because the id decides, before the other columns are
// parsed, whether the row counts at all.
void LoadLevelA(DataSet& data) {
    ReadRows(levels.file, [&](const Row& row) {
        if (row.Id() < 1) return false;  // ends its file, not the next one
        // Add returns false for an id that is already there. That is only reported, in the way the
        // format asks for, and the reading goes on with the next row.
        if (!data.Of<TemplateLevelA>().Add(Parse(levels, row))) Report(levels.repeated, row);
        return true;
    });
}

void LoadMainLevel(DataSet& data) { ReadInto(data.Of<TemplateMainLevel>(), chapters, &MainLevel::id); }
void LoadLevelD(DataSet& data) { ReadInto(data.Of<TemplateLevelD>(), chapterStars, &LevelDStruct::levelDID); }

// Adds to the fixed columns one group of four cells for each map of the layout.
void LoadLevelB(DataSet& data) {
    Read(layouts, [&](LevelBStruct& layout, const Row& row) {
        for (int map = 0; map < layout.levelBMapTotal; ++map) {
            // Map 0 has columns 4 to 7 and map 1 has 8 to 11. The four lists are parallel: the
            // same index means the same map, so each pass must add to all of them. With a total of
            // 0 they stay empty.
            const int first = 4 + 4 * map;
            layout.levelBMapID.push_back(row.Int(first));
            layout.levelBCreatePoint.push_back(row.Get<engine::Vector3>(first + 1));
            layout.levelBNextPoint.push_back(row.Get<engine::Vector3>(first + 2));
            layout.levelBCreateEnemyID.push_back(row.Int(first + 3));
        }
        return data.Of<TemplateLevelB>().Add(layout.levelBID, std::move(layout));
    });
}

// Areas are not stored as records but as five parallel lists, where index n in each belongs to
// area n.
void LoadLevelCube(DataSet& data) {
    Read(areas, [&](LevelCubeStruct& map, const Row& row) {
        // The order of these pointers is the order of the five cells of an area in the table;
        // swapping two would silently swap their contents.
        std::vector<std::string>* const lists[] = {&map.cubeTrigger, &map.cubeEvent, &map.cubeEventPara,
                                                   &map.unLockRule, &map.unLockRulePara};
        // May be negative for a row shorter than its fixed part. The loop then does not run, and
        // the test for more than 0 below keeps the remainder from being looked at.
        const int count = row.Count() - 4;
        // The remainder picks the list: cells 0 and 5 are triggers, 1 and 6 events, and so on.
        for (int cell = 0; cell < count; ++cell) lists[cell % 5]->emplace_back(row[4 + cell]);
        // With seven cells there is one whole area and two cells of another, so the first two
        // lists are one longer than the rest. That is logged with the column after the last cell,
        // counted from 1, and the map is added all the same.
        if (count > 0 && count % 5 != 0) {
            engine::log::Error("{}:{}:{}: the row ends within an area", row.file, row.line, row.Count() + 1);
        }
        return data.Of<TemplateLevelCube>().Add(map.iID, std::move(map));
    });
}

// Each group of seven cells is a wave, spread over parallel lists by its index.
void LoadLevelC(DataSet& data) {
    Read(waves, [&](LevelCStruct& area, const Row& row) {
        // The first wave has columns 6 to 12, the second 13 to 19. An empty first cell ends the
        // waves even if the row goes on, so filler at the end of a row makes no empty waves.
        for (int first = 6; row.Has(first) && !row[first].empty(); first += 7) {
            area.iMonsterIdCount.emplace_back(row[first]);
            area.iMonsterBornPoint.emplace_back(row[first + 1]);
            area.iMonsterBornPointRule.push_back(row.Int(first + 2));
            area.iMonsterMaxEveryGroup.emplace_back(row[first + 3]);
            area.iMonsterBornInterval.emplace_back(row[first + 4]);
            // The last wave needs no condition for another.
            if (row.Has(first + 5)) area.iMonsterNextCondition.emplace_back(row[first + 5]);
            // Tested apart from the condition, as a row may end between the two. Only the last
            // wave can lack them, so the indices of those before stay in line, but both lists can
            // be shorter than the number of waves.
            if (row.Has(first + 6)) area.iMonsterNextConditionPara.emplace_back(row[first + 6]);
        }
        return data.Of<TemplateLevelC>().Add(area.iID, std::move(area));
    });
}

void LoadEmocheng(DataSet& data) { ReadInto(data.Of<ATowerEndlessDataLoader>(), floors, &ATowerEndlessData::id); }

void LoadLevelMap(DataSet& data) { ReadInto(data.Of<TemplateLevelMap>(), maps, &LevelMapStruct::MapID); }
void LoadMusic(DataSet& data) { ReadInto(data.Of<TemplateMusic>(), sounds, &MusicStruct::MusicID); }

// Fills the two arrays that the format leaves out before the record is added.
void LoadPlayerMusic(DataSet& data) {
    Read(playerSounds, [&](PlayerMusicStruct& player, const Row& row) {
        // The five attack cells and ten skill cells are read whatever NormalAttackNum and SkillNum
        // say; each cell is itself a list of numbers. Attack 0 is at column 3 and skill 0 at 9, so
        // the last ones are at 7 and 18, just before the next fixed columns.
        for (int attack = 0; attack < 5; ++attack) player.NormalAttack[attack] = row.Get<std::vector<int>>(3 + attack);
        for (int skill = 0; skill < 10; ++skill) player.Skill[skill] = row.Get<std::vector<int>>(9 + skill);
        return data.Of<TemplatePlayerMusic>().Add(player.PlayerID, std::move(player));
    });
}

void LoadNpc(DataSet& data) { ReadInto(data.Of<TemplateNpc>(), townsmen, &struct_npc::Id); }
void LoadAllNpcs(DataSet& data) { ReadInto(data.Of<ANpcDataLoader>(), cityNpcs, &ANpcData::npcID); }

// Adds to each mount its places, which are a name and three vectors kept as text.
void LoadMountInfo(DataSet& data) {
    Read(mounts, [&](MountItem& model, const Row& row) {
        // Groups start at 3, 7, 11 and 15, so a mount has at most four places and nothing from
        // column 19 on is read.
        for (int column = 3; column < 19 && row.Has(column); column += 4) {
            const DummyInfo place{std::string(row[column]), Vector(row[column + 1]), Vector(row[column + 2]),
                                  Vector(row[column + 3])};
            // A name that is empty or "0" marks an unused place. It is left out without ending the
            // loop, so an index in dummyInfos need not match the group in the table.
            if (!place.dummy.empty() && place.dummy != "0") model.dummyInfos.push_back(place);
        }
        return data.Of<TemplateMountInfo>().Add(model.id, std::move(model));
    });
}
