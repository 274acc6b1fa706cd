#include "Seals.h"

#include "core/Digest.h"
#include "engine/Log.h"
#include "rules/Payments.h"

using nlohmann::json;

namespace {

json SealOf(const json& subject) {
    return Encrypter::MD5OfBytes(subject.dump(-1, ' ', false, json::error_handler_t::replace)).substr(0, 8);
}

/// False in files from before there were copies.
bool HasCopy(const json& sealed) { return sealed.is_array() && sealed.size() == 2; }

/// Which of the two is as the rules have left it; neither may be. Where they are the same, the seal is damaged.
const json* WholeOf(const json& noted, const json& sealed) {
    const bool hasCopy = HasCopy(sealed);
    const json& seal = hasCopy ? sealed[0] : sealed;
    if (SealOf(noted) == seal || (hasCopy && noted == sealed[1])) return &noted;
    return hasCopy && SealOf(sealed[1]) == seal ? &sealed[1] : nullptr;
}

/// What looks like a payment in either of the two.
json PaymentsIn(const json& noted, const json& sealed, json::value_t payment) {
    json found = json::object();
    for (const json& orders : {HasCopy(sealed) ? sealed[1] : json(), noted}) {
        if (!orders.is_object()) continue;
        for (const auto& [id, order] : orders.items()) {
            const bool isNamed = !order.is_object() || order.value("transaction", json("")).is_string();
            if (order.type() == payment && isNamed) found[id] = order;
        }
    }
    return found;
}

}  // namespace

json Seals::Of(const json& notes) {
    json seals = json::object();
    for (const auto& [subject, noted] : notes.items()) seals[subject] = json::array({SealOf(noted), noted});
    return seals;
}

bool Seals::Check(json& notes, const json& seals, json::value_t payment) {
    bool isWhole = notes.is_object() || notes.is_null() || !seals.empty();
    if (!notes.is_object()) notes = json::object();
    for (const auto& [subject, sealed] : seals.items()) {
        const json noted = notes.value(subject, json());
        const json* const whole = WholeOf(noted, sealed);
        if (whole == &noted) continue;
        engine::log::Warning("the notes of \"{}\" are damaged{}", subject, whole ? ", and come from their copy" : "");
        isWhole &= whole != nullptr;
        notes.erase(subject);
        if (whole) {
            notes[subject] = *whole;
        } else if (subject == Payments::subject) {
            notes[subject] = PaymentsIn(noted, sealed, payment);
        }
    }
    return isWhole;
}
