#include "Client.h"

#include "Refusals.h"
#include "Rules.h"
#include "Tours.h"
#include "Trouble.h"

void Client::OnBytes(std::string_view bytes) {
    if (Trouble::Is("lost")) return Close();
    Tours::Obey();
    Player::KeepDate();
    reader.Add(bytes, waiting);
    AnswerCalls();
}

void Client::AnswerCalls() {
    if (waiting.empty() || Trouble::Is("late")) return;
    for (const net::Frame& frame : std::exchange(waiting, {})) {
        if (frame.type != net::Frame::Type::Request || Trouble::Is("silent")) continue;
        isAnswering = true;
        AnswerCall(frame);
        isAnswering = false;
        SendPushes();
        Player::TellChanges(player ? &*player : nullptr);
    }
}

void Client::AnswerCall(const net::Frame& call) {
    std::optional<std::string> answer =
        Trouble::Is("refusing") ? RefusalOf(call.service) : Rules::Answer(*this, call.service, call.record);
    if (!answer) return;
    if (Trouble::Is("garbled")) answer = std::string{char(0xFF)};
    SendBytes(net::ToBytes({net::Frame::Type::Result, call.index, {}, std::move(*answer)}));
}

void Client::SendPushes() {
    if (Trouble::Is("silent")) pushes.clear();
    for (std::string& push : std::exchange(pushes, {})) SendBytes(std::move(push));
}
