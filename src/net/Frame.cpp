#include "net/Frame.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"

namespace net {
namespace {

constexpr char magicA = '\xBE', magicB = '\xEF';
constexpr std::size_t headerLength = 7;

template <class Number>
void Write(std::string& bytes, Number number) {
    for (std::size_t i = 0; i < sizeof number; ++i) bytes += char(number >> 8 * i & 0xFF);
}

/// Bytes that are missing count as zero.
template <class Number>
Number Take(std::string_view& bytes) {
    Number number = 0;
    const std::size_t length = std::min(sizeof number, bytes.size());
    for (std::size_t i = 0; i < length; ++i) number |= Number(Number(std::uint8_t(bytes[i])) << 8 * i);
    bytes.remove_prefix(length);
    return number;
}

}  // namespace

std::string ToBytes(const Frame& frame) {
    std::string body{char(frame.type)};
    Write(body, frame.index);
    if (frame.type == Frame::Type::Request) {
        Write(body, std::uint16_t(frame.service.size()));
        body += frame.service;
    }
    body += frame.record;
    std::string bytes{magicA, magicB};
    Write(bytes, std::uint32_t(body.size()));
    return bytes + body;
}

void FrameReader::Add(std::string_view bytes, std::vector<Frame>& frames) {
    while (!bytes.empty()) {
        if (header.size() == headerLength) {
            const std::size_t taken = std::min<std::size_t>(bodyLength - body.size(), bytes.size());
            body.append(bytes.substr(0, taken));
            bytes.remove_prefix(taken);
        } else {
            ReadHeader(bytes);
        }
        if (header.size() == headerLength && body.size() == bodyLength) Complete(frames);
    }
}

/// Takes the next byte, or all that can't begin a frame.
void FrameReader::ReadHeader(std::string_view& bytes) {
    if (header.empty() && bytes.front() != magicA) {
        bytes.remove_prefix(std::min(bytes.find(magicA), bytes.size()));
        return TellOfStrayBytes();
    }
    header += bytes.front();
    bytes.remove_prefix(1);
    if (header.size() == 2 && header[1] != magicB) {
        header.erase(0, header[1] == magicA ? 1 : 2);  // the second one may begin a frame
        TellOfStrayBytes();
    } else if (header.size() == headerLength) {
        std::string_view length = std::string_view(header).substr(2, 4);
        bodyLength = Take<std::uint32_t>(length) - 1;
        if (bodyLength <= longest) return;
        header.clear();
        TellOfStrayBytes();
    }
}

void FrameReader::TellOfStrayBytes() {
    if (!std::exchange(isLost, true)) engine::log::Error("bytes that are no frame were skipped");
}

void FrameReader::Complete(std::vector<Frame>& frames) {
    Frame frame;
    frame.type = Frame::Type(header.back());
    std::string_view rest = body;
    frame.index = Take<std::uint32_t>(rest);
    if (frame.type == Frame::Type::Request) {
        const std::size_t named = Take<std::uint16_t>(rest), length = std::min(named, rest.size());
        frame.service = rest.substr(0, length);
        rest.remove_prefix(length);
    }
    frame.record = rest;
    header.clear();
    body.clear();
    if (frame.type < Frame::Type::Request || frame.type > Frame::Type::Push) {
        return TellOfStrayBytes();
    }
    isLost = false;
    frames.push_back(std::move(frame));
}

std::string PolicyRequest::Answer() {
    return R"(<?xml version="1.0"?><cross-domain-policy><site-control permitted-cross-domain-policies="all"/>)"
           R"(<allow-access-from domain="*" to-ports="*"/></cross-domain-policy>)" +
           std::string(1, '\0');
}

bool PolicyRequest::Read(std::string_view& bytes) {
    if (isDecided) return false;
    std::size_t length = 0;
    for (; length < bytes.size() && matched < text.size() && bytes[length] == text[matched]; ++length) ++matched;
    const bool isAsked = matched == text.size();
    isDecided = isAsked || length < bytes.size();
    if (isAsked || !isDecided) bytes = {};
    return isAsked;
}

}  // namespace net
