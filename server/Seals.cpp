#include "Seals.h"

#include "core/Digest.h"

using nlohmann::json;

namespace {

std::string SealOf(const json& subject) {
    return Encrypter::MD5OfBytes(subject.dump(-1, ' ', false, json::error_handler_t::replace)).substr(0, 8);
}

}  // namespace

json Seals::Of(const json& notes) {
    json seals = json::object();
    for (const auto& [subject, noted] : notes.items()) seals[subject] = SealOf(noted);
    return seals;
}

bool Seals::Check(json& notes, const json& seals) {
    const bool isWhole = notes.is_object() || notes.is_null();
    if (!notes.is_object()) notes = json::object();
    std::vector<std::string> broken;
    for (const auto& [subject, seal] : seals.items()) {
        if (!notes.contains(subject) || SealOf(notes[subject]) != seal) broken.push_back(subject);
    }
    for (const std::string& subject : broken) notes.erase(subject);
    return isWhole && broken.empty();
}
