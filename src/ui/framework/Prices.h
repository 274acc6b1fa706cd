// What is paid, and with what: money of several kinds, or items.
#pragma once

#include <cstdint>
#include <string>

#include "data/Payments.h"
#include "data/Shops.h"
#include "ui/framework/UI_Base.h"

struct Price {
    int costType;  // an EMoneyType or an item
    std::int64_t amount;

    /// How much of it the player has.
    std::int64_t Owned() const;
    bool IsAffordable() const { return Owned() >= amount; }
    /// The name of its picture.
    std::string Icon() const;
    /// "300 diamonds", "Holy Crystal x30".
    std::string Text() const;
    /// The key of what the player is told when he has too little.
    const char* ShortageTip() const;
};

/// The amount with its picture, in red while it is too much.
void ShowPrice(const Cell& cell, std::string_view icon, std::string_view label, const Price& price);
/// The same, for a `<Price label="Cost"/>`, whose picture is its "CostIcon".
void ShowPrice(const Cell& cell, const std::string& label, const Price& price);

/// "Buy Holy Crown x1 for Holy Crystal x30?", with all that ConditionOf the item says.
std::string PurchaseQuestion(int itemID, const std::string& name, int count, const Price& price);

/// "$4.99", of what is bought with real money.
std::string MoneyText(const Payment& product);

/// Keeps the label below it at what the player has: the parts Gold and Diamonds.
class UI_Purse : public UI_Page {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    void Refresh();

    int payment = 0;
};
