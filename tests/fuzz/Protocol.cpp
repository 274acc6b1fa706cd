// Decodes whatever comes as each kind of record. The first two bytes choose the kind.
#include <cstdlib>

#include "protocol/MySerializer.h"

namespace {

using MySerializer::Value;

Value Read(int key, std::string_view bytes) {
    protocol::Decoder decoder(bytes);
    return MySerializer::Deserialize(key, {}, decoder);
}
std::string Written(int key, const Value& value) {
    protocol::Encoder encoder;
    MySerializer::Serialize(key, value, encoder);
    return encoder.Take();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size < 2) return 0;
    const auto types = MySerializer::knownTypes();
    const int key = int((std::size_t(data[0]) << 8 | data[1]) % types.size());
    try {
        const Value read = Read(key, {reinterpret_cast<const char*>(data) + 2, size - 2});
        if (!types[std::size_t(key)].isRecord) return 0;
        types[std::size_t(key)].toJson(read.Content());
        // What could be read can be written, and reads the same again.
        const std::string written = Written(key, read);
        if (Written(key, Read(key, written)) != written) std::abort();
    } catch (const protocol::ProtocolError&) {
    }
    return 0;
}
