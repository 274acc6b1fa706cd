/*
 * Keeps purchases as encrypted JSON in the preferences and does the bookkeeping of orders by
 * product. Read takes the common object first, then has ReadReceipts fetch the receipts of the
 * avatars named there and joins the two by order. Texts goes the other way, and Replace compares
 * the Texts of both states to write what differs. Since a key is written as a whole, an avatar's
 * receipts must be read before one is added for him; members that can't be used wait in others and
 * are written back.
 */
#include "results/PaymentRecords.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>

#include <cstdlib>
#include <ctime>
#include <nlohmann/json.hpp>
#include <optional>

#include "core/ApiDateTime.h"
#include "core/SecurePrefs.h"
#include "core/typeParser.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

namespace Preferences = engine::Preferences;
using Json = nlohmann::ordered_json;

namespace {

constexpr const char* purchases = "Purchases";

std::string KeyOf(std::int64_t avatar) { return std::to_string(avatar) + "_RechargeInfo"; }

void SetAside(const std::string& name) {
    std::string aside = name + "_Unreadable";
    while (SecurePrefs::HasKey(aside, false)) aside += '_';
    // The text moves as it lies there, still encrypted, so nothing is lost even when decrypting is
    // what failed.
    Preferences::SetText(Crypto::Encrypt(aside), Preferences::GetText(Crypto::Encrypt(name)));
    Preferences::Delete(Crypto::Encrypt(name));
    engine::log::Warning("stored purchases can't be read; they are kept as \"{}\"", aside);
}

Json Stored(const std::string& name) {
    try {
        const std::string text = SecurePrefs::GetString(name);
        if (text.empty()) return Json::object();
        // Text that throws, or that parses to something other than an object, goes on to SetAside;
        // empty text doesn't.
        if (Json stored = Json::parse(text); stored.is_object()) return stored;
    } catch (const std::exception&) {
    }
    SetAside(name);
    return Json::object();
}

/// A damaged one costs itself only.
template <class Take>
void ForEach(const Json& all, const char* member, Take&& take) {
    const auto found = all.find(member);
    if (found == all.end()) return;
    for (const auto& [key, value] : found->items()) {
        try {
            take(key, value);
        } catch (const Json::exception&) {
            engine::log::Warning("one of the stored purchases is damaged");
        }
    }
}

std::set<std::int64_t> RefusalsOf(const Json& receipt) { return receipt.value("refusals", std::set<std::int64_t>()); }

}  // namespace

std::string PaymentRecords::DigestOf(const std::string& receipt) {
    constexpr std::size_t bytes = 8;
    unsigned char digest[EVP_MAX_MD_SIZE];
    EVP_Digest(receipt.data(), receipt.size(), digest, nullptr, EVP_sha256(), nullptr);
    // Two digits for each byte, so 0x0a gives "0a" and eight bytes give 16 characters. These
    // strings are compared with stored ones: another length would no longer match them.
    return fmt::format("{:02x}", fmt::join(digest, digest + bytes, ""));
}

void PaymentRecords::Open::Ask(std::int64_t buyer, const std::string& newOrder) {
    // As many orders are kept as answers are owed, and the latest ones win. With order "B",
    // earlier {"A"} and one answer owed, earlier becomes {"A", "B"} and then {"B"}; "C" is the new
    // order and two answers are owed. Another buyer starts with no earlier orders.
    if (!order.empty()) earlier.push_back(order);
    // Nothing comes for the others any more.
    const std::size_t needed = avatar == buyer ? std::min(owed.size(), earlier.size()) : 0;
    earlier.erase(earlier.begin(), earlier.end() - std::ptrdiff_t(needed));
    avatar = buyer;
    order = newOrder;
    owed.push_back(std::time(nullptr));
}

void PaymentRecords::Open::Answer() {
    // The times are in the order of asking, so the newest goes.
    if (!owed.empty()) owed.pop_back();
}

std::string PaymentRecords::Open::TakeOrder() {
    // With order "C" and earlier {"B"}, three calls give "C", "B" and an empty text.
    if (order.empty() && !earlier.empty()) {
        order = std::move(earlier.back());
        earlier.pop_back();
    }
    return std::exchange(order, "");
}

bool PaymentRecords::IsLapsed(std::int64_t since) {
    // The distance counts in both directions: a time that lies over a day ahead, after the clock
    // was set back, lapses too.
    return std::abs(std::time(nullptr) - since) > ApiDateTime::secondsOfDay;
}

void PaymentRecords::DropLapsed() {
    // Avatar and orders stay, so a receipt that comes later still finds its buyer.
    for (auto& [product, each] : open) std::erase_if(each.owed, IsLapsed);
}

void PaymentRecords::Release(std::int64_t avatar) {
    // His receipts must be in memory first; those that lay unread under his own key would
    // otherwise stay bound to him.
    ReadReceipts(avatar);
    const auto release = [&](auto& each) {
        if (each.avatar != avatar) return false;
        each.avatar = 0;
        each.order.clear();
        return true;
    };
    for (auto& [product, each] : open) {
        if (release(each)) each.earlier.clear();
    }
    for (Receipt& each : receipts) release(each);
    std::erase_if(pages, [&](const auto& each) { return each.second.avatar == avatar; });
    // A receipt of this kind that the store delivers again is then treated like a new one.
    std::erase_if(damaged, [&](const auto& each) { return each.second.avatar == avatar; });
}

PaymentRecords PaymentRecords::Read() {
    PaymentRecords records;
    const Json stored = Stored(purchases);
    ForEach(stored, "open", [&](const std::string& product, const Json& open) {
        const Json& owed = open.at("owed");
        Open& each = records.open[product] = {open.at("avatar"), open.at("order")};
        if (owed.is_array()) {
            each.owed = owed.get<std::vector<std::int64_t>>();
        } else {  // an earlier version has only counted them
            each.owed.assign(owed.get<std::uint8_t>(), open.at("since").get<std::int64_t>());
        }
        each.earlier = open.value("earlier", each.earlier);
    });
    ForEach(stored, "pages", [&](const std::string& order, const Json& page) {
        records.pages[order] = {page.at("avatar"), page.at("since")};
    });
    ForEach(stored, "strays", [&](const std::string&, const Json& stray) {
        records.receipts.push_back(
            {stray.at("avatar"), "", stray.at("product"), stray.at("receipt"), RefusalsOf(stray)});
    });
    ForEach(stored, "settled", [&](const std::string&, const Json& digest) { records.settled.insert(digest); });
    ForEach(stored, "kept", [&](const std::string& order, const Json& kept) {
        Receipt receipt{kept.at("avatar"), order, kept.at("product"), "", RefusalsOf(kept)};
        records.ReadReceipts(receipt.avatar);
        // The text comes from the avatar's own key, product and refusals from here. When the text
        // is gone, what is known waits under its digest, by which a new delivery is recognised.
        const auto read = std::ranges::find(records.receipts, order, &Receipt::order);
        if (read != records.receipts.end()) {
            read->product = receipt.product;
            read->refusals = receipt.refusals;
        } else {
            records.damaged[kept.value("digest", "")] = std::move(receipt);
        }
    });
    records.DropLapsed();
    return records;
}

void PaymentRecords::ReadReceipts(std::int64_t avatar) {
    // The entry is made even if nothing turns out unusable: it marks the avatar as read, and has
    // Texts write his key after his last receipt is gone.
    const auto [unusable, isNew] = others.try_emplace(avatar);
    if (!isNew) return;
    const Json stored = Stored(KeyOf(avatar));
    for (const auto& [order, value] : stored.items()) {
        const std::string text = value.is_string() ? value.get<std::string>() : std::string();
        const auto parts = typeParser::Split(text, '|');
        // For avatar 1001, "1001|abc" is a receipt; "1002|abc" is kept as unusable.
        const bool isHis = parts.size() == 2 && typeParser::Parse<std::int64_t>(parts[0]) == avatar;
        if (isHis && !parts[1].empty() && !order.empty()) {
            receipts.push_back({avatar, order, "", std::string(parts[1])});
        } else {
            unusable->second[order] = value.dump();
        }
    }
}

std::map<std::string, std::string> PaymentRecords::Texts() const {
    std::map<std::string, Json> objects;
    for (const auto& [avatar, members] : others) {
        Json& object = objects[KeyOf(avatar)] = Json::object();
        for (const auto& [order, value] : members) object[order] = Json::parse(value);
    }
    Json all{{"open", Json::object()},
             {"pages", Json::object()},
             {"strays", Json::array()},
             {"settled", settled},
             {"kept", Json::object()}};
    for (const auto& [product, each] : open) {
        all["open"][product] = {
            {"avatar", each.avatar}, {"order", each.order}, {"owed", each.owed}, {"earlier", each.earlier}};
    }
    for (const auto& [order, each] : pages) all["pages"][order] = {{"avatar", each.avatar}, {"since", each.since}};
    const auto keep = [&](const Receipt& each, const std::string& digest) {
        all["kept"][each.order] = {
            {"avatar", each.avatar}, {"product", each.product}, {"digest", digest}, {"refusals", each.refusals}};
    };
    for (const auto& [digest, each] : damaged) keep(each, digest);
    for (const Receipt& each : receipts) {
        if (each.order.empty()) {
            all["strays"].push_back({{"avatar", each.avatar},
                                     {"product", each.product},
                                     {"receipt", each.text},
                                     {"refusals", each.refusals}});
        } else {
            // The text goes under the avatar's own key, the rest into the common object; Read
            // joins them again by order.
            objects[KeyOf(each.avatar)][each.order] = fmt::format("{}|{}", each.avatar, each.text);
            keep(each, DigestOf(each.text));
        }
    }
    objects[purchases] = std::move(all);
    std::map<std::string, std::string> texts;
    for (const auto& [name, object] : objects) {
        // Bytes that aren't UTF-8 are replaced; with the default handler dump would throw.
        texts[name] = object.dump(-1, ' ', false, Json::error_handler_t::replace);
    }
    return texts;
}

bool PaymentRecords::Replace(const PaymentRecords& changed) {
    const auto before = Texts(), after = changed.Texts();
    std::map<std::string, std::optional<std::string>> old;  // as they lie in the file
    for (const auto& [name, text] : after) {
        const auto same = before.find(name);
        if (same != before.end() && same->second == text) continue;
        const std::string key = Crypto::Encrypt(name);
        // Kept as it lies there, or as nothing if the key is new, so a failed Save can be undone.
        old[key] = Preferences::Has(key) ? std::optional(Preferences::GetText(key)) : std::nullopt;
        Preferences::SetText(key, Crypto::Encrypt(text));
    }
    if (Preferences::Save()) {
        *this = PaymentRecords(changed);
        return true;
    }
    // Otherwise the next Save would write the change that the caller was told had failed.
    for (const auto& [key, text] : old) {
        if (text) {
            Preferences::SetText(key, *text);
        } else {
            Preferences::Delete(key);
        }
    }
    return false;
}

void PaymentRecords::Add(Receipt receipt) {
    if (!receipt.order.empty()) ReadReceipts(receipt.avatar);  // beside those that he has already
    // An order has room for one.
    if (std::ranges::count(receipts, receipt.order, &Receipt::order) > 0) receipt.order.clear();
    receipts.push_back(std::move(receipt));
}

// The pointer leads into receipts and is good until they change or Replace succeeds.
const PaymentRecords::Receipt* PaymentRecords::Find(const std::string& text) const {
    const auto found = std::ranges::find(receipts, text, &Receipt::text);
    return found == receipts.end() ? nullptr : &*found;
}
