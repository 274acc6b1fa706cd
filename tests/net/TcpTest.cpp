/*
 * Runs a net::Connection against a small blocking server in the same process. Connect() leaves
 * each test with an accepted client and one request, "A.B" with index 0, on its way. Whatever
 * reaches the connection later has to be passed on by HandleNext(), which in turn fills the answer
 * or the end that the tests wait for.
 */
#include <gtest/gtest.h>

#include <thread>

#include "LogCapture.h"
#include "OneTextServer.h"
#include "engine/World.h"
#include "net/Connection.h"
#include "net/IPConverter.h"

namespace {

/// One end of a connection over plain TCP, at a port of the loopback that only the test knows.
class TcpServer {
public:
    ~TcpServer() {
        HangUp();
        close(listening);
    }
    void Accept() { client = accept(listening, nullptr, nullptr); }
    void HangUp() {
        // Leaves -1 behind, so that the destructor doesn't close the same number again after a
        // test has hung up.
        if (client >= 0) close(std::exchange(client, -1));
    }
    void Say(const std::string& bytes) { ASSERT_EQ(write(client, bytes.data(), bytes.size()), ssize_t(bytes.size())); }
    /// Goes on until the client has gone, and hangs up if it never does.
    bool TalksToNobody() {
        for (int word = 0; word < 300; ++word) {
            // Without MSG_NOSIGNAL, writing to a client that has gone would kill the test with
            // SIGPIPE. The 300 rounds of 100 ms give it about 30 seconds.
            if (send(client, "x", 1, MSG_NOSIGNAL) < 0) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
        HangUp();
        return false;
    }
    /// So many bytes, or fewer when the client ends it before.
    std::string Hear(std::size_t length) {
        std::string heard(length, '\0');
        // A failed recv gives -1, which has to become 0 before the cast, or the resize would ask
        // for an enormous text.
        heard.resize(std::size_t(std::max(recv(client, heard.data(), length, MSG_WAITALL), ssize_t(0))));
        return heard;
    }

    int port = 0;

private:
    // The port is declared further up, so its own initial 0 can't overwrite what this call puts
    // there.
    int listening = ListenOnLoopback(port), client = -1;
};

class PlainTcp : public testing::Test {
protected:
    PlainTcp() {
        connection.onEnd = [this](net::End how) { end = how; };
    }
    void Connect(const std::string& host, bool convertIP) {
        ASSERT_TRUE(connection.Connect(host, server.port, convertIP));
        server.Accept();
        while (!connection.Send("A.B", false, {}, [this](std::string_view record) { answer = record; })) HandleNext();
    }
    void HandleNext() {
        net::WaitForArrivals(std::chrono::seconds(1));
        for (const net::Arrival& arrival : net::TakeArrivals()) {
            // The arrivals aren't kept per connection, so those of another socket, such as one
            // from an earlier Connect(), are passed over.
            if (arrival.socket == connection.SocketNumber()) connection.Handle(arrival);
        }
    }

    engine::World world;
    const LogCapture log;
    TcpServer server;
    net::Connection connection;
    std::string answer;
    std::optional<net::End> end;
};

TEST_F(PlainTcp, CarriesCallsAndAnswersAndEndsWithTheServer) {
    Connect("localhost", true);
    const std::string request = net::ToBytes({net::Frame::Type::Request, 0, "A.B", {}});
    EXPECT_EQ(server.Hear(request.size()), request);
    server.Say(net::ToBytes({net::Frame::Type::Result, 0, {}, "yes"}));
    while (answer.empty()) HandleNext();
    EXPECT_EQ(answer, "yes");
    server.HangUp();
    while (!end) HandleNext();
    EXPECT_EQ(end, net::End::Lost);
}

TEST_F(PlainTcp, SendsWhatWasSaidBeforeItIsClosed) {
    Connect("127.0.0.1", false);
    connection.Close();
    EXPECT_EQ(end, net::End::Asked);
    // The request has only 16 bytes, so Hear(100) returns once the client has closed its end.
    EXPECT_FALSE(server.Hear(100).empty());
}

TEST_F(PlainTcp, EndsSoonAlsoWhenTheServerOnlyTalks) {
    Connect("127.0.0.1", false);
    connection.Send("A.B", false, std::string(16 << 20, 'y'), {});  // more than the way to it holds
    // The server has to talk while Close() is under way, hence a thread of its own.
    std::thread talking([&] { EXPECT_TRUE(server.TalksToNobody()); });
    connection.Close();
    talking.join();
}

TEST_F(PlainTcp, TellsAPeerThatAsksWhichSitesMayConnect) {
    Connect("127.0.0.1", false);
    // Takes the first request off the wire, so that the policy is the next thing heard.
    const std::string request = server.Hear(net::ToBytes({net::Frame::Type::Request, 0, "A.B", {}}).size());
    server.Say("<policy-file-");
    HandleNext();
    server.Say("request/>");
    HandleNext();
    EXPECT_EQ(server.Hear(net::PolicyRequest::Answer().size()), net::PolicyRequest::Answer());
    server.Say(net::ToBytes({net::Frame::Type::Result, 0, {}, "yes"}));
    while (answer.empty()) HandleNext();
}

TEST_F(PlainTcp, SaysWhenNoAddressAnswers) {
    for (const char* host : {"0.0.0.0", "::", "no address"}) {
        // Connect() reports these failures through onEnd and not by its result, so an old end
        // would stop the wait at once.
        end.reset();
        ASSERT_TRUE(connection.Connect(host, server.port, false));
        while (!end) HandleNext();
        EXPECT_EQ(end, net::End::Lost) << host;
    }
    EXPECT_TRUE(log.Has("RPCClient Exception:socket error 10049"));
}

TEST(IPConverter, KeepsTheAddressAndCallsItIPv4) {
    std::string address;
    int family = 0;
    IPConverter::getIPType("example.org", "80", address, family);
    EXPECT_EQ(address, "example.org");
    EXPECT_EQ(family, IPConverter::IPv4);
    EXPECT_FALSE(IPConverter::GetAddressList("127.0.0.1", "80").empty());
}

}  // namespace
