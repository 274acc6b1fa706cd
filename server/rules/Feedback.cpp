// What players write to the people behind the game, kept in a file beside the accounts.
#include <fmt/chrono.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "Allowance.h"
#include "Clock.h"
#include "Rules.h"
#include "Trouble.h"

#include "protocol/signin.h"

namespace {

constexpr std::size_t longestText = 4000;         // in bytes
constexpr std::uintmax_t largestFile = 10 << 20;  // nobody may fill the disk

GCUserResponseResult UserResponse(Player& player, const CGUserResponseRequest& request) {
    static Allowance letters;  // of all players
    const std::filesystem::path file = Trouble::Folder() / "feedback.txt";
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(file, error);
    if (!letters.Use(20, std::chrono::seconds(1)) || (!error && size > largestFile)) return {};
    // His name and his number come first; the server knows them better.
    constexpr std::size_t sender = 2;
    std::string text;
    for (std::size_t i = sender; i < request.lResponses.size(); ++i) text += std::string(request.lResponses[i]) + " ";
    text.resize(std::min(text.size(), longestText));
    std::ranges::replace_if(
        text, [](unsigned char letter) { return letter < ' '; }, ' ');
    std::ofstream(file, std::ios::app) << fmt::format("{:%F %T} {} ({}): {}\n", fmt::gmtime(std::time_t(Now())),
                                                      player.avatar.AvatarName(), player.avatar.AvatarID, text);
    return {};
}

const Rules feedbackRules{UserResponse};

}  // namespace
