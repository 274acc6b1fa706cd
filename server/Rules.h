// What this server answers: one function for each call, in rules/, a file for each subject. It takes the player and the
// request and gives the reply:
//
//     GCSellPropResultData SellProp(Player& player, const CGSellPropRequestData& request) { ... }
//
//     const Rules bagRules{SellProp, UseProp};   // at the end of Bag.cpp
//
// Afterwards the players are told what has become of their avatars' parameters, and within a second everything is
// saved. A call that nobody answers here gets the refusal that its result declares, and so does one whose function
// throws.
#pragma once

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "Client.h"
#include "Player.h"
#include "protocol/Codec.h"

class Rules {
public:
    /// Those that take a Client are also for people who have yet to choose an avatar.
    template <class... Functions>
    explicit Rules(Functions*... functions) {
        (Add(functions), ...);
    }

    /// The reply's record; nothing for a call that gets none.
    static std::optional<std::string> Answer(Client& client, const std::string& service, std::string_view request);

private:
    template <class Who, class Reply, class Request>
    static void Add(Reply (*function)(Who&, const Request&)) {
        constexpr bool isSilent = std::is_same_v<typename Request::Reply, NoReply>;
        static_assert(std::is_same_v<Reply, std::conditional_t<isSilent, void, typename Request::Reply>>);
        Set(Request::service, [function](Client& client, std::string_view bytes) -> std::optional<std::string> {
            Who& who = As<Who>(client);
            const auto request = protocol::Decode<Request>(bytes);
            if constexpr (isSilent) {
                function(who, request);
                return {};
            } else {
                return protocol::Encode(function(who, request));
            }
        });
    }

    template <class Who>
    static Who& As(Client& client) {
        if constexpr (std::is_same_v<Who, Client>) {
            return client;
        } else {
            if (!client.player) throw std::runtime_error("no avatar was selected");
            return *client.player;
        }
    }

    using Function = std::function<std::optional<std::string>(Client&, std::string_view)>;
    static void Set(const char* service, Function function);
};
