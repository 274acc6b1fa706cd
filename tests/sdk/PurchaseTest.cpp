// The client is killed at every step of a purchase, and started again: what was paid is given exactly once.
// Its processes begin as copies of this one, without the thread of its sockets. So whatever opens sockets by itself is
// tested in another program.
#include <gtest/gtest.h>

#include <ctime>
#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <optional>

#include "LogCapture.h"
#include "core/Events.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/Preferences.h"
#include "engine/ReplaceFile.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/signin.h"
#include "results/AvatarRequests.h"
#include "results/OnlineSubsystem.h"
#include "results/PaymentRecords.h"
#include "results/PaymentService.h"
#include "results/SessionEvents.h"
#include "server/Caller.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"

namespace {

using std::filesystem::path;

constexpr int smallest = 1, diamonds = 60;  // the product, and what it brings; the first time, twice as many
// What a new avatar owns before he buys anything. The expected sums start from it: 500 + 2 * 60 =
// 620 after his first purchase, 680 after the second.
constexpr int atFirst = 500;

/// Answers what the game asks the player, and notes what it tells him.
class Player : public engine::Behaviour {
public:
    void Created() override {
        EventListener::Instance().RegistEventListener(EventDefs::ReceiveAvatarListEvent, *this, &Player::OnAvatars);
        EventListener::Instance().RegistEventListener("SystemTipEvent", BindEvent(*this, &Player::OnTip));
        EventListener::Instance().RegistEventListener("MessageBoxEvent", BindEvent(*this, &Player::OnBox));
    }
    void OnAvatars() { hasAvatars = true; }
    // Says yes to each normal tip that can be confirmed, and counts it as a question; other tips
    // are passed over. Some plays end with this count as their result, so a single question makes
    // them fail.
    void OnTip(const EventBase& event) {
        const auto& tip = dynamic_cast<const SystemTipEvent&>(event);
        if (tip.eTipType != TIPTYPE::NORMAL || !tip.confirmFunc) return;
        ++questions;
        tip.confirmFunc.Call("test");
    }
    // Each message is appended with a space behind it. That is why the expected words end in one,
    // and why two messages in a row read like "PurchasePaid PurchaseSuccess ". The text grows
    // until a test clears it.
    void OnBox(const EventBase& event) { told += dynamic_cast<const MessageBoxEvent&>(event).content + " "; }

    bool hasAvatars = false;
    int questions = 0;
    std::string told;
};

/// The game without its screens, in a process of its own. It plays the account's avatar at that place, which may be a
/// new one.
class Client {
public:
    // Runs only in a forked child. Clients of the same test open the same "client" folder, so what
    // one has recorded before it died is found by the next. The player must be there before Enter,
    // which waits for the list of avatars that he listens for.
    Client(const path& folder, const std::string& server, std::size_t avatar) {
        engine::log::ShowFrom(engine::log::Level::Error);
        engine::Preferences::Open(folder / "client");
        JoinFrames(world);
        OnlineSubsystem::Init();
        player = engine::CreateNode("Player")->Add<Player>();
        ChannelSdkHelper::Init();
        PondraHelper::Init(true);
        KorvuSdkHelper::Init(true);
        Enter(server, avatar);
    }
    // Also used to come back after a lost connection. The flag is therefore taken down first, or
    // the wait below would end at once with the old list.
    void Enter(const std::string& server, std::size_t avatar) {
        player->hasAvatars = false;
        AGameClient::OnConnect(server + "/game");
        // The request is made anew in each frame until it returns true, as the connection may not
        // be up at the first try.
        Until([] { return AClientApis::EnterGameServerRequest(0, "device", "", ""); });
        Until([this] { return player->hasAvatars; });
        const auto& avatars = OnlineSubsystem::avatarList;
        // A place just behind the last avatar means a new one: 0 with an empty list, 1 when there
        // is one already. A place beyond that would read past the end of the list, so avatars have
        // to be added one by one.
        if (avatar == avatars.size()) {
            AClientApis::CreateAvatarRequest(fmt::format("Rowan{}", avatar), 1);
        } else {
            AClientApis::SelectAvatarRequest(avatars[avatar].iAvatarID);
        }
        // A new avatar owns 500, so any money at all shows that his data has arrived. Purchases
        // must not be compared with a balance read before that.
        Until([] { return AGameClient::myAvatar().GetMoney() > 0; });
        PaymentService::Instance()->EnterCity();
        Run(0.1f);  // until the store is there
    }
    /// What the player has been told by the end of one more purchase.
    std::string Buy(const path& folder, const char* word) {
        // The word steers what becomes of the payment, so it has to be in the file before the
        // purchase starts. Clearing the old messages makes the result hold only what is said from
        // here on; it is empty if nothing was said in two minutes.
        engine::ReplaceFile(folder / "payment.txt", word);
        player->told.clear();
        PaymentService::Instance()->Buy(smallest);
        Until([this] { return !player->told.empty(); });
        return player->told;
    }
    /// False after two minutes.
    template <class Test>
    bool Until(Test test) {
        // 6000 frames of 0.02 seconds are the two minutes. The test is asked before each frame, so
        // a condition that already holds costs no frame. Most callers ignore the result and let
        // their next comparison fail instead.
        for (int frame = 0; frame < 6000; ++frame) {
            if (test()) return true;
            net::WaitForArrival(std::chrono::milliseconds(20));
            world.Frame(0.02);
        }
        return false;
    }
    void Run(float seconds) {
        // Goes by the clock of the world, not by counting frames. As it waits through Until, a run
        // of more than two minutes would be cut short there.
        const double end = world.clock.realTime + seconds;
        Until([&] { return world.clock.realTime >= end; });
    }

    engine::World world;
    engine::Ref<Player> player;
};

// Each test plays one or more clients, one after the other, against a server that works in the
// test's folder. The two sides meet in files there: payment.txt tells how a payment shall go,
// payments.json lists what was paid, and "client" keeps the records that outlive a client.
class PurchaseTest : public LocalServerTest {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        // Loaded once in the parent, before any fork, so that each child has the tables in its
        // copy of the memory and needs not read them again.
        TemplateManager::LoadAtOnce();
    }

    /// What the process ends with.
    template <class Play>
    int InAClient(const char* sdk, Play play, std::size_t avatar = 0) {
        const pid_t process = fork();
        if (process == 0) {
            GameConfig::Set("sdk", sdk);
            GameConfig::Set("steering", folder);
            // The parent has done this already, but with its own settings; the channel and the
            // folder set above differ from client to client.
            GameConfig::Init();
            Client client(folder, server->address, avatar);
            // With _exit the child neither returns into the test runner, where it would go on with
            // the remaining tests as a second copy, nor runs the parent's exit handlers.
            _exit(play(client));
        }
        int status = 0;
        waitpid(process, &status, 0);
        // A child that was ended by a signal, as in a crash, gives -1, which equals none of the
        // results the tests expect.
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    /// What the player of a new client is told, and nothing else.
    static auto Hears(const char* told) {
        // The comparison is exact, so "" demands silence, and a message that came twice fails as
        // well. The second of running gives what was left over from the last client time to
        // arrive.
        return [told](Client& client) {
            client.Run(1);
            return client.player->told == told ? 0 : 1;
        };
    }
    /// As if it was so much later.
    void Wait(int hours) const {
        // The parent edits the records itself, so no client may be running. Those of the last one
        // are read from the disk, as nothing of its memory is left.
        engine::Preferences::Open(folder / "client");
        PaymentRecords records = PaymentRecords::Read(), changed = records;
        for (auto& [product, open] : changed.open) {
            // The clock stays as it is and the time of the order moves: Wait(48) takes 172800
            // seconds off it. A negative number puts the order into the future, as if the clock
            // had been set back since.
            for (std::int64_t& asked : open.owed) asked -= hours * 3600;
        }
        EXPECT_TRUE(records.Replace(changed));
    }
    // Counts the payments in the server's list, whoever made them. Until the first one there may
    // be no file, which counts as 0.
    std::int64_t Paid() const {
        std::ifstream file(folder / "payments.json");
        return file ? std::int64_t(nlohmann::json::parse(file).size()) : 0;
    }

    // Optional, so that a test can end the server and put a new one in its place on the same
    // folder.
    std::optional<LocalServer> server{std::in_place, folder};
};

TEST_F(PurchaseTest, TellsThePlayerWhatHasBecomeOfIt) {
    // The rows share one avatar and one server, so their order matters. Only the first payment is
    // doubled: 120 diamonds, then 60 for each later one. The deferred payment stands last because
    // it may still come through in a later client and would add to that one's sum.
    const struct {
        const char *sdk, *word, *told;
        int brought;
    } cases[] = {
        {"0", "closed", "PurchaseNotHere ", 0},          {"0", "failed", "PurchaseFailed ", 0},
        {"0", "paid", "PurchaseSuccess ", 2 * diamonds},  // the first one
        {"0", "twice", "PurchaseSuccess ", diamonds},    {"1", "cancelled", "PurchaseCancel ", 0},
        {"1", "failed", "PurchaseFailed ", 0},           {"1", "twice", "PurchaseSuccess ", diamonds},
        {"2", "cancelled", "PurchaseCancel ", 0},        {"2", "paid", "PurchaseSuccess ", diamonds},
        {"3", "failed", "PurchaseFailed ", 0},           {"3", "silent", "PurchaseSuccess ", diamonds},
        {"0", "deferred", "PurchaseWaits ", 0},
    };
    for (const auto& each : cases) {
        engine::ReplaceFile(folder / "payment.txt", each.word);
        EXPECT_EQ(InAClient(each.sdk,
                            [&](Client& client) {
                                const std::int64_t before = AGameClient::myAvatar().GetMoney();
                                PaymentService::Instance()->Buy(smallest);
                                // A fixed time instead of a wait for the first word, so that a
                                // second message or a second helping of diamonds would be noticed
                                // too.
                                client.Run(5);
                                const std::int64_t brought = AGameClient::myAvatar().GetMoney() - before;
                                if (client.player->told == each.told && brought == each.brought) return 0;
                                // The error stream is not buffered, so this text gets out although
                                // the child ends without flushing anything.
                                std::cerr << client.player->told << brought << " diamonds\n";
                                return 1;
                            }),
                  0)
            << each.sdk << " " << each.word;
    }
}

TEST_F(PurchaseTest, IsNeverCalledFailedWhileItMayStillCome) {
    const path list = folder / "payments.json", hidden = folder / "hidden";
    const int ended = InAClient("0", [&](Client& client) {
        // A reference to the player's text, so each check below sees what has been added by then.
        const std::string& told = client.player->told;
        PaymentService::Instance()->Buy(smallest);
        client.Until([&] { return Paid() > 0; });
        // This happens between two frames, before the client can deal with anything that came in
        // since. When it then asks about the payment, the server can't find it.
        rename(list, hidden);  // now the server knows nothing of it
        client.Until([&] { return !told.empty(); });
        // Makes the client ask again while the payment is still unknown. It must not repeat
        // "PurchasePaid", and above all not speak of a failure.
        PaymentService::Instance()->EnterCity();
        client.Run(1);
        if (told != "PurchasePaid ") return 1;
        rename(hidden, list);
        PaymentService::Instance()->EnterCity();
        client.Run(1);
        return told == "PurchasePaid PurchaseSuccess " ? 0 : 2;
    });
    EXPECT_EQ(ended, 0);
}

TEST_F(PurchaseTest, CountsOnceWhenTheStoresOwnCodeTellsOfItAndWhenItIsRestored) {
    constexpr char product[] = "game.diamonds.60";
    engine::ReplaceFile(folder / "payment.txt", "silent");
    // Buys, waits until the server's list has grown, and takes the receipt from its end, where the
    // newest payment is. The number is noted first so that a second call waits for its own payment
    // and not for the earlier one.
    const auto pay = [&](Client& client) {
        const std::int64_t before = Paid();
        PaymentService::Instance()->Buy(smallest);
        client.Until([&] { return Paid() > before; });
        std::ifstream list(folder / "payments.json");
        return nlohmann::json::parse(list).back().at("receipt").get<std::string>();
    };
    // Plays the part of the store that restores a payment: the same receipt, brought by a message
    // to the node that also hears of ordinary transactions.
    const auto restore = [&](const std::string& receipt) {
        const PayHelper::Transaction restored{product, PayHelper::PurchaseState::Restored, receipt};
        engine::FindNode("PayHelper")->Send("OnTransactionComplete", restored);
    };
    const int ended = InAClient("0", [&](Client& client) {
        const std::string& told = client.player->told;
        Util_SDK::Init();
        // The receipt has to come first in this declaration: pay places the order, and only then
        // do the records hold an open one whose number can be read.
        const std::string receipt = pay(client), paid = PaymentRecords::Read().open[product].order + "|" + receipt;
        // A message with a third part is not of the expected form. It must be dropped without a
        // word, and must not use up the order either.
        engine::FindNode("Util_SDK")->Send("APPSTOREReceipt", paid + "|more");
        client.Run(1);
        if (!told.empty()) return 1;
        engine::FindNode("Util_SDK")->Send("APPSTOREReceipt", paid);
        client.Run(1);
        restore(receipt);
        // The first receipt is restored after it was counted and adds nothing. The second payment
        // is known by its restoration alone and adds 60, without another message: 500 + 120 + 60 =
        // 680.
        restore(pay(client));
        client.Run(3);
        return told == "PurchaseSuccess " && AGameClient::myAvatar().GetMoney() == atFirst + 3 * diamonds ? 0 : 2;
    });
    EXPECT_EQ(ended, 0);
}

TEST_F(PurchaseTest, WaitsInMemoryWhileTheDiskIsNoGood) {
    const path obstacle = folder / "client/preferences.new";
    const int ended = InAClient("0", [&](Client& client) {
        const LogCapture quiet;
        const std::string& told = client.player->told;
        PaymentService::Instance()->Buy(smallest);
        client.Until([&] { return Paid() > 0; });
        // A folder under this name keeps the client from writing its preferences there, so it
        // can't record the receipt.
        create_directory(obstacle);
        client.Run(2);  // the receipt has come
        if (!told.empty()) return 1;
        remove(obstacle);
        // Entering the city lets the client try again. The receipt has survived in memory only, so
        // the same process must still be running; then it is told and paid out once, 620 in all.
        PaymentService::Instance()->EnterCity();
        client.Run(1);
        return told == "PurchaseSuccess " && AGameClient::myAvatar().GetMoney() == atFirst + 2 * diamonds ? 0 : 2;
    });
    EXPECT_EQ(ended, 0);
}

TEST_F(PurchaseTest, IsForTheAvatarWhoHasOrderedHoweverLateItComes) {
    engine::ReplaceFile(folder / "payment.txt", "silent");
    const auto hasAfterASecond = [](std::int64_t expected) {
        return [expected](Client& client) {
            client.Run(1);
            return AGameClient::myAvatar().GetMoney() == expected ? 0 : 1;
        };
    };
    std::int64_t bought = 0;
    // In each round the first avatar pays, the second enters and must still own 500, then the
    // first finds his diamonds: 620, 680 and 740. The second is created in the first round and
    // selected in the later ones.
    for (const int days : {0, 2, -2}) {  // also by a clock that was set back
        const auto buy = [&](Client& client) {
            PaymentService::Instance()->Buy(smallest);
            return client.Until([&] { return Paid() > bought; }) ? 0 : 1;
        };
        EXPECT_EQ(InAClient("0", buy), 0);
        Wait(days * 24);
        EXPECT_EQ(InAClient("0", hasAfterASecond(atFirst), 1), 0) << "the store has delivered it to another one";
        // The number is raised here in the parent, before the fork. So the next round's purchase
        // waits for one payment more than there are now.
        EXPECT_EQ(InAClient("0", hasAfterASecond(atFirst + diamonds * (++bought + 1))), 0) << days;
    }
}

TEST_F(PurchaseTest, IsForThePlayersNextAvatarWhenHisIsDeleted) {
    constexpr std::int64_t all = atFirst + 2 * diamonds;
    engine::ReplaceFile(folder / "payment.txt", "silent");
    const auto buy = [&](Client& client) {
        PaymentService::Instance()->Buy(smallest);
        return client.Until([&] { return Paid() > 0; }) ? 0 : 1;
    };
    const auto deleteTheOther = [](Client& client) {
        client.Run(1);  // the store has delivered it
        if (AGameClient::myAvatar().GetMoney() != atFirst) return 1;
        // The front of the list is the avatar who has ordered, as he was created first. Once he is
        // gone the payment passes to the one playing, with the doubling of a first purchase: 620.
        AClientApis::DeleteAvatarRequest(OnlineSubsystem::avatarList.front().iAvatarID);
        return client.Until([] { return AGameClient::myAvatar().GetMoney() == all; }) ? 0 : 2;
    };
    EXPECT_EQ(InAClient("0", buy), 0);
    EXPECT_EQ(InAClient("0", deleteTheOther, 1), 0);
}

TEST_F(PurchaseTest, KeepsOtherAvatarsFromTheProductForADayAtMost) {
    const auto leaveAtThePage = [](Client&) {
        PaymentRecords records, left;
        // Writes the record of an order that the first avatar placed just now and never finished,
        // as if he had left on the page of the store.
        left.open["game.diamonds.60"] = {AGameClient::myAvatar().AvatarID, "A1", {std::time(nullptr)}};
        return records.Replace(left) ? 0 : 1;
    };
    const auto buysAndHears = [&](const char* told) {
        // The word is captured by value, because the parameter is gone by the time the returned
        // play runs.
        return [&, told](Client& client) { return client.Buy(folder, "paid") == told ? 0 : 1; };
    };
    EXPECT_EQ(InAClient("0", leaveAtThePage), 0);
    Wait(23);
    EXPECT_EQ(InAClient("0", buysAndHears("PurchaseSuccess ")), 0);
    EXPECT_EQ(InAClient("0", buysAndHears("PurchaseOfOther "), 1), 0);
    // 23 hours after the first order the other avatar was refused; 23 + 2 = 25 hours are past the
    // day. The owner's own finished purchase in between must not start a new day.
    Wait(2);
    EXPECT_EQ(InAClient("0", buysAndHears("PurchaseSuccess "), 1), 0) << "the later purchase has renewed it";
}

TEST_F(PurchaseTest, ThatWentWellAtAChannelLeavesNoDoubtAboutTheNext) {
    const auto buyThrice = [&](Client& client) {
        if (client.Buy(folder, "paid") != "PurchaseSuccess ") return 1;
        client.Run(2);  // the channel says so, too
        if (client.Buy(folder, "failed") != "PurchaseFailed ") return 2;
        if (client.Buy(folder, "paid") != "PurchaseSuccess ") return 3;
        // Any question on the way would mean that the client doubts the earlier payments, and
        // makes the result differ from 0.
        return client.player->questions;
    };
    for (const char* const sdk : {"1", "2", "3"}) EXPECT_EQ(InAClient(sdk, buyThrice), 0) << sdk;
}

TEST_F(PurchaseTest, HasAWordForEachPaymentAfterOneWithoutAnAnswer) {
    const auto buyAgainAndAgain = [&](Client& client) {
        engine::ReplaceFile(folder / "payment.txt", "left");
        PaymentService::Instance()->Buy(smallest);
        // A fixed time, since "left" brings no answer to wait for. The purchases that follow must
        // each get the word of their own payment, not one meant for this.
        client.Run(2);
        if (client.Buy(folder, "silent") != "PurchaseSuccess ") return 1;
        client.Run(1);
        for (int i = 0; i < 2; ++i) {
            // Failing twice in a row shows that the earlier open payment doesn't turn a later
            // failure into something else.
            if (client.Buy(folder, "failed") != "PurchaseFailed ") return 2;
        }
        const bool isKorvu = GameConfig::GetSdk() == GameConfig::ESdk::KORVU;  // it knows no other word
        if (client.Buy(folder, "cancelled") != (isKorvu ? "PurchaseFailed " : "PurchaseCancel ")) return 3;
        return client.Buy(folder, "paid") == "PurchaseSuccess " ? 0 : 4;
    };
    for (const char* const sdk : {"1", "2", "3"}) EXPECT_EQ(InAClient(sdk, buyAgainAndAgain), 0) << sdk;
}

TEST_F(PurchaseTest, AtAChannelIsToldOnceAfterARestart) {
    const auto leaveAtThePage = [](Client& client) {
        const engine::log::Listener listener([](engine::log::Level, std::string_view line) {
            // The client dies at the very line that reports the payment, before the player could
            // hear of it. If no such line comes, the play ends with 1.
            if (line.ends_with("is paid")) _exit(0);
        });
        PaymentService::Instance()->Buy(smallest);
        client.Run(5);
        return 1;
    };
    EXPECT_EQ(InAClient("2", leaveAtThePage), 0);
    EXPECT_EQ(InAClient("2", Hears("PurchaseSuccess ")), 0);
    EXPECT_EQ(InAClient("2", Hears("")), 0);
}

TEST_F(PurchaseTest, OfASecondCardWaitsForTheEndOfTheFirst) {
    constexpr int card = 7;
    const auto buy = [&](Client& client) {
        for (const auto& [word, told] :
             {std::pair("deferred", "PurchaseWaits "), std::pair("paid", "PurchaseSuccess ")}) {
            engine::ReplaceFile(folder / "payment.txt", word);
            client.player->told.clear();
            PaymentService::Instance()->Buy(card);
            client.Run(3);
            // Three seconds show whether more than one message comes. The second purchase may
            // bring only one success here; the other is left for the next client, which must hear
            // it exactly once.
            if (client.player->told != told) return 1;
        }
        return 0;
    };
    EXPECT_EQ(InAClient("0", buy), 0);
    EXPECT_EQ(InAClient("0", Hears("PurchaseSuccess ")), 0);
}

TEST_F(PurchaseTest, EndsWithAWordWhenTheServerHasKnownNothingOfItForAWeek) {
    const auto buy = [&](Client& client) {
        PaymentService::Instance()->Buy(smallest);
        client.Until([&] { return Paid() > 0; });
        rename(folder / "payments.json", folder / "hidden");
        client.Until([&] { return !client.player->told.empty(); });
        return client.player->told == "PurchasePaid " ? 0 : 1;
    };
    EXPECT_EQ(InAClient("0", buy), 0);
    // Five and six days of refusals stand on either side of the limit. With five the client still
    // says that it is paid; with six it gives the last word, after which a further client hears
    // nothing.
    for (const std::set<std::int64_t>& days : {std::set<std::int64_t>{1, 2, 3, 4, 5}, {1, 2, 3, 4, 5, 6}}) {
        engine::Preferences::Open(folder / "client");
        PaymentRecords records = PaymentRecords::Read(), changed = records;
        // An assertion, because front() below needs an entry. In the second round it also shows
        // that the receipt was kept after five days.
        ASSERT_EQ(changed.receipts.size(), 1u);
        changed.receipts.front().refusals = days;
        ASSERT_TRUE(records.Replace(changed));
        EXPECT_EQ(InAClient("0", Hears(days.size() < 6 ? "PurchasePaid " : "PurchaseUnknown ")), 0);
    }
    EXPECT_EQ(InAClient("0", Hears("")), 0);
}

TEST_F(PurchaseTest, IsToldToWhoeverLostTheConnectionMeanwhile) {
    const int ended = InAClient("2", [&](Client& client) {
        const std::string& told = client.player->told;
        PaymentService::Instance()->Buy(smallest);
        client.Until([&] { return Paid() > 0; });
        server->Stop(SIGKILL);
        // The new server works in the same folder and so knows the payment. It may have another
        // address, which Enter is given below. It belongs to this play and is destroyed before the
        // child's _exit.
        const LocalServer next(folder);
        client.Run(2);
        // Had the server been quick, he would have heard it before.
        const bool isTold = told.find("PurchaseSuccess") != told.npos;
        client.player->told.clear();
        client.Enter(next.address, 0);
        // If he has heard it already, this ends at once and nothing more may have been said;
        // otherwise the success has to come now. Either way he is told once.
        client.Until([&] { return isTold || !told.empty(); });
        if (told != (isTold ? "" : "PurchaseSuccess ") || client.Buy(folder, "paid") != "PurchaseSuccess ") return 1;
        return client.player->questions;
    });
    EXPECT_EQ(ended, 0);
}

TEST_F(PurchaseTest, WhoeverLeavesByHisChannelEndsTheGame) {
    const auto leave = [](Client&) {
        ChannelSdkHelper::Exit();
        return engine::IsQuitting() ? 0 : 1;
    };
    EXPECT_EQ(InAClient("1", leave), 0);
}

class KilledClientTest : public PurchaseTest,
                         public testing::WithParamInterface<std::tuple<const char*, const char*, bool>> {};

TEST_P(KilledClientTest, GetsWhatWasPaidExactlyOnce) {
    // Results of a client. A planned death needs a number of its own, so that it can't be taken
    // for a finished purchase, a wrong sum or the -1 of a crash.
    constexpr int isWhole = 0, isWrong = 1, isDead = 9, mostSteps = 60;
    const auto [sdk, word, isServerKilled] = GetParam();
    engine::ReplaceFile(folder / "payment.txt", word);
    const auto hasAll = [&](Client& client) {
        // The first payment counts twice: none gives 500, one 620, three 500 + 60 * 4 = 740. It
        // waits for at least this sum, runs on for a moment and then demands exactly this sum, so
        // both a lost and a doubled payment are found.
        const std::int64_t paid = Paid(), expected = atFirst + diamonds * (paid + (paid > 0));
        client.Until([&] { return AGameClient::myAvatar().GetMoney() >= expected; });
        client.Run(0.6f);  // it would come again by now
        if (AGameClient::myAvatar().GetMoney() == expected) return true;
        std::cerr << AGameClient::myAvatar().GetMoney() << " diamonds instead of " << expected << "\n";
        return false;
    };
    int step = 0;
    // The client of step n dies at the n-th line logged during its purchase. The next one first
    // checks that all paid so far was given, then gets one line further. The loop ends when a
    // purchase is finished before its line is reached.
    for (int ended = isDead; ended == isDead && step < mostSteps;) {
        ++step;
        ended = InAClient(sdk, [&](Client& client) {
            if (!hasAll(client)) return isWrong;
            client.player->told.clear();
            int lines = 0;
            // Whatever it does leaves a line in the log.
            const engine::log::Listener listener([&](engine::log::Level, std::string_view) {
                if (++lines < step) return;
                // The server goes first, as nothing runs in this process after _exit. So both die
                // at the same step.
                if (isServerKilled) server->Tell(SIGKILL);
                _exit(isDead);
            });
            PaymentService::Instance()->Buy(smallest);
            client.Until([&] { return !client.player->told.empty(); });
            return isWhole;
        });
        ASSERT_TRUE(ended == isDead || ended == isWhole) << "before step " << step;
        if (!isServerKilled) continue;
        // Also done when the client came through and the server still runs. The new one starts
        // with nothing but the files in the folder.
        server->Stop(SIGKILL);
        server.emplace(folder);
    }
    // Each client checks what its predecessors left, so the last purchase needs one more client to
    // be checked.
    EXPECT_EQ(InAClient(sdk, [&](Client& client) { return hasAll(client) ? isWhole : isWrong; }), isWhole);
    EXPECT_GT(step, 5);
    // Reaching the limit would mean that no purchase was ever finished. The bounds around it make
    // sure that the client died at several places, and that more than one payment was made.
    EXPECT_LT(step, mostSteps);
    EXPECT_GT(Paid(), 1);
}

INSTANTIATE_TEST_SUITE_P(OfEachChannel, KilledClientTest,
                         testing::Values(std::tuple("0", "paid", false), std::tuple("0", "deferred", false),
                                         std::tuple("1", "paid", false), std::tuple("2", "paid", false),
                                         std::tuple("3", "silent", false)));
// Here the server is killed along with the client, so both have to find their way back from their
// files.
INSTANTIATE_TEST_SUITE_P(AndHisServer, KilledClientTest,
                         testing::Values(std::tuple("0", "paid", true), std::tuple("2", "paid", true)));

}  // namespace
