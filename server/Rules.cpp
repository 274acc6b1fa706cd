#include "Rules.h"

#include <unordered_map>

#include "Accounts.h"
#include "Refusals.h"
#include "engine/Log.h"

namespace {

/// By service. It is there before the rules of any file.
auto& Functions() {
    static std::unordered_map<std::string_view, std::function<std::optional<std::string>(Client&, std::string_view)>>
        functions;
    return functions;
}

}  // namespace

void Rules::Set(const char* service, Function function) { Functions()[service] = std::move(function); }

std::optional<std::string> Rules::Answer(Client& client, const std::string& service, std::string_view request) {
    const auto rule = Functions().find(service);
    if (rule == Functions().end()) {
        engine::log::Warning("this server has no rules for {}", service);
        return RefusalOf(service);
    }
    try {
        return rule->second(client, request);
    } catch (const std::exception& error) {
        engine::log::Error("{} failed: {}", service, error.what());
        return RefusalOf(service);
    }
}
