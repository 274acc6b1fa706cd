#include "Accounts.h"

#include <fmt/ranges.h>

#include <chrono>
#include <ctime>
#include <map>
#include <set>

#include "Player.h"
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

std::map<std::int64_t, std::string> texts;  // of each avatar, for the file
std::set<std::int64_t> touched;             // those that may have changed since

std::string ToText(const json& value) { return value.dump(-1, ' ', false, json::error_handler_t::replace); }

/// Only those that somebody has had in his hands are put into words again: with a thousand of them, all take too long.
std::string Write() {
    const std::map<std::int64_t, std::string> before = std::exchange(texts, {});
    std::vector<std::string> lists;
    for (const auto& [account, avatars] : accounts) {
        std::vector<std::string_view> list;
        for (const auto& avatar : avatars) {
            const std::int64_t id = avatar->AvatarID;
            const auto written = touched.contains(id) ? before.end() : before.find(id);
            list.push_back(texts[id] = written == before.end() ? ToText(avatar->ToJson()) : written->second);
        }
        if (!list.empty()) lists.push_back(fmt::format("{}:[{}]", ToText(account), fmt::join(list, ",")));
    }
    touched.clear();
    for (const auto& [id, player] : Player::All()) touched.insert(id);
    return fmt::format(R"({{"lastAvatarID":{},"world":{},"accounts":{{{}}}}})", lastID, ToText(world),
                       fmt::join(lists, ","));
}

template <class Test>
std::shared_ptr<Avatar> FindWith(Test&& test) {
    for (const auto& [account, avatars] : accounts) {
        const auto found = std::ranges::find_if(avatars, [&](const auto& avatar) { return test(*avatar); });
        if (found == avatars.end()) continue;
        touched.insert((*found)->AvatarID);
        return *found;
    }
    return nullptr;
}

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

Accounts::Avatars& Accounts::Of(const std::string& account) {
    Avatars& avatars = accounts[account];
    for (const auto& avatar : avatars) touched.insert(avatar->AvatarID);
    return avatars;
}

std::vector<std::shared_ptr<const Avatar>> Accounts::All() {
    std::vector<std::shared_ptr<const Avatar>> all;
    for (const auto& [account, avatars] : accounts) all.insert(all.end(), avatars.begin(), avatars.end());
    return all;
}

std::shared_ptr<Avatar> Accounts::Find(const std::string& name) {
    return FindWith([&](const Avatar& avatar) { return avatar.AvatarName() == name; });
}

std::shared_ptr<Avatar> Accounts::Find(std::int64_t avatarID) {
    return FindWith([&](const Avatar& avatar) { return avatar.AvatarID == avatarID; });
}

json& Accounts::World() { return world; }

std::int64_t Accounts::NewID() { return ++lastID; }

bool Accounts::Save() {
    std::string text = Write();
    if (text == saved) return true;
    if (engine::ReplaceFile(file, text)) {
        saved = std::move(text);
        isFailing = false;
        return true;
    }
    if (!std::exchange(isFailing, true)) {
        engine::log::Error("the avatars can't be written to {}", file.string());
    }
    return false;
}

void Accounts::Tick() {
    static std::chrono::steady_clock::time_point next;
    const auto now = std::chrono::steady_clock::now();
    if (now < next) return;
    Save();
    next = now + std::chrono::seconds(1);
}
