// One connection of a client, to the login server or to the game: takes in calls and sends the answers.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Player.h"
#include "WebSocketServer.h"
#include "net/Frame.h"
#include "protocol/Codec.h"

class Client : public Peer {
public:
    /// The address is that of this server, as the client knows it.
    Client(std::string greeting, std::string address) : address(std::move(address)), greeting(std::move(greeting)) {}

    /// What is pushed while a call is answered follows the answer.
    template <class Record>
    void Push(const Record& record) {
        pushes.push_back(net::ToBytes({net::Frame::Type::Push, Record::pushIds[0], {}, protocol::Encode(record)}));
        if (!isAnswering) SendPushes();
    }

    /// All that wait for it, unless answers come late.
    void AnswerCalls();

    const std::string address;
    std::string account;
    std::optional<Player> player;  // with the avatar that was selected

private:
    void OnOpen() override { SendText(greeting); }
    void OnBytes(std::string_view bytes) override;
    void AnswerCall(const net::Frame& call);
    void SendPushes();

    std::string greeting;
    std::vector<std::string> pushes;
    net::FrameReader reader{1u << 20};  // nobody calls with more
    std::vector<net::Frame> waiting;    // to be answered
    bool isAnswering = false;
};

template <class Record>
void Player::Push(const Record& record) {
    client.Push(record);
}
