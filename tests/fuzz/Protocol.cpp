// Decodes whatever comes as each kind of record. The first two bytes choose the kind.
#include <cstdlib>

#include "protocol/dbcache.h"
#include "protocol/game.h"
#include "protocol/gm.h"
#include "protocol/login.h"
#include "protocol/master.h"
#include "protocol/pay.h"

namespace {

/// What could be read can be written, and reads the same again.
template <class Record>
void Check(std::string_view bytes) {
    const auto record = protocol::Decode<Record>(bytes);
    protocol::ToJson(record);
    const std::string written = protocol::Encode(record);
    if (protocol::Encode(protocol::Decode<Record>(written)) != written) std::abort();
}

constexpr void (*checks[])(std::string_view) = {
#define RECORD(type) Check<type>,
#include "protocol/dbcache.records"
#include "protocol/game.records"
#include "protocol/gm.records"
#include "protocol/login.records"
#include "protocol/master.records"
#include "protocol/pay.records"
#undef RECORD
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size < 2) return 0;
    const std::size_t kind = (std::size_t(data[0]) << 8 | data[1]) % std::size(checks);
    try {
        checks[kind]({reinterpret_cast<const char*>(data) + 2, size - 2});
    } catch (const protocol::ProtocolError&) {
    }
    return 0;
}
