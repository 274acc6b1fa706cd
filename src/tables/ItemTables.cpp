/*
 * Turns the item tables into records kept in a DataSet. A constant format pairs column numbers
 * with fields and the step that reads them, and a loader hands it to Read or ReadInto with a
 * lambda that fills in what one column cannot tell and passes the record to its store. Tables
 * whose rows have no fixed shape are walked cell by cell through ReadRows instead. In the two
 * strengthening tables without a format, the place of a row stands for its slot or quality, so the
 * order of their rows is data. Records are moved into their stores, so a lambda takes what it
 * still needs beforehand.
 */
#include "core/GameConfig.h"
#include "data/Growth.h"
#include "data/Items.h"
#include "data/Recipes.h"
#include "data/Suits.h"
#include "tables/Steps.h"
#include "tables/Table.h"

namespace {

// A template because the columns must be typed for the derived content although the fields belong
// to AContentBase; a pointer to a base member converts to one of the derived class. Both users get
// the same layout, so a changed number here moves a column in the two tables at once.
template <class Content>
std::vector<Column<Content>> CommonColumns() {
    // Column numbers count from 0 and are independent of the order of the entries. An English
    // column takes a number of its own: the description uses 9 and 10, so the icon is at 11.
    // Column 4 is not read.
    return {{0, &AContentBase::m_iContentID},   {1, &AContentBase::m_sName, English{2}},
            {3, &AContentBase::m_sColor},       {5, &AContentBase::m_ePropType},
            {6, &AContentBase::m_iDetailType},  {7, &AContentBase::m_iLevel},
            {8, &AContentBase::m_iMinUseLevel}, {9, &AContentBase::m_sDes, Lines, English{10}},
            {11, &AContentBase::m_sIconName},   {12, &AContentBase::m_iBuyPrice},
            {13, &AContentBase::m_iSellPrice},  {14, &AContentBase::m_ePropQuality},
            {15, &AContentBase::m_iMaxStack},   {16, &AContentBase::m_bCanUse},
            {17, &AContentBase::m_bCanLotUse},  {18, &AContentBase::m_bCanSell},
            {19, &AContentBase::m_bCanLotSell}};
}

// Holds just the columns shared with the consumables; LoadItem reads column 21 on top of them.
const TableFormat<ACommonPropContent> commonProps{"CommonPropConfig", CommonColumns<ACommonPropContent>()};
const TableFormat<AConsumeContent> consumables{"ConsumeConfig", CommonColumns<AConsumeContent>()};

// This table has a layout of its own, with the icon at 4 where the shared one has it at 11, so
// CommonColumns cannot serve it.
const TableFormat<AParamPropContent> paramProps{"ParamPropConfig",
                                                {{0, &AContentBase::m_iContentID},
                                                 {1, &AContentBase::m_sName, English{2}},
                                                 {3, &AParamPropContent::m_sAttr},
                                                 {4, &AContentBase::m_sIconName},
                                                 {5, &AContentBase::m_sDropModelName},
                                                 {6, &AContentBase::m_sDes, English{7}}}};

// The numbers are not in rising order here: the name comes from 3 with its English column at 1,
// and the colour from 2. Columns 4 and 14 are not read. Cost type and cost price belong together,
// as LoadDiamond changes the price depending on the type.
const TableFormat<ADiamondContent> gems{"DiamondConfig",
                                        {{0, &AContentBase::m_iContentID},
                                         {3, &AContentBase::m_sName, English{1}},
                                         {2, &AContentBase::m_sColor},
                                         {5, &AContentBase::m_iDetailType},
                                         {6, &AContentBase::m_iLevel},
                                         {7, &AContentBase::m_iMinUseLevel},
                                         {8, &AContentBase::m_sDes, Lines, English{9}},
                                         {10, &AContentBase::m_sIconName},
                                         {11, &AContentBase::m_iBuyPrice},
                                         {12, &AContentBase::m_iSellPrice},
                                         {13, &AContentBase::m_bPrecious, IsOne},
                                         {15, &AContentBase::m_bCanLotUse, IsOne},
                                         {16, &AContentBase::m_bCanSell, IsOne},
                                         {17, &AContentBase::m_bCanLotSell, IsOne},
                                         {18, &ADiamondContent::m_sParamName},
                                         {19, &ADiamondContent::m_iParamNum},
                                         {20, &ADiamondContent::m_iCostType},
                                         {21, &ADiamondContent::m_iCostPrice}}};

/// Numbers up to the first that is missing or -1.
std::vector<int> NumbersUpToNone(std::string_view cell) {
    // A cell "3|8|-1|5" gives 3 and 8: the third item ends the loop, so the 5 is not read. The
    // result therefore has no gaps and never holds a -1, and callers can take its size as the
    // number of real entries.
    std::vector<int> numbers;
    for (const std::string_view item : Split(cell, '|')) {
        const int number = Tolerant(item);
        if (number == -1) break;
        numbers.push_back(number);
    }
    return numbers;
}

// Column 5 is listed twice on purpose, once as the slot enum and once as the plain detail type,
// which keeps the two in step. Columns 26 and 27 hold lists divided by '|'. There are no columns
// for selling; LoadEquip sets those flags itself.
const TableFormat<AEquipContent> equipment{"EquipConfig",
                                           {{0, &AContentBase::m_iContentID},
                                            {1, &AContentBase::m_sName, English{2}},
                                            {4, &AContentBase::m_ePropType},
                                            {5, &AEquipContent::m_eEquipType},
                                            {5, &AContentBase::m_iDetailType},
                                            {6, &AContentBase::m_iLevel},
                                            {7, &AContentBase::m_iMinUseLevel},
                                            {8, &AContentBase::m_sDes, Lines, English{9}},
                                            {10, &AContentBase::m_sIconName},
                                            {11, &AContentBase::m_iBuyPrice},
                                            {12, &AContentBase::m_iSellPrice},
                                            {13, &AContentBase::m_bPrecious},
                                            {14, &AContentBase::m_iMaxStack},
                                            {15, &AContentBase::m_ePropQuality},
                                            {16, &AContentBase::m_iAvatarContentID},
                                            {17, &AEquipContent::m_iPhyAtt},
                                            {18, &AEquipContent::m_iPhyDef},
                                            {19, &AEquipContent::m_iSkillAtt},
                                            {20, &AEquipContent::m_iSkillDef},
                                            {21, &AEquipContent::m_iHp},
                                            {22, &AEquipContent::m_iCrit},
                                            {23, &AEquipContent::m_iCriRes},
                                            {24, &AEquipContent::m_iTruDam},
                                            {25, &AEquipContent::m_iRedDam},
                                            {26, &AEquipContent::m_lDiamonds, NumbersUpToNone},
                                            {27, &AEquipContent::m_lModels, NumbersUpToNone},
                                            {28, &AEquipContent::m_iValidTime}}};

// Moves the content into a new heap object and hands its ownership to the prop store. The move
// happens before the store answers, so the caller's object is used up even when the result is
// false, and changes to it must be made before this call.
template <class Content>
bool AddContent(DataSet& data, Content& content) {
    return data.Of<APropDataLoader>().AddContent(std::make_unique<Content>(std::move(content)));
}

// Tolerant gives -1 for a missing number, so a level, experience or gold of -1 means that the
// table has none.
const TableFormat<ASculptureData> sculptures{"SculptureConfig",
                                             {{0, &ASculptureData::m_iQuality},
                                              {1, &ASculptureData::m_iLevel, Tolerant},
                                              {2, &ASculptureData::m_iNeedExp, Tolerant},
                                              {3, &ASculptureData::m_iGoldPerExp, Tolerant}}};

// The fallback of -1 lies outside the range of a probability, so it cannot be mistaken for a real
// chance of 0.
double Chance(std::string_view cell) { return typeParser::doubleParse(cell, -1); }
/// Holy pieces cost twice as much in edition 201.
int HolyGold(std::string_view cell) { return Clamped(std::int64_t(Tolerant(cell)) * (IsEdition201() ? 2 : 1)); }

// Column 0 lists the slots the row is for and is left to LoadGodEquip, as are the named values
// from column 10 on. The predicate at the end picks out rows whose first cell is empty, which
// would belong to no slot. HolyGold multiplies in 64 bits because a doubled price may not fit an
// int: 1,500,000,000 becomes 3,000,000,000, above the limit of 2,147,483,647, and is clamped.
const TableFormat<AGEStrengthenData> holyStrengthening{"GodEquipStrengthenConfig",
                                                       {{1, &AGEStrengthenData::m_eQuality, TolerantAs<EPropQuality>},
                                                        {2, &AGEStrengthenData::m_iLevel, Tolerant},
                                                        {3, &AGEStrengthenData::m_iPropID, Tolerant},
                                                        {4, &AGEStrengthenData::m_iPropCount, Tolerant},
                                                        {5, &AGEStrengthenData::m_iProtectPropID, Tolerant},
                                                        {6, &AGEStrengthenData::m_iProtectPropCount, Tolerant},
                                                        {7, &AGEStrengthenData::m_dSuccessProbability, Chance},
                                                        {8, &AGEStrengthenData::m_iDegradeLevel, Tolerant},
                                                        {9, &AGEStrengthenData::m_iConsumeGold, HolyGold}},
                                                       Repeated::Ends,
                                                       [](const Row& row) { return row[0].empty(); }};

// The gold goes through HolyGold as in the strengthening table, so both costs follow the edition
// in the same way.
const TableFormat<AGEUpgradeData> holyUpgrades{"GodEquipUpgradeConfig",
                                               {{rowId, &AGEUpgradeData::m_iFromID},
                                                {1, &AGEUpgradeData::m_iFromLevel, Tolerant},
                                                {2, &AGEUpgradeData::m_iPropID, Tolerant},
                                                {3, &AGEUpgradeData::m_iPropCount, Tolerant},
                                                {4, &AGEUpgradeData::m_iConsumeGold, HolyGold},
                                                {5, &AGEUpgradeData::m_iToID, Tolerant},
                                                {6, &AGEUpgradeData::m_iToLevel, Tolerant}}};

// Column 22 and those from 27 on are missing here because they hold lists; LoadSuit reads them.
// Columns 3 and 6 are not read at all.
const TableFormat<ASuitData> suits{"SuitConfig",
                                   {{0, &ASuitData::contentID},
                                    {1, &ASuitData::suitName, English{2}},
                                    {4, &ASuitData::suitIcon},
                                    {5, &ASuitData::suitNameColor},
                                    {7, &ASuitData::des},
                                    {8, &ASuitData::modelType},
                                    {9, &ASuitData::avatarContentID},
                                    {10, &ASuitData::modelName},
                                    {11, &ASuitData::avatarLevel},
                                    {12, &ASuitData::neededGold},
                                    {13, &ASuitData::phyAtt},
                                    {14, &ASuitData::phyDef},
                                    {15, &ASuitData::skillAtt},
                                    {16, &ASuitData::skillDef},
                                    {17, &ASuitData::hp},
                                    {18, &ASuitData::crit},
                                    {19, &ASuitData::criRes},
                                    {20, &ASuitData::critDam},
                                    {21, &ASuitData::redDam},
                                    {23, &ASuitData::rarity},
                                    {24, &ASuitData::hpPerWidget},
                                    {25, &ASuitData::maxParamCount},
                                    {26, &ASuitData::propId}}};

// The predicate picks out rows whose first cell gives a negative number, which is also what
// Tolerant makes of a missing one.
const TableFormat<ASuitRandomParamCostData> suitCosts{"SuitRandomParamCostConfig",
                                                      {{rowId, &ASuitRandomParamCostData::id},
                                                       {1, &ASuitRandomParamCostData::iGoldCost, Tolerant},
                                                       {2, &ASuitRandomParamCostData::iItemCost, Tolerant},
                                                       {3, &ASuitRandomParamCostData::iPrestigeCost, Tolerant},
                                                       {4, &ASuitRandomParamCostData::iUnlockMoneyCost, Tolerant},
                                                       {5, &ASuitRandomParamCostData::iLockMoneyCost, Tolerant}},
                                                      Repeated::Ends,
                                                      [](const Row& row) { return row.Tolerant(0) < 0; }};

// Here and in the next format a repeated key is marked as dropped, while the two formats before
// pass Repeated::Ends.
const TableFormat<str_bagcellprice> bagCells{
    "BagCellPriceConfig", {{0, &str_bagcellprice::index}, {1, &str_bagcellprice::price}}, Repeated::IsDropped};

const TableFormat<NotItem> notItems{
    "ToolTipsItemConfig",
    {{0, &NotItem::id}, {1, &NotItem::sName}, {2, &NotItem::sDes}, {3, &NotItem::sIconName}},
    Repeated::IsDropped};

}  // namespace

// Three tables feed one prop store. The && chain runs them in this order and starts the next only
// if the one before was read whole; nothing here takes out what the earlier ones have added.
void LoadItem(DataSet& data) {
    // A fault in one of them ends them all.
    Read(commonProps,
         [&](ACommonPropContent& content, const Row& row) {
             // Column 21 lies beyond the shared layout. It has to be set before AddContent, which
             // moves the content away.
             content.m_targetLevelID = row.Int(21);
             return AddContent(data, content);
         }) &&
        Read(paramProps, [&](AParamPropContent& content) { return AddContent(data, content); }) &&
        Read(consumables, [&](AConsumeContent& content) { return AddContent(data, content); });
}

// Each gem ends up in two places: the prop store owns it, and TemplateDiamond lists a pointer to
// that same object under its level. The lists therefore rely on the prop store keeping its gems
// alive.
void LoadDiamond(DataSet& data) {
    Read(gems, [&](ADiamondContent& gem) {
        // Only gems of cost type 2 change, and only in edition 201: a price of 300 becomes 1500.
        // The product is formed in 64 bits, since 500,000,000 times 5 is more than an int can
        // hold, and then clamped. It must happen before the gem is handed over.
        if (IsEdition201() && gem.m_iCostType == 2) gem.m_iCostPrice = Clamped(5 * std::int64_t(gem.m_iCostPrice));
        // Taken now because the gem is moved from in the next step.
        const std::int64_t id = gem.m_iContentID;
        if (!AddContent(data, gem)) return false;
        // The local gem is an empty shell by now and dies with the call, so the lists need the
        // stored object, found by its id. This works only after AddContent has accepted it.
        const auto* const content = data.Of<APropDataLoader>().Find<ADiamondContent>(id);
        data.Of<TemplateDiamond>().dicDiamonds[content->m_iLevel].push_back(content);
        return true;
    });
}

// Unlike the other props, a refused piece raises a fault with a reason tied to column 0 instead of
// returning false.
void LoadEquip(DataSet& data) {
    Read(equipment, [&](AEquipContent& equip) {
        // The table says nothing about selling, so equipment can be sold singly and in lots.
        // AddContent moves the piece away, hence the order.
        equip.m_bCanSell = equip.m_bCanLotSell = true;
        if (!AddContent(data, equip)) {
            throw BadCell(0, "its id is taken, or there is another first piece of that profession, slot and quality");
        }
    });
}

// A row is a slot, and within it follow groups of six cells, one for each quality.
void LoadStrength(DataSet& data) {
    auto& rules = data.Of<AStrengthenDataLoader>();
    int type = 0;  // the line tells it
    ReadRows({"StrengthenConfig"}, [&](const Row& row) {
        // Counted up before the row is checked, so a row that is too short still uses up its slot.
        // If the second of three rows is short, the third is still slot 2; counting after the
        // check would shift the later slots.
        const auto slot = EEquipType(type++);
        if (row.Count() < 2) return true;
        // From the first cell of a group on: quality, stat, value, stat, value, price. The first
        // group spans columns 1 to 6, with stats at 2 and 4 and the price at 6; the next begins at
        // 7.
        for (int first = 1; row.Has(first); first += 6) {
            const auto quality = row.Get<EPropQuality>(first);
            for (const int stat : {first + 1, first + 3}) {
                // Read before the name is checked, so the value cell goes through Int even where
                // the stat is unused.
                const int value = row.Int(stat + 1);
                // A stat named "-1" is an unused place and never reaches AddValue, because &&
                // stops there. For the others AddValue returns false when that slot and quality
                // already have the stat, which is raised as a fault at the cell of the name.
                if (row[stat] != "-1" && !rules.AddValue(slot, quality, std::string(row[stat]), value)) {
                    throw BadCell(stat, fmt::format("\"{}\" is there already", row[stat]));
                }
            }
            // Stored once for each group, whether or not its stats are in use.
            rules.AddBasePrice(slot, quality, typeParser::floatParse(row[first + 5], -1));
        }
        return true;
    });
}

// The first row is for Green and each further one for the next enum value, so rows must not be
// swapped or left out.
void LoadStrengthQualityTransfer(DataSet& data) {
    int quality = int(EPropQuality::Green);  // the line tells it
    ReadRows({"StrengthenQualityConfig"}, [&](const Row& row) {
        // Four cells are the least that reach column 3, the last one used. A short row returns
        // false and ends the reading, whereas LoadStrength skips it and goes on.
        if (row.Count() < 4) return false;
        data.Of<AStrengthenDataLoader>().AddQualityTransfer(EPropQuality(quality++), row.Tolerant(1), row.Tolerant(3));
        return true;
    });
}

void LoadSculpture(DataSet& data) {
    Read(sculptures, [&](const ASculptureData& level) { return data.Of<ASculptureDataLoader>().AddData(level); });
}

// Reads the strengthening levels first and the upgrades after them, both into the same store. A
// row of the first table may stand for several slots and is then added once for each.
void LoadGodEquip(DataSet& data) {
    auto& rules = data.Of<AGodEquipDataLoader>();
    const bool isWhole = Read(holyStrengthening, [&](AGEStrengthenData& level, const Row& row) {
        // Pairs of name and value from column 10 on, up to the first blank name: with "hp", "50"
        // and an empty cell, the level gets one value and later cells are ignored.
        for (int column = 10; row.Has(column) && !typeParser::Trim(row[column]).empty(); column += 2) {
            const std::string name(row[column]);
            // The values are kept as a list of pairs, which would take the same name twice, so a
            // repeat has to be searched for here.
            for (const auto& [known, value] : level.m_vParams) {
                if (known == name) throw BadCell(column, fmt::format("\"{}\" is there already", name));
            }
            // Falls back to 0, not to the usual -1, so a missing number adds nothing instead of
            // taking one away.
            level.m_vParams.emplace_back(name, row.Tolerant(column + 1, 0));
        }
        // Kept in a named string because the pieces of Split are views and need their text to
        // outlive the loop. A quoted "1,3" adds the level twice, the same but for its slot; that
        // is why level is passed on without being moved.
        const std::string slots = Unquoted(row[0]);
        for (const std::string_view slot : Split(slots, ',')) {
            level.m_eEquipType = TolerantAs<EEquipType>(slot);
            rules.AddGEStrengthenData(level);
        }
    });
    // Upgrades are read only if the strengthening table came through whole; otherwise the store
    // gets none from here.
    if (isWhole) Read(holyUpgrades, [&](const AGEUpgradeData& upgrade) { rules.AddGEUpgradeData(upgrade); });
}

// Fills two stores from a row: the suit itself, and its parameters under the same id in
// TemplateSuit.
void LoadSuit(DataSet& data) {
    Read(suits, [&](ASuitData& suit, const Row& row) {
        // The first number is the main weapon and the second, if there is one, the other hand;
        // without it subWeaponId keeps its initial value.
        const auto weapons = row.Get<std::vector<int>>(22);
        suit.mainWeaponId = weapons[0];
        if (weapons.size() > 1) suit.subWeaponId = weapons[1];
        // At most six pairs, from columns 27 and 28 to 37 and 38. A pair with a zero in it is
        // passed over but does not end the list, so 501 with 0 is skipped and the pair at 29 is
        // still read.
        for (int column = 27; column < 39 && row.Has(column); column += 2) {
            const std::pair item(row.Int(column), row.Int(column + 1));
            if (item.first != 0 && item.second != 0) suit.lValidateNeededItem.push_back(item);
        }
        // Id and parameters must be taken before the suit is moved in the last step. try_emplace
        // leaves an entry that is already there as it is, so for a repeated id the first
        // parameters stay.
        const int id = suit.contentID;
        data.Of<TemplateSuit>().dicSuitParamDatas.try_emplace(id, suit.Params());
        return data.Of<ASuitDataLoader>().AddData(std::move(suit));
    });
}

// A row is one parameter of a suit with its possible values. Rows with a negative id are skipped
// without ending the reading.
void LoadSuitRandomParam(DataSet& data) {
    ReadRows({"SuitRandomParamConfig"}, [&](const Row& row) {
        const int suit = row.Id();
        if (suit < 0) return true;
        ASuitRandomParamData param{suit, std::string(row[1]), {}};
        // Each pair of columns is a value and its weight: cells 10, 3, 20, 1 from column 2 on give
        // the value 10 with weight 3 and 20 with weight 1.
        for (int column = 2; row.Has(column); column += 2) {
            AParamCell cell;
            cell.iParamValue = row.Tolerant(column);
            cell.Weight = row.Tolerant(column + 1);
            param.lParamCells.push_back(cell);
        }
        data.Of<ASuitRandomParamLoader>().OnAddDataToList(std::move(param));
        return true;
    });
}

// The pointer to the id tells ReadInto which field is the key of the record.
void LoadSuitRandomParamCost(DataSet& data) {
    ReadInto(data.Of<TemplateSuitRandomParamCost>(), suitCosts, &ASuitRandomParamCostData::id);
}

// Builds the recipes and, on the way, an index from an ingredient to the items that can be made
// with it.
void LoadComposite(DataSet& data) {
    ReadRows({"CompositeConfig", Variant::Edition, false}, [&](const Row& row) {
        ACompositeData recipe;
        recipe.contentID = row.Id();
        if (recipe.contentID < 1) return true;  // the header, too
        recipe.neededGold = row.Tolerant(1);
        recipe.gainedItemID = row.Tolerant(2);
        recipe.gainedItemNum = row.Tolerant(3);
        // Both halves of a pair must be there, and the first pair with a zero or missing number
        // ends the list: 100, 2, 0, 5, 300, 1 gives only two of item 100. LoadSuit, by contrast,
        // goes on after such a pair.
        for (int column = 4; row.Has(column + 1); column += 2) {
            const std::pair item(row.Tolerant(column, 0), row.Tolerant(column + 1, 0));
            if (item.first == 0 || item.second == 0) break;
            recipe.neededItems.push_back(item);
            // An ingredient of two recipes gets both products in its list. gainedItemID must be
            // read by now, and the index is written before the recipe store has accepted the
            // recipe.
            data.Of<TemplateComposite>().dicCompositeInfo[item.first].push_back(recipe.gainedItemID);
        }
        // The index above has its own copy of the product id, so the recipe can be moved away
        // whole.
        if (!data.Of<ACompositeLoader>().AddData(std::move(recipe))) {
            throw BadCell(0, "the recipe or what it makes is there already, or it needs nothing");
        }
        return true;
    });
}

void LoadBagCellPrice(DataSet& data) { ReadInto(data.Of<TemplateBagCellPrice>(), bagCells, &str_bagcellprice::index); }
void LoadNotItem(DataSet& data) { ReadInto(data.Of<TemplateNotItem>(), notItems, &NotItem::id); }
