#include "Seals.h"

#include "core/Digest.h"
#include "engine/Log.h"

using nlohmann::json;

namespace {

std::string SealOf(const json& subject) {
    return Encrypter::MD5OfBytes(subject.dump(-1, ' ', false, json::error_handler_t::replace)).substr(0, 8);
}

/// Which of the two is as the rules have left it; neither may be. Where they are the same, the seal is damaged.
const json* WholeOf(const json& noted, const json& sealed) {
    const bool hasCopy = sealed.is_array() && sealed.size() == 2;
    const json& seal = hasCopy ? sealed[0] : sealed;
    if (SealOf(noted) == seal || (hasCopy && noted == sealed[1])) return &noted;
    return hasCopy && SealOf(sealed[1]) == seal ? &sealed[1] : nullptr;
}

}  // namespace

json Seals::Of(const json& notes) {
    json seals = json::object();
    for (const auto& [subject, noted] : notes.items()) seals[subject] = json::array({SealOf(noted), noted});
    return seals;
}

bool Seals::Check(json& notes, const json& seals) {
    bool isWhole = notes.is_object() || notes.is_null() || !seals.empty();
    if (!notes.is_object()) notes = json::object();
    for (const auto& [subject, sealed] : seals.items()) {
        const json noted = notes.value(subject, json());
        const json* const whole = WholeOf(noted, sealed);
        if (whole == &noted) continue;
        engine::log::Warning("the notes of \"{}\" are damaged{}", subject, whole ? ", and come from their copy" : "");
        isWhole &= whole != nullptr;
        notes.erase(subject);
        if (whole) notes[subject] = *whole;
    }
    return isWhole;
}
