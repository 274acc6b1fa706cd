// Stored purchases are worth money: none gets lost because of another one, or of the disk.
#include "results/PaymentRecords.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "core/GameConfig.h"
#include "core/SecurePrefs.h"
#include "engine/Content.h"
#include "engine/Preferences.h"

namespace Preferences = engine::Preferences;

namespace {

class PaymentRecordsTest : public testing::Test {
protected:
    // The folder is emptied first because a run that was broken off may have left records in it.
    PaymentRecordsTest() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        std::filesystem::remove_all(folder);
        Preferences::Open(folder);
    }
    ~PaymentRecordsTest() override {
        std::filesystem::remove_all(folder);
        // The preferences are shared by the whole process, so later tests need the usual folder
        // back.
        Preferences::Open(usual);
    }

    // Initialized before the constructor's body opens the test's folder, so it still holds the one
    // in use until then.
    const std::filesystem::path usual = Preferences::Folder();
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "payment-records";
};

TEST_F(PaymentRecordsTest, KeepAllThatIsStored) {
    PaymentRecords records, changed;
    // The fields are the avatar, the latest order, the times of the answers still owed, and the
    // earlier orders that have no receipt yet.
    changed.open["gems"] = {7, "A2", {1000}, {"A0"}};
    changed.pages["A4"] = {7, 1000};
    changed.Add({7, "A1", "gems", "first"});
    changed.Add({8, "A3", "coins", "second"});
    changed.Add({0, "", "gems", "stray"});
    // A second receipt for A1 mustn't push out the first, though the list under 7_RechargeInfo has
    // room for only one receipt per order.
    changed.Add({7, "A1", "gems", "another for that order"});
    changed.receipts.front().refusals = changed.receipts[2].refusals = {5, 6};
    // Settled receipts are kept as digests, not as their text.
    changed.settled.insert(PaymentRecords::DigestOf("old"));
    ASSERT_TRUE(records.Replace(changed));
    // Opening the folder again makes the checks read what is on the disk and not what is still in
    // memory.
    Preferences::Open(folder);
    // Each order maps to "avatar|receipt". The receipt of avatar 8, the one without an order and
    // the second one for A1 aren't here, and yet Read() finds all of them.
    EXPECT_EQ(SecurePrefs::GetString("7_RechargeInfo"), R"({"A1":"7|first"})");

    const PaymentRecords read = PaymentRecords::Read();
    EXPECT_EQ(read.open.at("gems").order, "A2");
    EXPECT_EQ(read.open.at("gems").earlier, std::vector<std::string>{"A0"});
    EXPECT_EQ(read.pages.at("A4").since, 1000);
    EXPECT_EQ(read.Find("first")->refusals.size(), 2u);
    EXPECT_EQ(read.Find("stray")->refusals.size(), 2u);
    EXPECT_TRUE(read.settled.contains(PaymentRecords::DigestOf("old")));
    ASSERT_EQ(read.receipts.size(), 4u);
    EXPECT_EQ(read.Find("second")->avatar, 8);
    EXPECT_EQ(read.Find("second")->product, "coins");
    EXPECT_EQ(read.Find("stray")->order, "");
    EXPECT_EQ(read.Find("another for that order")->avatar, 7);
}

TEST_F(PaymentRecordsTest, LeaveNoReceiptOutBecauseOfADamagedOne) {
    // For avatar 7 only A1 and A5 can be used: A2 has no number for its avatar, A3 isn't a text,
    // and A4 belongs to avatar 8.
    SecurePrefs::SetString("7_RechargeInfo",
                           R"({"A1":"7|first","A2":"x|damaged","A3":5,"A4":"8|of another","A5":"7|second"})");
    PaymentRecords records = PaymentRecords::Read();
    records.ReadReceipts(7);
    ASSERT_EQ(records.receipts.size(), 2u);
    EXPECT_EQ(records.Find("second")->order, "A5");
    // Replace() is called on the present state and given a changed copy. Only the difference
    // reaches the stored list, here the removal of A1, and the entries that couldn't be used stay
    // as they were.
    PaymentRecords changed = records;
    std::erase_if(changed.receipts, [](const auto& receipt) { return receipt.order == "A1"; });
    ASSERT_TRUE(records.Replace(changed));
    EXPECT_EQ(SecurePrefs::GetString("7_RechargeInfo"),
              R"({"A2":"x|damaged","A3":5,"A4":"8|of another","A5":"7|second"})");
}

TEST_F(PaymentRecordsTest, KeepWhatCannotBeReadUnderAnotherKey) {
    const LogCapture log;
    // Writes past SecurePrefs: the key is the right one, but the value was never encrypted and
    // can't be decrypted. The next line does the opposite, a value that decrypts well but isn't
    // JSON.
    Preferences::SetText(Crypto::Encrypt("Purchases"), "of another key");
    SecurePrefs::SetString("7_RechargeInfo", "no JSON");
    PaymentRecords records = PaymentRecords::Read();
    records.ReadReceipts(7);
    PaymentRecords changed = records;
    changed.Add({7, "A1", "gems", "first"});
    ASSERT_TRUE(records.Replace(changed));
    Preferences::Open(folder);
    // Both unreadable values were moved aside before the new ones took their place.
    EXPECT_EQ(Preferences::GetText(Crypto::Encrypt("Purchases_Unreadable")), "of another key");
    EXPECT_EQ(SecurePrefs::GetString("7_RechargeInfo_Unreadable"), "no JSON");
    EXPECT_EQ(SecurePrefs::GetString("7_RechargeInfo"), R"({"A1":"7|first"})");
}

TEST_F(PaymentRecordsTest, HaveAnOrderForEachReceiptThatIsStillToCome) {
    PaymentRecords::Open open;
    open.Ask(7, "A1");
    open.Ask(7, "A2");
    // The latest order goes first, since the receipt most likely belongs to it. A1 waits among the
    // earlier ones and comes up once A2 and A3 have been taken and answered.
    EXPECT_EQ(open.TakeOrder(), "A2");
    open.Answer();
    open.Ask(7, "A3");
    EXPECT_EQ(open.TakeOrder(), "A3");
    open.Answer();
    EXPECT_EQ(open.TakeOrder(), "A1");
    open.Answer();
    EXPECT_EQ(open.TakeOrder(), "");

    open.Ask(7, "A4");
    // An answer without a receipt uses up one of those still owed, so A4 no longer waits for
    // anything.
    open.Answer();  // it has failed
    open.Ask(7, "A5");
    open.owed.clear();  // after a day
    open.Ask(8, "A6");
    EXPECT_EQ(open.TakeOrder(), "A6");
    // A4 was answered and A5 has lapsed, both for avatar 7, so after A6 nothing is left for avatar
    // 8.
    EXPECT_EQ(open.TakeOrder(), "") << "the others were for nothing, or for another avatar";
}

TEST_F(PaymentRecordsTest, OweAnAnswerForADayAfterEachPurchase) {
    const struct {
        std::vector<int> hours;  // since each of them
        // The limit is 24 hours. A time 25 hours ahead, as after the clock was set back, lapses as
        // well. In the last case only the purchase 25 hours ago goes and two remain.
        std::size_t owed;
    } cases[] = {{{23}, 1}, {{25}, 0}, {{-25}, 0}, {{25, 23}, 1}, {{26, 25}, 0}, {{25, 2, 1}, 2}};
    for (const auto& each : cases) {
        PaymentRecords records;
        records.open["gems"] = {7, "A1"};
        for (const int hours : each.hours) records.open["gems"].owed.push_back(std::time(nullptr) - hours * 3600);
        records.DropLapsed();
        EXPECT_EQ(records.open["gems"].owed.size(), each.owed) << each.hours.front();
        // Only the times are dropped. The entry itself stays and still tells who bought.
        EXPECT_EQ(records.open["gems"].avatar, 7);
    }
    SecurePrefs::SetString(
        "Purchases",
        fmt::format(R"({{"open":{{"gems":{{"avatar":7,"order":"A1","owed":2,"since":{}}}}}}})", std::time(nullptr)));
    // In this form "owed" is a count with one common time, and reading turns it into two separate
    // times.
    EXPECT_EQ(PaymentRecords::Read().open["gems"].owed.size(), 2u) << "stored by an earlier version";
}

TEST_F(PaymentRecordsTest, KnowWhoseAReceiptIsThatCannotBeRead) {
    const LogCapture log;
    PaymentRecords records, changed;
    changed.Add({7, "A1", "gems", "first"});
    ASSERT_TRUE(records.Replace(changed));
    // Spoils the stored receipt, while the digest and the order that were recorded with it stay
    // readable.
    Preferences::SetText(Crypto::Encrypt("7_RechargeInfo"), "damaged");
    for (int start = 0; start < 2; ++start) {  // nobody delivers it at the first
        records = PaymentRecords::Read();
        EXPECT_TRUE(records.receipts.empty());
        ASSERT_TRUE(records.damaged.contains(PaymentRecords::DigestOf("first")));
        EXPECT_EQ(records.damaged.begin()->second.order, "A1");
        changed = records;
        // An unrelated change, so that Replace() writes the records anew and has to carry the
        // damaged receipt over to the second round.
        changed.settled.insert("another");
        ASSERT_TRUE(records.Replace(changed));
    }
}

TEST_F(PaymentRecordsTest, StayAsTheyAreWhenTheDiskIsNoGood) {
    const LogCapture log;
    PaymentRecords records;
    std::filesystem::remove_all(folder);
    // A plain file where the folder should be makes every attempt to write fail.
    std::ofstream(folder) << "no folder";
    PaymentRecords changed;
    changed.Add({7, "A1", "gems", "first"});
    EXPECT_FALSE(records.Replace(changed));
    // A failed Replace() changes neither the records in memory nor the stored list, so the caller
    // can try again with the same copy.
    EXPECT_TRUE(records.receipts.empty());
    EXPECT_EQ(SecurePrefs::GetString("7_RechargeInfo"), "");

    std::filesystem::remove(folder);
    // With the file out of the way the same change goes through, and the folder doesn't have to be
    // opened again for it.
    EXPECT_TRUE(records.Replace(changed));
    EXPECT_EQ(records.receipts.size(), 1u);
}

}  // namespace
