#include "Accounts.h"

#include <ctime>
#include <map>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/ReplaceFile.h"

using nlohmann::json;

namespace {

std::filesystem::path file;
std::map<std::string, Accounts::Avatars> accounts;
std::int64_t lastID = 1000;
json world = json::object();
std::string saved;  // what the file holds
bool isFailing = false;

void Read(const std::string& text) {
    const json stored = json::parse(text);
    lastID = stored.at("lastAvatarID");
    world = stored.value("world", json::object());
    for (const auto& [account, avatars] : stored.at("accounts").items()) {
        for (const json& avatar : avatars) accounts[account].push_back(std::make_shared<Avatar>(avatar));
    }
}

}  // namespace

void Accounts::Open(std::filesystem::path path) {
    file = std::move(path);
    std::filesystem::create_directories(file.parent_path());
    saved = engine::ReadFile(file).value_or("");
    if (saved.empty()) return;
    try {
        Read(saved);
    } catch (const std::exception& error) {
        const std::string aside = fmt::format("{}.damaged-{}", file.string(), std::time(nullptr));
        std::filesystem::rename(file, aside);
        accounts.clear();
        engine::log::Error("{} is damaged and was put aside as {}: {}", file.string(), aside, error.what());
    }
}

Accounts::Avatars& Accounts::Of(const std::string& account) { return accounts[account]; }

std::vector<std::shared_ptr<const Avatar>> Accounts::All() {
    std::vector<std::shared_ptr<const Avatar>> all;
    for (const auto& [account, avatars] : accounts) all.insert(all.end(), avatars.begin(), avatars.end());
    return all;
}

std::shared_ptr<Avatar> Accounts::Find(const std::string& name) {
    for (const auto& [account, avatars] : accounts) {
        const auto found = std::ranges::find(avatars, name, [](const auto& avatar) { return avatar->AvatarName(); });
        if (found != avatars.end()) return *found;
    }
    return nullptr;
}

json& Accounts::World() { return world; }

std::int64_t Accounts::NewID() { return ++lastID; }

void Accounts::Save() {
    json stored{{"lastAvatarID", lastID}, {"world", world}, {"accounts", json::object()}};
    for (const auto& [account, avatars] : accounts) {
        for (const auto& avatar : avatars) stored["accounts"][account].push_back(avatar->ToJson());
    }
    std::string text = stored.dump(-1, ' ', false, json::error_handler_t::replace);
    if (text == saved) return;
    if (engine::ReplaceFile(file, text)) {
        saved = std::move(text);
        isFailing = false;
    } else if (!std::exchange(isFailing, true)) {
        engine::log::Error("the avatars can't be written to {}", file.string());
    }
}
