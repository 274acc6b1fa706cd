// What makes an avatar strong.
#include "model/FightPower.h"

#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "data/ItemRules.h"
#include "engine/Content.h"
#include "model/AAvatarClient.h"
#include "tables/TemplateManager.h"

using namespace ParamNameDefs;
using StaticFuns::GetParamFightPower;

namespace {

// Wears a sword that the test can change directly, without a manager or a record. In the other
// places there is nothing, so the sums have to bear a null piece.
class Wearer : public AAvatarCommon {
public:
    std::shared_ptr<AEquip> OnGetEquipedItem(EEquipType place) const override {
        return place == EEquipType::weapon ? sword : nullptr;
    }
    std::shared_ptr<AEquip> sword = std::make_shared<AEquip>(77);
};

TEST(FightPower, WeighsEveryStatByItsName) {
    EXPECT_EQ(GetParamFightPower("critdam", 3), 600);
    // The weight is a float, so the expected value is widened from 0.7f. A plain 0.7 would differ
    // in the last digits.
    EXPECT_EQ(GetParamFightPower("hp", 7), double(0.7f));
    EXPECT_EQ(GetParamFightPower("mp", 100), 0);
    EXPECT_EQ(GetParamFightPower("", 100), 0);
    EXPECT_EQ(StaticFuns::CalcPower(15, 0, 0, 0, 0, 0, 0, 0, 0), 1);
    // One attack gives 1 and one critdam 200. The trudam weighs nothing, whatever its amount.
    EXPECT_EQ(StaticFuns::CalcPower({{"phyatt", 1}, {"critdam", 1}, {"trudam", 9}}), 201);
}

TEST(FightPower, HasAShareForEverythingThatAddsToIt) {
    engine::SetContentFolder(CONTENT);
    GameConfig::Init();
    TemplateManager::LoadAtOnce();
    Wearer avatar;
    EXPECT_EQ(GetFightPowerShares(avatar).All(), 0);
    avatar.sword->SetParamValue(PhyAtt, 200);
    avatar.sword->SetParamValue(SculptureAddPercent, 50);
    avatar.sword->SetParamValue(DiamondSlot0, 200101);  // attack 8
    avatar.skillComponentClient.OnReceiveSkillUpdate({{{.iSkillID = 1, .iLevel = 5}}});
    const FightPowerShares shares = GetFightPowerShares(avatar);
    // The sculpture adds 50 per cent of the sword's 200, so it has 100 as a share of its own.
    EXPECT_EQ(shares.equip, 200);
    EXPECT_EQ(shares.sculpture, 100);
    EXPECT_EQ(shares.diamond, 8);
    EXPECT_EQ(shares.skill, -2.5) << "never strengthened";
}

}  // namespace
