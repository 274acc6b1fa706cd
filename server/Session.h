// One client's connection, and the answers to its calls. A call without an answer of its own gets the refusal that its
// result declares.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "WebSocketServer.h"
#include "net/Frame.h"
#include "protocol/Codec.h"

class Session : public Peer {
protected:
    /// The function takes the request and gives the reply.
    template <class Self, class Reply, class Request>
    void Answer(Reply (Self::*function)(const Request&)) {
        answers[Request::service] = [this, function](std::string_view bytes) {
            return protocol::Encode((static_cast<Self*>(this)->*function)(protocol::Decode<Request>(bytes)));
        };
    }

    /// What is pushed while a call is answered follows the answer.
    template <class Record>
    void Push(const Record& record) {
        pushes.push_back(net::ToBytes({net::Frame::Type::Push, Record::pushIds[0], {}, protocol::Encode(record)}));
        if (!isAnswering) SendPushes();
    }

private:
    void OnBytes(std::string_view bytes) override;
    void AnswerCall(const net::Frame& call);
    void SendPushes();

    std::unordered_map<std::string_view, std::function<std::string(std::string_view)>> answers;  // by service
    std::vector<std::string> pushes;
    net::FrameReader reader;
    bool isAnswering = false;
};

/// The answer of a call that isn't granted, as a record; nothing when its result can't say no.
std::string RefusalOf(std::string_view service);
