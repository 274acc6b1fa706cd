/*
 * Picks whole numbers out of JSON without throwing on malformed text: what can't be used gives the
 * default or is left out of the list.
 */
#include "core/JsonHelper.h"

#include <nlohmann/json.hpp>

#include "core/typeParser.h"

std::int64_t JsonHelper::GetInt64(const std::string& text, const char* member, std::int64_t otherwise) {
    // With false as the third argument a syntax error yields a discarded value, which is no object
    // and so leads to the default.
    const auto values = nlohmann::json::parse(text, nullptr, false);
    const auto found = values.is_object() ? values.find(member) : values.end();
    if (found == values.end()) return otherwise;
    if (found->is_string()) return typeParser::Int64Parse(found->get<std::string>(), otherwise);
    // A number written with a fraction, even 2.0, is no integer to the parser and gives the
    // default.
    return found->is_number_integer() ? found->get<std::int64_t>() : otherwise;
}

std::vector<std::int64_t> JsonHelper::GetInt64s(const std::string& text, const char* member) {
    const auto values = nlohmann::json::parse(text, nullptr, false);
    std::vector<std::int64_t> numbers;
    if (!values.is_object() || !values.contains(member)) return numbers;
    for (const auto& each : values.at(member)) {
        // Numbers in quotes are dropped here, unlike in GetInt64: [1,"2",3.5,4] gives 1 and 4.
        if (each.is_number_integer()) numbers.push_back(each.get<std::int64_t>());
    }
    return numbers;
}
