// The city when the player comes in: where he stands, and what he is told of his missions.
#include "Stage.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "engine/Declaration.h"
#include "model/AAvatarClient.h"

namespace {

class City : public Stage {
protected:
    City() { AGameClient::myAvatar().reinit(7, "Gwen", 1); }
    ~City() override { AGameClient::myAvatar().mapData = {}; }

    engine::Vector3 EnterFrom(engine::Vector3 place) {
        AGameClient::myAvatar().mapData.Move(1, place, {});
        registry->node.AddComponent(*engine::FindComponentType("Level_City"));
        return engine::FirstTagged("Player")->Position();
    }
};

TEST_F(City, TakesThePlayerWhereHeWasIfHeCanWalkThere) {
    EXPECT_EQ(EnterFrom({10, 0, 20}), (engine::Vector3{10, 0, 20}));
}

TEST_F(City, TakesThePlayerToItsGateFromWhereThereIsNoGround) {
    EXPECT_NEAR(EnterFrom({500, 0, 20}).z, -6.572f, 0.001f);
}

TEST_F(City, PraisesForAMainMissionThatWasJustHandedIn) {
    EnterFrom({});
    Run(0.1f);
    int main = 0;
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        if (mission.missionType == EMissionType::main) main = mission.contentID;
    }
    EventListener::Instance().DispatchEvent(EventDefs::TaskSubmitEbent, main);
    Run(0.1f);
    EXPECT_TRUE(Factory_UI::GetUI(E_UICOMMONTIP));
}

}  // namespace
