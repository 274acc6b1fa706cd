/*
 * Turns the rows of the mission, activity, check-in, title, honour and astral tables into typed
 * records and puts them into the loaders held by a DataSet. The constant formats tie column
 * numbers to fields, with a converter where a cell needs more than a plain read. The Load
 * functions pass a format to Read or ReadInto, and work on the row itself where a record has
 * repeating columns or a condition. Several tables share one target: both mission tables go to
 * AMissionDataLoader, and the four astral tables meet in AAstralDataLoader. The one-day gifts have
 * no format and are read cell by cell.
 */
#include "data/Activities.h"
#include "data/Astral.h"
#include "data/Honours.h"
#include "data/Missions.h"
#include "tables/Steps.h"
#include "tables/Table.h"

namespace {

/// One item for everybody, or one for each profession; or the goals to choose from.
std::vector<int> Numbers(std::string_view cell) {
    // "101|102|103" gives {101, 102, 103} and a lone "101" gives {101}, so a cell with one number
    // needs no case of its own. The order of the cell is kept.
    std::vector<int> numbers;
    for (const std::string_view number : Split(cell, '|')) numbers.push_back(Tolerant(number));
    return numbers;
}

/// "item,count|item,count"; "0" for none, and what is no pair is left out.
std::vector<std::pair<int, int>> Gifts(std::string_view cell) {
    std::vector<std::pair<int, int>> gifts;
    for (const std::string_view item : Split(cell, '|')) {
        // "101,2|102,1" gives {101, 2} and {102, 1}. A "0" splits into one part and "1,2,3" into
        // three, so neither passes the size check below. That check also has to come before
        // parts[1] is touched.
        const auto parts = Split(item, ',');
        if (parts.size() == 2) gifts.emplace_back(Tolerant(parts[0]), Tolerant(parts[1]));
    }
    return gifts;
}

using Mission = AMissionData;
// Column 4 has no entry of its own because English{4} names it as the companion of column 3.
// Columns 10 to 17 are four reward slots, each an item cell followed by its count: the item cell
// may list several ids, while the count is a single field for the whole slot.
const TableFormat<Mission> missions{"MissionConfig",
                                    {{0, &Mission::contentID},
                                     {1, &Mission::premissionID},
                                     {2, &Mission::missionType},
                                     {3, &Mission::missionName, English{4}},
                                     {5, &Mission::minLevel},
                                     {6, &Mission::lItemsGivenWhenReceive, Gifts},
                                     {7, &Mission::minCompleteLevel},
                                     {8, &Mission::rewardExp},
                                     {9, &Mission::rewardGold},
                                     {10, &Mission::rewardItemID0, Numbers},
                                     {11, &Mission::rewardItemNum0},
                                     {12, &Mission::rewardItemID1, Numbers},
                                     {13, &Mission::rewardItemNum1},
                                     {14, &Mission::rewardItemID2, Numbers},
                                     {15, &Mission::rewardItemNum2},
                                     {16, &Mission::rewardItemID3, Numbers},
                                     {17, &Mission::rewardItemNum3},
                                     {18, &Mission::cannotAdapt, IsOne},
                                     {19, &Mission::avatarContentID},
                                     {20, &Mission::avatarSummit},
                                     {21, &Mission::missionDes},
                                     {22, &Mission::receiveNPC},
                                     {23, &Mission::receiveDialog, Localised},
                                     {24, &Mission::missionConditionType},
                                     {25, &Mission::targetID},
                                     {26, &Mission::targetNum},
                                     {27, &Mission::levelID},
                                     {28, &Mission::targetDialog, Localised},
                                     {29, &Mission::completeNPC},
                                     {30, &Mission::completeDialog, Localised},
                                     {31, &Mission::rewardSkillPoint}}};

// Fills the same record type as the table above from another layout, so the column numbers can't
// be carried over: column 1 is the mission type here but premissionID there. The companion columns
// 13 and 14 stand behind the values instead of next to their texts. Fields such as premissionID
// and the reward items are not set from this table. The condition at the end picks out rows whose
// first column is below 1.
const TableFormat<Mission> dailyMissions{"DailyMissionConfig",
                                         {{0, &Mission::contentID},
                                          {1, &Mission::missionType},
                                          {2, &Mission::missionName, English{13}},
                                          {3, &Mission::missionDes, English{14}},
                                          {4, &Mission::minLevel},
                                          {5, &Mission::maxLevel},
                                          {6, &Mission::missionConditionType},
                                          {7, &Mission::lDailyMissionTargetIDs, Numbers},
                                          {8, &Mission::targetNum},
                                          {9, &Mission::dailyMissionWeight},
                                          {10, &Mission::rewardExp},
                                          {11, &Mission::rewardGold},
                                          {12, &Mission::rewardSkillPoint}},
                                         Repeated::Ends,
                                         [](const Row& row) { return row.Int(0) < 1; }};

// The condition differs from the one for daily missions: it matches negative ids, so a row with id
// 0 counts here, while there it would be matched by the condition.
const TableFormat<ADailyMissionRateData> missionRates{"DailyMissionRateConfig",
                                                      {{0, &ADailyMissionRateData::id},
                                                       {1, &ADailyMissionRateData::fExpRate},
                                                       {2, &ADailyMissionRateData::fGoldRate},
                                                       {3, &ADailyMissionRateData::fSkillPointRate},
                                                       {4, &ADailyMissionRateData::iItemID},
                                                       {5, &ADailyMissionRateData::iItemNum}},
                                                      Repeated::Ends,
                                                      [](const Row& row) { return row.Int(0) < 0; }};

// Column 5 is not mapped to a field, but it is still used: LoadActivePoint reads it from the row
// to decide whether the point is stored.
const TableFormat<AActivePointData> activePoints{"ActivePointConfig",
                                                 {{0, &AActivePointData::m_iID},
                                                  {1, &AActivePointData::m_sBehavior, English{2}},
                                                  {3, &AActivePointData::m_iTimes},
                                                  {4, &AActivePointData::m_iAddActivePoint}},
                                                 Repeated::IsDropped};

const TableFormat<AActivePointRewardData> activePointRewards{{"ActivePointRewardConfig", Variant::Edition},
                                                             {{0, &AActivePointRewardData::m_iID},
                                                              {1, &AActivePointRewardData::m_iActivePoint},
                                                              {2, &AActivePointRewardData::m_iContentID},
                                                              {3, &AActivePointRewardData::m_iAmount}},
                                                             Repeated::IsDropped};

using Activity = AActivityData;
// The key is the activity type in column 0, so LoadActivity files the rows by type and not by a
// running number. The announcement texts in columns 9, 10, 13 and 14 go through Localised, whereas
// the name has its own companion column 2.
const TableFormat<Activity> activities{"ActivityConfig",
                                       {{0, &Activity::m_eType},
                                        {1, &Activity::m_sName, English{2}},
                                        {3, &Activity::m_sIcon},
                                        {4, &Activity::m_sDes, Lines},
                                        {5, &Activity::m_sRewardIDs},
                                        {6, &Activity::m_iLevel},
                                        {7, &Activity::m_iPrepareMinute},
                                        {8, &Activity::m_iPrepareAnnounceTime},
                                        {9, &Activity::m_sPrepareAnnounceContent, Localised},
                                        {10, &Activity::m_sStartAnnounceContent, Localised},
                                        {11, &Activity::m_iEndPrepareMinute},
                                        {12, &Activity::m_iEndPrepareAnnounceTime},
                                        {13, &Activity::m_sEndPrepareAnnounceContent, Localised},
                                        {14, &Activity::m_sEndAnnounceContent, Localised}}};

// Shared by the two check-in tables, so a change here moves the columns of both. Column 1 is not
// read. The rewards from column 3 on are missing here because they are pairs, which LoadChecks
// collects.
std::vector<Column<ADailyCheckData>> CheckColumns() {
    return {{0, &ADailyCheckData::iDay}, {2, &ADailyCheckData::iVipLevel}};
}
const TableFormat<ADailyCheckData> checks{{"DailyCheckConfig", Variant::Edition}, CheckColumns()};
const TableFormat<ADailyCheckData> signins{{"DailySignin7Config", Variant::Edition}, CheckColumns()};

void LoadChecks(Rows<ADailyCheckData>& days, const TableFormat<ADailyCheckData>& format) {
    Read(format, [&](ADailyCheckData& day, const Row& row) {
        // Walks the item and count pairs at columns 3/4, 5/6 and so on up to 13/14, which makes
        // six at most. Asking for column + 1 ends the loop on a shorter row before a count that
        // isn't there is read.
        for (int column = 3; column < 15 && row.Has(column + 1); column += 2) {
            const int item = row.Int(column), count = row.Int(column + 1);
            // An empty pair is passed over and the loop goes on, so a gap in the middle doesn't
            // cost the rewards behind it. LoadOneDayGift treats such a gap differently and stops.
            if (item != 0 && count != 0) day.vipRewards.AddItem(item, count);
        }
        // The rewards must be complete by now, since the day is moved into the container. The
        // result goes back to Read, which is how it learns whether the day was accepted.
        return days.Add(day.iDay, std::move(day));
    });
}

// The id comes from rowId and not from column 0. The three texts each take two neighbouring
// columns, 1/2, 3/4 and 5/6, so the type follows in column 7.
const TableFormat<ATitleData> titles{"TitleConfig",
                                     {{rowId, &ATitleData::id},
                                      {1, &ATitleData::sName, English{2}},
                                      {3, &ATitleData::sDes, English{4}},
                                      {5, &ATitleData::sDetailDes, English{6}},
                                      {7, &ATitleData::type, Tolerant},
                                      {8, &ATitleData::sParamName},
                                      {9, &ATitleData::iParamValue, Tolerant}},
                                     Repeated::IsDropped};

// Each row gives a range of honour with its rank, so there is no id column; LoadJunxian keeps the
// rows as a plain list.
const TableFormat<APVPHonorData> ranks{"PVPHonorConfig",
                                       {{0, &APVPHonorData::m_iMinHonor},
                                        {1, &APVPHonorData::m_iMaxHonor},
                                        {2, &APVPHonorData::m_sMilitaryRank, English{3}},
                                        {4, &APVPHonorData::m_sMilitaryResource},
                                        {5, &APVPHonorData::m_iDropID}}};

const TableFormat<AKingGameCheckData> kingRewards{
    "KingGameCheckConfig",
    {{0, &AKingGameCheckData::id}, {1, &AKingGameCheckData::rewardID}, {2, &AKingGameCheckData::rewardNum}}};

const TableFormat<AAstralData> astralItems{"AstralConfig",
                                           {{0, &AAstralData::iAstralID},
                                            {1, &AAstralData::iQuality},
                                            {2, &AAstralData::sName, English{3}},
                                            {4, &AAstralData::sIcon},
                                            {5, &AAstralData::sPropName},
                                            {6, &AAstralData::iInitExp},
                                            {7, &AAstralData::sDesc, English{8}}},
                                           Repeated::IsDropped};

// One astral has a row for each of its levels, so iAstralID repeats by design and is no key by
// itself. LoadAstralLevel joins it with iLevel. Column 4 is not read.
const TableFormat<AAstralLevelData> astralLevels{"AstralLevelConfig",
                                                 {{0, &AAstralLevelData::iAstralID},
                                                  {1, &AAstralLevelData::iLevel},
                                                  {2, &AAstralLevelData::iPropValue},
                                                  {3, &AAstralLevelData::iUpgradeExp},
                                                  {5, &AAstralLevelData::iSplitValue}},
                                                 Repeated::IsDropped};

const TableFormat<AAstralCreateData> astralStages{"AstralCreateConfig",
                                                  {{0, &AAstralCreateData::iLevelID},
                                                   {1, &AAstralCreateData::iConsumeGold},
                                                   {2, &AAstralCreateData::iConsumeDiamond}},
                                                  Repeated::IsDropped};

const TableFormat<AAstralShopData> astralGoods{"AstralShopConfig",
                                               {{0, &AAstralShopData::iProductID},
                                                {1, &AAstralShopData::iContentID},
                                                {2, &AAstralShopData::iExchangePoint},
                                                {3, &AAstralShopData::iExchangeFragment}},
                                               Repeated::IsDropped};

}  // namespace

void LoadTask(DataSet& data) {
    // The mission is taken by non-const reference so that its lists and texts can be moved out
    // instead of copied. The result of AddMissionData is handed back to Read.
    Read(missions, [&](Mission& mission) { return data.Of<AMissionDataLoader>().AddMissionData(std::move(mission)); });
}
void LoadDailyTask(DataSet& data) {
    Read(dailyMissions,
         [&](Mission& mission) { return data.Of<AMissionDataLoader>().AddMissionData(std::move(mission)); });
}
void LoadDailyTaskRate(DataSet& data) {
    ReadInto(data.Of<ADailyMissionRateLoader>(), missionRates, &ADailyMissionRateData::id);
}

void LoadActivePoint(DataSet& data) {
    Read(activePoints, [&](const AActivePointData& point, const Row& row) {
        // A 0 in column 5 returns true without calling Add: the row counts as dealt with and its
        // id stays free. Any other value there stores the point, and the result of Add is
        // returned.
        return row.Int(5) == 0 || data.Of<AActivePointDataLoader>().points.Add(point.m_iID, point);
    });
}
void LoadActivePointReward(DataSet& data) {
    ReadInto(data.Of<AActivePointDataLoader>().rewards, activePointRewards, &AActivePointRewardData::m_iID);
}
void LoadActivity(DataSet& data) { ReadInto(data.Of<AActivityDataLoader>(), activities, &Activity::m_eType); }

void LoadDailyCheck(DataSet& data) {
    // Both tables run through the same steps but end in separate containers, so day 1 may occur in
    // each of them.
    LoadChecks(data.Of<TemplateDailyCheck>().checks, checks);
    LoadChecks(data.Of<TemplateDailyCheck>().signins, signins);
}

void LoadOneDayGift(DataSet& data) {
    ReadRows({"OneDayGift", Variant::Edition, false}, [&](const Row& row) {
        AOneDayGiftData gift;
        gift.contentID = row.Id();
        if (gift.contentID < 1) return true;  // the header, too
        gift.minute = row.Tolerant(1);
        // Pairs start at column 2 and run as far as the row has them, with no upper limit as in
        // LoadChecks.
        for (int column = 2; row.Has(column + 1); column += 2) {
            const int item = row.Tolerant(column, 0), count = row.Tolerant(column + 1, 0);
            // The first pair with a 0 in it ends the list. With 101, 2, 0, 0, 103, 1 from column 2
            // on, the gift holds two of item 101 and nothing of item 103.
            if (item == 0 || count == 0) break;
            gift.lRewards.AddItem(item, count);
        }
        // ReadRows is given no format that could say how to treat a repeated id, so the choice is
        // made here by calling Report directly.
        if (!data.Of<AOneDayGiftDataLoader>().Add(gift.contentID, gift)) Report(Repeated::Ends, row);
        return true;
    });
}

void LoadTitle(DataSet& data) { ReadInto(data.Of<ATitleDataLoader>(), titles, &ATitleData::id); }
void LoadJunxian(DataSet& data) {
    // Nothing is returned and no key is checked, so the ranks stay in the order of the table, and
    // equal rows would both be kept.
    Read(ranks, [&](const APVPHonorData& rank) { data.Of<TemplateJunxian>().ranks.push_back(rank); });
}
void LoadKingAward(DataSet& data) { ReadInto(data.Of<TemplateKingAward>(), kingRewards, &AKingGameCheckData::id); }

void LoadAstral(DataSet& data) { ReadInto(data.Of<AAstralDataLoader>().items, astralItems, &AAstralData::iAstralID); }
void LoadAstralLevel(DataSet& data) {
    Read(astralLevels, [&](const AAstralLevelData& level) {
        // The key is the pair of astral and level: {7, 1} and {7, 2} are two entries, while a
        // second {7, 1} leaves the first one untouched and returns false.
        return data.Of<AAstralDataLoader>().levels.try_emplace({level.iAstralID, level.iLevel}, level).second;
    });
}
void LoadAstralCreate(DataSet& data) {
    ReadInto(data.Of<AAstralDataLoader>().stages, astralStages, &AAstralCreateData::iLevelID);
}
void LoadAstralShop(DataSet& data) {
    Read(astralGoods, [&](const AAstralShopData& goods) {
        // The list is filled first and without regard to the result of Add, so it follows the
        // order of the table and also holds a product whose id is already in the keyed shop. The
        // returned value speaks for the keyed shop alone.
        data.Of<TemplateAstralShop>().shopDatas.push_back(goods);
        return data.Of<AAstralDataLoader>().shop.Add(goods.iProductID, goods);
    });
}
