/*
 * Fills the prices that depend on the edition from one table, and calculates arena rewards. Init
 * reads the game id, so GameConfig::Init has to run first; an id that InitRemote brings later
 * counts only once Init here runs again.
 */
#include "core/InitValueDefs.h"

#include "core/GameConfig.h"

namespace InitValueDefs {

int RandomShopRefreshPrice, cReviveCost, cBuyEnergyCost, cRestoreInBattleCost, cPayLotteryRefreshCost, cGoldMineCost,
    cDiamondAstralCost;

namespace {

constexpr struct {
    // A reference, so the loop in Init writes to the public variable itself.
    int& price;
    int usual, edition201;
} prices[] = {
    {RandomShopRefreshPrice, 10, 200},  {cReviveCost, 60, 1000},
    {cBuyEnergyCost, 40, 1000},         {cRestoreInBattleCost, 10, 200},
    {cPayLotteryRefreshCost, 50, 1000}, {cGoldMineCost, 100, 2000},
    {cDiamondAstralCost, 200, 4000},
};

}  // namespace

void Init() {
    for (const auto& [price, usual, edition201] : prices) price = GameConfig::GetGameId() == 201 ? edition201 : usual;
}

void ArenaChallangeReward(int avatarLevel, bool win, int& gold, int& prestige) {
    const float factor = win ? 1.0f : 0.3f;
    // At level 10 the base is 10 * 150 - 300 = 1200: a win gives 1200 + 4000 = 5200, a defeat 360
    // + 4000 = 4360. Below level 2 the base is negative and takes from the 4000: a win at level 1
    // gives 3850.
    gold = int(factor * float(avatarLevel * 150 - 300)) + 4000;
    prestige = win ? 100 : 50;
}

}  // namespace InitValueDefs
