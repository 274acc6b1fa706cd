// A client of the local server without a game behind it.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "LocalServer.h"
#include "core/ApiDateTime.h"
#include "engine/ReplaceFile.h"
#include "net/Frame.h"
#include "net/WebSocketClient.h"
#include "protocol/Codec.h"
#include "protocol/signin.h"

/// Sends whatever it likes.
class Caller {
public:
    explicit Caller(const std::string& address) : socket(address) {
        while (!isOpen && !isClosed) Listen();
    }

    void Send(std::string bytes) { socket.Send(std::move(bytes)); }
    /// Gives the index, by which the reply is known.
    std::uint32_t SendCall(const char* service, std::string record) {
        Send(net::ToBytes({net::Frame::Type::Request, ++index, service, std::move(record)}));
        return index;
    }
    template <class Request>
    typename Request::Reply Ask(const Request& request) {
        const std::uint32_t asked = SendCall(Request::service, protocol::Encode(request));
        while (!replies.contains(asked) && !isClosed) Listen();
        return protocol::Decode<typename Request::Reply>(replies[asked]);
    }

    std::int64_t Enter(const std::string& account, const std::string& name = "Rowan", int profession = 1) {
        Ask(CGEnterGameRequestData{"", 0, account, 0, ""});
        const std::int64_t avatar = Ask(CGCreateAvatarRequestData{name, profession}).iAvatarID;
        Ask(CGSelectAvatarRequestData{avatar});
        return avatar;
    }

    /// With an avatar that he has already. Gives its id, or 0 when he can't have it.
    std::int64_t ComeBack(const std::string& account, std::int64_t avatar) {
        Ask(CGEnterGameRequestData{"", 0, account, 0, ""});
        const GCSelectAvatarResultData selected = Ask(CGSelectAvatarRequestData{avatar});
        return selected.eResult == GCSelectAvatarResultData::EResult::Success ? selected.iAvatarID : 0;
    }

    /// What has arrived, of all callers.
    static void Listen() {
        net::WaitForArrivals(std::chrono::milliseconds(100));
        for (const net::Arrival& arrival : net::TakeArrivals()) {
            if (const auto caller = callers.find(arrival.socket); caller != callers.end())
                caller->second->Take(arrival);
        }
    }

    template <class Record>
    std::vector<Record> Pushed() const {
        std::vector<Record> records;
        for (const net::Frame& push : pushes) {
            if (push.index == Record::pushIds[0]) records.push_back(protocol::Decode<Record>(push.record));
        }
        return records;
    }

    std::map<std::uint32_t, std::string> replies;
    bool isOpen = false, isClosed = false;
    int closeCode = 0;

private:
    void Take(const net::Arrival& arrival) {
        isOpen |= arrival.kind == net::Arrival::Kind::Opened;
        isClosed |= arrival.kind == net::Arrival::Kind::Closed;
        closeCode = arrival.closeCode;
        if (arrival.kind != net::Arrival::Kind::Binary) return;
        std::vector<net::Frame> frames;
        reader.Add(arrival.bytes, frames);
        for (net::Frame& frame : frames) {
            if (frame.type == net::Frame::Type::Result) {
                replies[frame.index] = std::move(frame.record);
            } else {
                pushes.push_back(std::move(frame));
            }
        }
    }

    net::WebSocketClient socket;
    net::FrameReader reader;
    std::vector<net::Frame> pushes;
    std::uint32_t index = 0;

    struct Entry {
        explicit Entry(Caller& caller) : number(caller.socket.Number()) { callers[number] = &caller; }
        ~Entry() { callers.erase(number); }
        int number;
    };
    static inline std::map<int, Caller*> callers;  // by socket
    Entry entry{*this};
};

class LocalServerTest : public testing::Test {
protected:
    LocalServerTest() { std::filesystem::remove_all(folder); }
    ~LocalServerTest() override { std::filesystem::remove_all(folder); }

    /// From now on the server's clock is so far ahead.
    void JumpAhead(std::int64_t seconds) const {
        engine::ReplaceFile(folder / "clock.txt", std::to_string(ApiDateTime::LocalZone() + seconds));
    }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "server-test";
};
