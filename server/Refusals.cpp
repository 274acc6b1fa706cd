#include "Refusals.h"

#include <initializer_list>
#include <string_view>
#include <unordered_map>

#include "protocol/Codec.h"
#include "protocol/game.h"
#include "protocol/login.h"

namespace {

constexpr int highestCode = 4096, systemError = 2048;

template <class Code>
void Refuse(Code& code) {
    if constexpr (std::is_enum_v<Code>) {
        // Without a name for it, the last one: successes come first.
        for (int number = 0; number <= highestCode; ++number) {
            if (NameOf(Code(number))) code = Code(number);
        }
        for (const std::string_view wanted : {"SystemFailed", "SystemError", "Failed", "Fail"}) {
            for (int number = 0; number <= highestCode; ++number) {
                const char* const name = NameOf(Code(number));
                if (name && name == wanted) code = Code(number);
            }
        }
    } else {
        code = systemError;
    }
}

template <class Reply>
std::string Refusal() {
    Reply reply;
    if constexpr (requires { reply.eResult; }) Refuse(reply.eResult);
    if constexpr (requires { reply.iResult; }) Refuse(reply.iResult);
    if constexpr (requires { reply.eUsePropResult; }) Refuse(reply.eUsePropResult);
    try {
        return protocol::Encode(reply);
    } catch (const protocol::ProtocolError&) {
        return {};  // a record of which nothing is known can be read, too
    }
}

using Refusals = std::unordered_map<std::string_view, std::string (*)()>;

template <class Record>
void Add(Refusals& refusals) {
    if constexpr (requires { Record::service; }) {
        if constexpr (!std::is_same_v<typename Record::Reply, NoReply>) {
            refusals[Record::service] = Refusal<typename Record::Reply>;
        }
    }
}

}  // namespace

std::optional<std::string> RefusalOf(const std::string& service) {
    static const Refusals refusals = [] {
        Refusals all;
#define ENUMERATION(type, name)
#define RECORD(type) Add<type>(all);
#include "protocol/game.types"
#include "protocol/login.types"
#undef RECORD
#undef ENUMERATION
        return all;
    }();
    const auto refusal = refusals.find(service);
    return refusal == refusals.end() ? std::nullopt : std::optional(refusal->second());
}
