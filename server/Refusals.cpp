// How each result says no. Many have a code for it; others a flag, which is no by itself.
#include <initializer_list>

#include "Session.h"
#include "protocol/game.h"

namespace {

template <class Enumeration>
Enumeration RefusalCode() {
    constexpr int highest = 4096;
    for (const std::string_view wanted : {"Fail", "Failed", "SystemError", "SystemFailed"}) {
        for (int number = 0; number <= highest; ++number) {
            const char* const name = NameOf(Enumeration(number));
            if (name && name == wanted) return Enumeration(number);
        }
    }
    // Otherwise the last one: successes come first.
    int last = 0;
    for (int number = 0; number <= highest; ++number) {
        if (NameOf(Enumeration(number))) last = number;
    }
    return Enumeration(last);
}

template <class Reply>
std::string Refusal() {
    Reply reply;
    if constexpr (requires { NameOf(reply.eResult); }) {
        reply.eResult = RefusalCode<decltype(reply.eResult)>();
    } else if constexpr (requires { reply.eUsePropResult; }) {
        reply.eUsePropResult = RefusalCode<decltype(reply.eUsePropResult)>();
    } else if constexpr (
        !requires { reply.bOK; } && !requires { reply.bSuccess; }) {
        return {};
    }
    return protocol::Encode(reply);
}

std::unordered_map<std::string_view, std::string (*)()> MakeRefusals() {
    std::unordered_map<std::string_view, std::string (*)()> refusals;
    const auto add = [&]<class Record>(std::type_identity<Record>) {
        if constexpr (requires { Record::service; }) {
            if constexpr (!std::is_same_v<typename Record::Reply, NoReply>) {
                refusals[Record::service] = Refusal<typename Record::Reply>;
            }
        }
    };
#define RECORD(type) add(std::type_identity<type>());
#include "protocol/game.records"
#undef RECORD
    return refusals;
}

}  // namespace

std::string RefusalOf(std::string_view service) {
    static const auto refusals = MakeRefusals();
    const auto refusal = refusals.find(service);
    return refusal == refusals.end() ? "" : refusal->second();
}
