// What can be bought with money, and what paying brings besides.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/Activities.h"

enum class PaymentType { NormalType, CardType };  // diamonds, a month card

struct Payment {
    int id = 0;
    float price = 0;        // in the player's currency
    float listPrice = 0;    // in the one that VIP levels are made for
    std::string productId;  // of the store
    PaymentType type = PaymentType::NormalType;
    int diamond = 0;        // of a pack
    int cardId = 0;         // of a month card, an APayCouponData
    int donateDiamond = 0;  // more of them with the first one
    int freeDiamond = 0;    // and with all others
    std::string desc;
    int gameId = 0;     // the edition that sells it
    int mappingId = 0;  // its number for the payment service of a channel
};

/// In front of a store's receipt. By itself it tells that an order is for something that was paid already.
inline const std::string receiptMark = "#APPLEPAY#";

class TemplatePayment : public Registry<TemplatePayment> {
public:
    /// Sorts them by price.
    void Set(std::vector<Payment> payments);

    std::vector<const Payment*> GetAllPaymentByType(PaymentType type) const;
    std::vector<const Payment*> GetAllPaymentByGameId(int gameId) const;
    std::vector<const Payment*> GetAllPaymentByGameId_PayType(int gameId, PaymentType type) const;
    const Payment* GetPaymentById(int id) const;
    std::vector<std::string> GetProductIdList() const;
    std::vector<std::string> GetProductIdListByGameID(int gameId) const;

private:
    std::vector<Payment> paymentList;
};

/// A month card.
struct APayCouponData {
    int id = 0;
    std::string sName, iconName, des, ruleDes;
    int price = 0;
    std::vector<int> lRewards;  // what it pays on each day
};
struct APayCouponLoader : Rows<APayCouponData>, Registry<APayCouponLoader> {
    const APayCouponData* OnGetData(int id) const { return Find(id); }
    int OnGetDayReward(int id, int day) const {
        const APayCouponData* const card = Find(id);
        return card && day >= 0 && day < int(card->lRewards.size()) ? card->lRewards[std::size_t(day)] : 0;
    }
};

/// One item of the gift for the first payment.
struct APayFirstRewardData {
    std::int64_t productId = 0;
    int productNum = 0;
};
struct APayFirstRewardDataLoader : Registry<APayFirstRewardDataLoader> {
    std::vector<APayFirstRewardData> m_vPay;
    const std::vector<APayFirstRewardData>& GetAllPayFirstRewardData() const { return m_vPay; }
};

/// What paying so much in all brings.
struct APayPlusRewardData {
    int id = 0, moneyNeeded = 0;
    ARewardData rewardData;
};
struct APayPlusRewardLoader : Rows<APayPlusRewardData>, Registry<APayPlusRewardLoader> {
    const APayPlusRewardData* OnGetData(int id) const { return Find(id); }
    const APayPlusRewardLoader& OnGetAllData() const { return *this; }
};

// For the server; no table of this client fills them.

enum class EPaymentType { Diamond, Coupon };
struct APaymentData {
    int id = 0;
    double price = 0;
    EPaymentType payType = EPaymentType::Diamond;
    int paramValue1 = 0, paramValue2 = 0, paramValue3 = 0;
};
struct APaymentDataLoader : Rows<APaymentData>, Registry<APaymentDataLoader> {};
struct APayLotteryData {
    int id = 0, dropID = 0;
};
struct APayLotteryDataLoader : Rows<APayLotteryData>, Registry<APayLotteryDataLoader> {};

/// An order, with its prices in the smallest unit of the currency.
struct AOrder {
    std::string m_sOrderID;
    int m_iPartnerID = 0, m_iServerID = 0;
    std::string m_sUserName;
    std::int64_t m_iAvatarID = 0;
    int m_iStatus = 0;
    std::int64_t m_iOrderRMB = 0, m_iTrueRMB = 0;  // asked for, and paid
    int m_iProductID = 0, m_iAmount = 0;
    std::string m_sRemark;
    std::uint64_t m_iCreatedAt = 0, m_iUpdatedAt = 0;
};
