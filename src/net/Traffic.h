// What the connections have carried, and what they still hold.
#pragma once

#include <cstdint>

namespace EngineClient {

/// Bytes of calls, answers and pushes since the start.
inline std::int64_t packetStatistic = 0;

}  // namespace EngineClient

namespace ClientConnection {

/// Messages that have come and wait for the next frame.
int processPktNum();

}  // namespace ClientConnection
