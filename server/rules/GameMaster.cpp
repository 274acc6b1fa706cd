#include "rules/GameMaster.h"

#include <fmt/ranges.h>

#include "Client.h"
#include "core/GameConfig.h"
#include "core/Testers.h"
#include "core/typeParser.h"

using namespace ParamNameDefs;

namespace {

using Words = std::vector<std::string_view>;

const std::string_view mark = typeParser::Trim(Testers::orderPrefix);

std::set<std::string>& Masters() {
    static std::set<std::string> accounts = [] {
        std::set<std::string> named;
        const std::string setting = GameConfig::Get("gamemasters");
        for (const std::string_view each : typeParser::Split(setting, ',')) named.emplace(typeParser::Trim(each));
        named.erase("");
        return named;
    }();
    return accounts;
}

/// 0 is no number that an order needs.
int Number(std::string_view word) { return typeParser::Parse<int>(word).value_or(0); }

/// False for a parameter that avatars don't have, or that is no number.
bool Add(Player& player, ParamName param, int amount) {
    const std::int64_t sum = player.avatar.GetInt64ParamValue(param) + amount;
    const std::int64_t wanted = std::clamp<std::int64_t>(sum, 0, AAvatarCommon::cMaxGold);
    player.avatar.SetParamValue(param, wanted);
    return amount != 0 && player.avatar.GetInt64ParamValue(param) == wanted;
}

/// What follows the name begins with the id of an avatar that is in the world; `obey` gets the words after it.
constexpr struct {
    const char *name, *arguments;
    std::size_t count;
    bool (*obey)(Player& player, const Words& words);
} orders[] = {
    {"param add", "AVATAR PARAMETER AMOUNT", 2,
     [](Player& player, const Words& words) { return Add(player, words[0], Number(words[1])); }},
    {"amp", "AVATAR DIAMONDS", 1,
     [](Player& player, const Words& words) { return Add(player, Money, Number(words[0])); }},
    {"levelup", "AVATAR", 0,
     [](Player& player, const Words&) {
         player.SetLevel(player.avatar.GetLevel() + 1);
         return true;
     }},
    {"expup", "AVATAR EXPERIENCE", 1,
     [](Player& player, const Words& words) {
         const int experience = Number(words[0]);
         if (experience > 0) player.AddExperience(experience);
         return experience > 0;
     }},
    {"bag-add-tool", "AVATAR ITEM COUNT", 2,
     [](Player& player, const Words& words) { return player.AddItem(Number(words[0]), Number(words[1])); }},
    {"bag-add-equip", "AVATAR EQUIPMENT", 1,
     [](Player& player, const Words& words) {
         const int id = Number(words[0]);
         return APropDataLoader::Instance().Find<AEquipContent>(id) && player.AddItem(id);
     }},
};

std::string Help() {
    std::string lines = Testers::helpMark;
    for (const auto& order : orders) lines += fmt::format("\n{}\t{}", order.name, order.arguments);
    return lines;
}

/// Capitals or not.
std::string Lower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return lower;
}

std::string Do(std::string_view line) {
    Words words = typeParser::Split(line, ' ');
    std::erase(words, "");
    const std::string order = fmt::format("{} ", fmt::join(words, " "));
    for (const auto& [name, arguments, count, obey] : orders) {
        if (!Lower(order).starts_with(std::string(name) + " ")) continue;
        words.erase(words.begin(), words.begin() + 1 + std::ranges::count(std::string_view(name), ' '));
        Player* const target = words.size() == count + 1 ? Player::Find(typeParser::Int64Parse(words[0])) : nullptr;
        const bool isDone = target && obey(*target, {words.begin() + 1, words.end()});
        return isDone ? "OK: " + order : fmt::format("? {} {}", name, arguments);
    }
    return Help();
}

}  // namespace

bool GameMaster::IsOrder(std::string_view line) { return line.starts_with(mark); }

GCChatResultData GameMaster::Obey(Player& player, std::string_view line) {
    if (!IsOne(player.avatar)) return {GCChatResultData::EResult::Forbidden};
    line.remove_prefix(mark.size());
    return {.eResult = GCChatResultData::EResult::Success,
            .eChannle = CGChatRequestData::EChannel::system,
            .sContent = Do(line)};
}

bool GameMaster::IsOne(const Avatar& avatar) {
    const Player* const player = Player::Find(avatar.AvatarID);
    return player && Masters().contains(player->client.account);
}

void GameMaster::Appoint(const Player& player) { Masters().insert(player.client.account); }
