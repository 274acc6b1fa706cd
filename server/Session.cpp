#include "Session.h"

#include "Trouble.h"
#include "engine/Log.h"

void Session::OnBytes(std::string_view bytes) {
    if (Trouble::Is("lost")) return Close();
    std::vector<net::Frame> frames;
    reader.Add(bytes, frames);
    for (const net::Frame& frame : frames) {
        if (frame.type != net::Frame::Type::Request) continue;
        isAnswering = true;
        try {
            AnswerCall(frame);
        } catch (const std::exception& error) {
            engine::log::Error("{} failed: {}", frame.service, error.what());
        }
        isAnswering = false;
        SendPushes();
    }
}

void Session::AnswerCall(const net::Frame& call) {
    std::string answer;
    const auto found = answers.find(call.service);
    if (found != answers.end()) {
        answer = found->second(call.record);
    } else {
        engine::log::Warning("this server has no rules for {}", call.service);
        answer = RefusalOf(call.service);
        if (answer.empty()) return;
    }
    SendBytes(net::ToBytes({net::Frame::Type::Result, call.index, {}, std::move(answer)}));
}

void Session::SendPushes() {
    for (std::string& push : std::exchange(pushes, {})) SendBytes(std::move(push));
}
