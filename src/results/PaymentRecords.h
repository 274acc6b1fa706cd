// What is stored of purchases, so that nothing that was paid gets lost whenever the game ends. A copy is changed, and
// then replaces what is stored: all of it, or nothing.
//
//     1001_RechargeInfo   {"order": "1001|receipt", …}, the receipts of avatar 1001 that the server hasn't confirmed
//     Purchases           all else that is below, and whose those receipts are
//
// Both are encrypted. A text that can't be read is kept under its key and "_Unreadable".
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

struct PaymentRecords {
    /// For whom the store was last asked for a product. It stays until another avatar buys that product: whatever the
    /// store still delivers, and however late, is his.
    struct Open {
        std::int64_t avatar = 0;           // 0 when he was deleted
        std::string order;                 // the latest; empty once a receipt has taken it
        std::vector<std::int64_t> owed;    // answers of the store: when each was asked for, on this machine's clock
        std::vector<std::string> earlier;  // orders that still wait for receipts of their own

        void Ask(std::int64_t buyer, const std::string& newOrder);
        /// The store doesn't say which one it answers: the last one, as a rule.
        void Answer();
        /// For a receipt; empty when there is none left.
        std::string TakeOrder();
    };
    /// A payment at a channel, until somebody has decided on it.
    struct Page {
        std::int64_t avatar = 0;
        std::int64_t since = 0;  // on this machine's clock
    };
    struct Receipt {
        std::int64_t avatar = 0;  // 0 when nobody knows who has paid
        std::string order;        // empty for a stray, which needs a new one
        std::string product;      // of the store; empty when it isn't known
        std::string text;
        std::set<std::int64_t> refusals;  // the days on which the server knew nothing of it
    };

    std::map<std::string, Open> open;   // by product
    std::map<std::string, Page> pages;  // by order
    std::vector<Receipt> receipts;
    std::set<std::string> settled;           // digests of the receipts that the server has decided on
    std::map<std::string, Receipt> damaged;  // by digest, without the text: the store delivers it again

    static PaymentRecords Read();
    /// Takes in what an avatar has from earlier versions.
    void ReadReceipts(std::int64_t avatar);
    /// What the store hasn't answered within a day it owes no more.
    void DropLapsed();
    static bool IsLapsed(std::int64_t since);
    /// The avatar was deleted: what he has paid, and still gets nothing for, is for whoever enters next.
    void Release(std::int64_t avatar);
    /// False, and nothing has changed, when the file can't be written.
    bool Replace(const PaymentRecords& changed);

    void Add(Receipt receipt);
    const Receipt* Find(const std::string& text) const;
    static std::string DigestOf(const std::string& receipt);

private:
    std::map<std::string, std::string> Texts() const;

    std::map<std::int64_t, std::map<std::string, std::string>> others;  // members of no use, by avatar: as JSON
};
