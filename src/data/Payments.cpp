/*
 * Keeps all offers in one list sorted by price and answers each question by filtering that list.
 * Set has to come first, and it replaces the whole list, so pointers handed out earlier must not
 * be used after it. The lists of product ids are built from the same filters and hold copies of
 * the strings.
 */
#include "data/Payments.h"

#include <algorithm>

namespace {

std::vector<std::string> Products(const std::vector<const Payment*>& payments) {
    std::vector<std::string> products;
    for (const Payment* const payment : payments) products.push_back(payment->productId);
    return products;
}

}  // namespace

void TemplatePayment::Set(std::vector<Payment> payments) {
    paymentList = std::move(payments);
    // Stable, so that offers with equal prices keep the order in which they were passed in.
    std::stable_sort(paymentList.begin(), paymentList.end(),
                     [](const Payment& a, const Payment& b) { return a.price < b.price; });
}

std::vector<const Payment*> TemplatePayment::GetAllPaymentByType(PaymentType type) const {
    return FindAll(paymentList, [&](const Payment& payment) { return payment.type == type; });
}
std::vector<const Payment*> TemplatePayment::GetAllPaymentByGameId(int gameId) const {
    return FindAll(paymentList, [&](const Payment& payment) { return payment.gameId == gameId; });
}
std::vector<const Payment*> TemplatePayment::GetAllPaymentByGameId_PayType(int gameId, PaymentType type) const {
    return FindAll(paymentList,
                   [&](const Payment& payment) { return payment.gameId == gameId && payment.type == type; });
}

const Payment* TemplatePayment::GetPaymentById(int id) const {
    const auto found = FindAll(paymentList, [&](const Payment& payment) { return payment.id == id; });
    // An unknown id gives null, as front() must not be called on an empty list.
    return found.empty() ? nullptr : found.front();
}

std::vector<std::string> TemplatePayment::GetProductIdList() const {
    return Products(FindAll(paymentList, [](const Payment&) { return true; }));
}
std::vector<std::string> TemplatePayment::GetProductIdListByGameID(int gameId) const {
    return Products(GetAllPaymentByGameId(gameId));
}
