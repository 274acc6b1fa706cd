// Other players in the city, as the server tells of them.
#include <gtest/gtest.h>

#include "actors/NamePlate.h"
#include "core/Settings.h"
#include "data/Honours.h"
#include "engine/Camera.h"
#include "levels/RealTimeRun.h"
#include "scene/Data_People.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

namespace {

class OthersInCity : public RealTimeRun, public testing::Test {
protected:
    using RealTimeRun::Run;
    static void SetUpTestSuite() { LoadContent(); }
    OthersInCity() {
        PushCity(me, {0, 1.5f, -8});
        Level_Change::LevelGo(LevelCtrl::main_city);
        Run(0.5f);
    }
    ~OthersInCity() override { Settings::SetHideOthers(false); }

    void PushCity(std::int64_t id, Vector3 place) {
        GCMoveResultData move = MoveOf(id, place, {}, true);
        move.mapID = 1;
        Push(move);
        Run(0.1f);
    }
    static Node BodyOf(std::int64_t id) {
        for (const auto& data : engine::TheWorld().Scene().GetAllBelow<Data_People>()) {
            if (data->instanceId == id) return data->node;
        }
        return {};
    }
};

TEST_F(OthersInCity, WhoIsSaidToBeNowhereStandsWhereTheNextReportSays) {
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    for (const Vector3 nowhere : {Vector3{0, 0, 0}, Vector3{none, none, none}, Vector3{900, 1.5f, 900}}) {
        PushCity(2, nowhere);
        EXPECT_FALSE(BodyOf(2));
        PushCity(2, {3, 1.5f, -9});
        ASSERT_TRUE(BodyOf(2));
        EXPECT_LT(Distance(BodyOf(2)->Position(), {3, 1.5f, -9}), 0.5f);
        PushCity(2, nowhere);
        Run(1);
        EXPECT_LT(Distance(BodyOf(2)->Position(), {3, 1.5f, -9}), 0.5f) << "he stays";
        Leave(2);
        Run(0.1f);
    }
}

TEST_F(OthersInCity, TapsGoPastThemAndPastHimself) {
    constexpr Vector3 other{-2, 1.5f, -5};
    PushCity(2, other);
    for (const auto& [areHidden, place] :
         {std::pair{false, other}, {true, other}, {true, StaticFuns::GetSelfObject()->Position()}}) {
        Settings::SetHideOthers(areHidden);
        const Vector3 chest = engine::MainCamera()->WorldToScreen(place + Vector3{0, 0.8f, 0});
        Vector3 point;
        const Node hit = UICamera::HitAny({chest.x, chest.y}, point);
        ASSERT_TRUE(hit);
        EXPECT_EQ(hit->layer, engine::Layer("Floor"));
    }
}

TEST_F(OthersInCity, HaveTheMedalOfTheirRankLeftOfTheirNames) {
    std::set<std::string> medals;
    for (const APVPHonorData& rank : TemplateJunxian::Instance().GetAllPVPHonor()) {
        const auto body = engine::CreateNode("Body");
        engine::CreateNode("NameHead", body);
        const auto plate = NamePlate::CreatePlayerName(body, "Ann", rank.m_iMaxHonor);
        ASSERT_TRUE(plate);
        const auto medal = plate->At("Rank")->Get<UISprite>();
        const auto name = plate->At("Name")->Get<UILabel>();
        EXPECT_LT(medal->node.localPosition.x + medal->width / 2, -name->PrintedSize().x / 2);
        EXPECT_EQ(medal->node.localPosition.y, name->node.localPosition.y);
        EXPECT_TRUE(medals.insert(medal->spriteName).second);
    }
}

}  // namespace
