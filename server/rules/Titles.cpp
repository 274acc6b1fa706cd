#include "rules/Titles.h"

#include "Rules.h"
#include "protocol/people.h"

using namespace ParamNameDefs;

namespace {

constexpr int wolves[] = {20002, 20019, 20020};  // also those of the frost, and their king

int OutfitsOf(const Avatar& avatar) {
    return int(std::ranges::count_if(ASuitDataLoader::Instance().GetAllData(0), [&](const ASuitData* suit) {
        return avatar.suitComponentClient.TestSuitValid(suit->contentID);
    }));
}

/// As the table of titles tells the player. Those that are missing here come with a deed.
struct Earned {
    int titleID;
    bool (*isEarned)(const Avatar& avatar);
};
constexpr Earned earned[] = {
    {1, [](const Avatar& avatar) { return !avatar.finishedMissions.empty(); }},
    {2, [](const Avatar& avatar) { return avatar.notes.contains("wolves") && avatar.notes["wolves"] >= 100; }},
    {3, [](const Avatar& avatar) { return OutfitsOf(avatar) >= 3; }},
    {4, [](const Avatar& avatar) { return avatar.GetGold() >= 1'000'000; }},
};

GCChangeTitleResult ChangeTitle(Player& player, const CGChangeTitleRequest& request) {
    if (!player.avatar.TestTitleValid(request.titleID)) return {false};
    player.avatar.SetParamValue(CurTitleID, request.titleID);
    return {true};
}

const Rules titlesRules{ChangeTitle};

}  // namespace

void Titles::Award(Avatar& avatar) {
    for (const auto& [titleID, isEarned] : earned) {
        if (isEarned(avatar)) Grant(avatar, titleID);
    }
}

void Titles::Grant(Avatar& avatar, int titleID) {
    CSBitFieldDynamic owned(avatar.GetStringParamValue(ValidTitles));
    if (!owned.Test(titleID) && owned.Set(titleID, true)) avatar.SetParamValue(ValidTitles, owned.ToString());
}

void Titles::CountKill(Avatar& avatar, int monsterID) {
    if (std::ranges::find(wolves, monsterID) == std::end(wolves)) return;
    nlohmann::json& killed = avatar.notes["wolves"];
    killed = killed.is_null() ? 1 : killed.get<int>() + 1;
}
