/*
 * Fills the stores for VIP levels, payments, month cards, payment rewards and the two shops. The
 * formats read the fixed columns, and the loaders' lambdas add rewards or values from the columns
 * after them. Most rows go into their store as soon as they are read. Payments are gathered in a
 * local list first and replace the store's content only when the table was read whole; otherwise
 * the earlier store is taken over.
 */
#include "data/Payments.h"
#include "data/Shops.h"
#include "data/Vip.h"
#include "tables/Steps.h"
#include "tables/Table.h"

namespace {

// The order matters: Lines has to work on the text that Localised returns, not on what the cell
// holds.
std::string LocalisedLines(std::string_view cell) { return Lines(Localised(cell)); }

// Ends at column 6; LoadVip reads one column for each EVipWelfare from 7 on.
const TableFormat<AVipData> vipLevels{{"VipConfig", Variant::Edition},
                                      {{0, &AVipData::id},
                                       {1, &AVipData::vipLevel},
                                       {2, &AVipData::bCanLevelUp, IsNot0},
                                       {3, &AVipData::vipExp},
                                       {4, &AVipData::sDes, LocalisedLines},
                                       {5, &AVipData::sIcon},
                                       {6, &AVipData::rewardID}}};

/// Those that are granted or not, and never counted.
bool IsFlag(EVipWelfare welfare) {
    // Relies on the order of the enum: both ends count, and a value put between them becomes a
    // flag and is read as one by LoadVip.
    return welfare >= EVipWelfare::NormalLevelHasCD && welfare <= EVipWelfare::CanAstralUseDiamond;
}

// The id is the only fixed column, since the rest of the row is pairs of any number.
const TableFormat<AVipRewardData> vipRewards{"VipRewardConfig", {{0, &AVipRewardData::id}}, Repeated::IsDropped};

std::string Trimmed(std::string_view cell) { return std::string(typeParser::Trim(cell)); }
/// Whatever is no pack of diamonds is a month card.
PaymentType Kind(std::string_view cell) { return IsNot0(cell) ? PaymentType::CardType : PaymentType::NormalType; }

// Column 1 is read twice: price may be taken from the English column 2, while listPrice always
// keeps what column 1 says. Kind turns a 0 in column 4 into NormalType and anything else into
// CardType. Columns 5 to 7 are left out because their meaning depends on that type; LoadPayment
// reads them.
const TableFormat<Payment> payments{"PaymentConfig",
                                    {{0, &Payment::id},
                                     {1, &Payment::price, English{2}},
                                     {1, &Payment::listPrice},
                                     {3, &Payment::productId},
                                     {4, &Payment::type, Kind},
                                     {8, &Payment::desc, Trimmed},
                                     {9, &Payment::gameId},
                                     {10, &Payment::mappingId}}};

// Rewards follow from column 6 on, one in each cell.
const TableFormat<APayCouponData> monthCards{"PayCouponConfig",
                                             {{0, &APayCouponData::id},
                                              {1, &APayCouponData::sName},
                                              {2, &APayCouponData::iconName},
                                              {3, &APayCouponData::des, Lines},
                                              {4, &APayCouponData::ruleDes, Lines},
                                              {5, &APayCouponData::price}}};

// Pairs of item and count follow from column 2 on and are read by LoadPayPlusReward.
const TableFormat<APayPlusRewardData> payRewards{{"PayPlusRewardConfig", Variant::Edition},
                                                 {{0, &APayPlusRewardData::id}, {1, &APayPlusRewardData::moneyNeeded}}};

const TableFormat<ANormalGoodsData> goods{{"NormalShopConfig", Variant::Edition},
                                          {{0, &ANormalGoodsData::goodsID},
                                           {1, &ANormalGoodsData::itemContentID},
                                           {2, &ANormalGoodsData::goodsName, English{3}},
                                           {4, &ANormalGoodsData::costType},
                                           {5, &ANormalGoodsData::costPrice},
                                           {6, &ANormalGoodsData::sellNum},
                                           {7, &ANormalGoodsData::shopType},
                                           {8, &ANormalGoodsData::occupation}}};

// The numbers here are read with Tolerant, unlike those of the normal shop, and column 4 is not
// read, so the cost begins one column later than there.
const TableFormat<ARandomGoods> randomGoods{{"RandomShopConfig", Variant::Edition},
                                            {{rowId, &ARandomGoods::goodsID},
                                             {1, &ARandomGoods::itemContentID, Tolerant},
                                             {2, &ARandomGoods::goodsName, English{3}},
                                             {5, &ARandomGoods::costType, Tolerant},
                                             {6, &ARandomGoods::costPrice, Tolerant},
                                             {7, &ARandomGoods::sellNum, Tolerant}}};

}  // namespace

void LoadVip(DataSet& data) {
    Read(vipLevels, [&](AVipData& level, const Row& row) {
        // The value of the enum is both the offset of the column and the index in dValues: welfare
        // 3 is read from column 10 into place 3. A new value before Num therefore needs a new
        // column at the same place.
        for (int welfare = 0; welfare < int(EVipWelfare::Num); ++welfare) {
            const int column = 7 + welfare;
            // A flag becomes 1 or 0, while the others keep their number, or -1 if it is missing. A
            // missing flag thus counts as not granted and never as -1.
            level.dValues[std::size_t(welfare)] =
                IsFlag(EVipWelfare(welfare)) ? IsTrimmedOne(row[column]) : row.Tolerant(column);
        }
        data.Of<AVipDataLoader>().OnAddData(std::move(level));
    });
}

void LoadVipReward(DataSet& data) {
    Read(vipRewards, [&](AVipRewardData& reward, const Row& row) {
        // Pairs from column 1 on: 1 with 2, 3 with 4, until the row ends.
        for (int column = 1; row.Has(column); column += 2) {
            reward.rewardList.emplace_back(row.Int(column), row.Int(column + 1));
        }
        return data.Of<AVipRewardDataLoader>().Add(reward.id, std::move(reward));
    });
}

void LoadPayment(DataSet& data) {
    // Gathered apart from the store, so a fault halfway leaves no partial list there.
    std::vector<Payment> read;
    const bool isWhole = Read(payments, [&](Payment& payment, const Row& row) {
        // The format has already set the type. Column 5 is the card's id for a month card and the
        // number of diamonds otherwise, so reading it without this test would fill the wrong
        // field.
        if (payment.type == PaymentType::CardType) {
            payment.cardId = row.Int(5);
        } else {
            payment.diamond = row.Int(5);
            payment.freeDiamond = row.Int(6);
            payment.donateDiamond = row.Int(7);
        }
        read.push_back(std::move(payment));
    });
    // Set gets the whole list at once. After a fault, the rows gathered so far are thrown away
    // with the local list.
    if (isWhole) {
        data.Of<TemplatePayment>().Set(std::move(read));
    } else {
        data.TakeFromBefore<TemplatePayment>();  // half a price list would hide what is for sale
    }
}

void LoadPayCoupon(DataSet& data) {
    Read(monthCards, [&](APayCouponData& card, const Row& row) {
        // Steps by one column, not by two as in the other reward tables, because a reward here is
        // a single number without a count.
        for (int column = 6; row.Has(column); ++column) card.lRewards.push_back(row.Int(column));
        return data.Of<APayCouponLoader>().Add(card.id, std::move(card));
    });
}

// Rows have no key here: the items of all rows go into one list in the order of the table, and
// column 0 is not used.
void LoadPayFirstReward(DataSet& data) {
    ReadRows({"PayFirstRewardConfig", Variant::Edition}, [&](const Row& row) {
        for (int column = 1; row.Has(column); column += 2) {
            const APayFirstRewardData item{row.Int(column), row.Int(column + 1)};
            // Both numbers must be above 0, so a pair with 0 or -1 is left out, and the loop goes
            // on with the next pair.
            if (item.productId > 0 && item.productNum > 0) data.Of<APayFirstRewardDataLoader>().m_vPay.push_back(item);
        }
        return true;
    });
}

void LoadPayPlusReward(DataSet& data) {
    Read(payRewards, [&](APayPlusRewardData& reward, const Row& row) {
        // Starts at 2 because column 1 holds the money needed; the row 7, 100, 501, 3 gives reward
        // 7 at 100 with three of item 501.
        for (int column = 2; row.Has(column); column += 2) {
            reward.rewardData.AddItem(row.Int(column), row.Int(column + 1));
        }
        return data.Of<APayPlusRewardLoader>().Add(reward.id, std::move(reward));
    });
}

// The answer of OnAddData is passed back to Read, so the shop's store decides whether an offer is
// taken.
void LoadNormalShop(DataSet& data) {
    Read(goods, [&](ANormalGoodsData& offer) { return data.Of<ANormalShopDataLoader>().OnAddData(std::move(offer)); });
}
// The key is the goodsID that rowId filled in, so the plain ReadInto is enough.
void LoadRandomShop(DataSet& data) { ReadInto(data.Of<ARandomShopLoader>(), randomGoods, &ARandomGoods::goodsID); }
