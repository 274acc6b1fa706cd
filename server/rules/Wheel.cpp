// The wheel of fortune: lottery cards for one of ten prizes.
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/gifts.h"
#include "rules/Mail.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

constexpr const char* wheelNotes = "wheel";  // the places of its prizes in the list below

struct Prize {
    int item, count, Weight;
};
constexpr Prize prizes[] = {{1001, 20000, 30}, {1001, 100000, 10}, {1005, 50, 20},   {1005, 500, 2},  {160007, 2, 20},
                            {160008, 2, 20},   {160009, 3, 20},    {160006, 10, 20}, {100150, 3, 15}, {300205, 1, 10},
                            {300503, 1, 10},   {160054, 1, 20},    {160055, 1, 15},  {160056, 1, 10}, {160057, 1, 5},
                            {160058, 1, 3},    {160059, 1, 1},     {140001, 1, 1},   {140003, 1, 1}};

void Fill(Avatar& avatar) {
    avatar.notes[wheelNotes] = ApiRandom::GetRandom(0, int(std::size(prizes)) - 1, cPayLotteryItemNum);
}

/// What it offers him.
std::vector<Prize> PrizesOf(Avatar& avatar) {
    if (!avatar.notes.contains(wheelNotes)) Fill(avatar);
    std::vector<Prize> offered;
    for (const std::size_t place : avatar.notes.at(wheelNotes)) offered.push_back(prizes[place]);
    return offered;
}
std::vector<ItemInfo> WheelOf(Avatar& avatar) {
    std::vector<ItemInfo> list;
    for (const Prize& prize : PrizesOf(avatar)) list.push_back({prize.item, prize.count});
    return list;
}

GCPayLotteryListResult PayLotteryList(Player& player, const CGPayLotteryListRequest&) {
    return {WheelOf(player.avatar)};
}

GCPayLotteryRefreshResult PayLotteryRefresh(Player& player, const CGPayLotteryRefreshRequest&) {
    using enum GCPayLotteryRefreshResult::EResult;
    if (!player.Pay(Money, InitValueDefs::cPayLotteryRefreshCost)) return {NotEnoughMoney};
    Fill(player.avatar);
    return {Success, WheelOf(player.avatar)};
}

GCPayLotteryResult PayLottery(Player& player, const CGPayLotteryRequest&) {
    using enum GCPayLotteryResult::EResult;
    Avatar& avatar = player.avatar;
    if (!player.TakeItem(InitValueDefs::cPayLotteryCardID, avatar.GetPayLotteryCost())) return {NotEnoughLotteryCard};
    avatar.AddParamValue(PayLotteryCount, 1, true);
    const std::vector<Prize> offered = PrizesOf(avatar);
    const Prize& won = *ApiRandom::RandomOne(offered);
    Mail::Hand(player, {{won.item, won.count}}, {"gifts_wheel", "getRewardSuccess"});
    return {Success, int(&won - offered.data())};
}

const Rules wheelRules{PayLotteryList, PayLotteryRefresh, PayLottery};

}  // namespace
