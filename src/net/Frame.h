// The frames in which calls, replies and pushes travel, in both directions:
//
//     BE EF | length of the rest, 4 bytes, low first | type | index or push id, 4 bytes | (service name) | record
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace net {

struct Frame {
    enum class Type : std::uint8_t { Request = 1, Result = 2, Push = 3 };

    Type type{};
    std::uint32_t index = 0;  // of the request that a result answers; the id of a push
    std::string service;      // of a request
    std::string record;
};

std::string ToBytes(const Frame& frame);

/// Cuts a stream of bytes into frames, wherever its pieces end. After stray bytes it finds the next frame; however many
/// they are, they cost one line of the log.
class FrameReader {
public:
    FrameReader() = default;
    /// For shorter frames only.
    explicit FrameReader(std::uint32_t longest) : longest(longest) {}

    void Add(std::string_view bytes, std::vector<Frame>& frames);

private:
    void ReadHeader(std::string_view& bytes);
    void Complete(std::vector<Frame>& frames);
    void TellOfStrayBytes();

    std::uint32_t longest = 64u << 20;  // a longer frame is none: its length comes from stray bytes
    std::string header;                 // up to 7 bytes
    std::string body;
    std::uint32_t bodyLength = 0;
    bool isLost = false;  // since the last frame
};

/// Instead of a first frame, a peer may ask which sites may connect.
class PolicyRequest {
public:
    static constexpr std::string_view text = "<policy-file-request/>";
    /// What it is told, outside any frame.
    static std::string Answer();

    /// Takes what belongs to the question from the first bytes of a connection. True when it has been asked whole.
    bool Read(std::string_view& bytes);

private:
    std::size_t matched = 0;
    bool isDecided = false;
};

}  // namespace net
