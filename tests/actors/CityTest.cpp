// The city when the player comes in: where he stands, and what he is told of his missions.
#include "Stage.h"
#include "actors/Ani_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/NamePlate.h"
#include "actors/Npc.h"
#include "actors/People.h"
#include "actors/ScenePlayer.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "data/Missions.h"
#include "engine/Declaration.h"
#include "model/AAvatarClient.h"
#include "toolkit/Markup.h"
#include "toolkit/UIWidget.h"

namespace {

// Each test sets the avatar's saved place and then starts the level on the registry's node. The
// avatar is shared by the whole program, so the destructor clears its map data for whichever test
// comes next.
class City : public Stage {
protected:
    City() { AGameClient::myAvatar().reinit(7, "Gwen", 1); }
    ~City() override { AGameClient::myAvatar().mapData = {}; }

    // Saves the place first, since the level reads it when it puts the player down. No frame runs
    // in between, so the player must be there as soon as the component has been added.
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
    // The floor of the stage is 100 units wide around the origin and ends at x = 50, so there is
    // nothing to stand on at x = 500.
    EXPECT_NEAR(EnterFrom({500, 0, 20}).z, -6.572f, 0.001f);
}

TEST_F(City, TakesNobodyBackIntoItsWell) {
    const Node well = engine::CreateNode("well");
    well->layer = engine::Layer("Wall");
    // The box reaches 1.3 units from the middle to each side, so the three places below, with at
    // most 1.2 on an axis, lie inside it.
    well->Add<engine::BoxCollider>()->size = {2.6f, 2, 2.6f};
    for (const engine::Vector3 within : {engine::Vector3{0, 0, 0.1f}, {1.2f, 0, 0}, {-1.2f, 1, 1.2f}}) {
        const engine::Vector3 place = EnterFrom(within);
        // The well is square and stands along the axes, so the larger of the two distances tells
        // how far out he is. 1.7 leaves 0.4 units between him and its side.
        EXPECT_GT(std::max(std::abs(place.x), std::abs(place.z)), 1.7f) << within.x;
        // FirstTagged in the next round must find the new player, not this one.
        engine::Destroy(engine::FirstTagged("Player"));
    }
}

TEST_F(City, IsWhereThoseOfTheLastFightPart) {
    // One mate is put into the team before the level starts. Entering the city has to empty the
    // list without any further call.
    ATeamManagerClient& team = AGameClient::myAvatar().teamManagerClient;
    GCCheckAvatarParamNotify mate;
    mate.avatarID = 8;
    team.AddTeammates({mate});
    EnterFrom({});
    EXPECT_TRUE(team.allMates().empty());
}

TEST_F(City, PraisesForAMainMissionThatWasJustHandedIn) {
    EnterFrom({});
    Run(0.1f);
    // Takes the last main mission of the table, so the test doesn't depend on a particular ID.
    int main = 0;
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        if (mission.missionType == EMissionType::main) main = mission.contentID;
    }
    const Node player = engine::FirstTagged("Player");
    // The walk begins before the mission is handed in, so the banner comes up while he is on his
    // way. The target is far enough that he is still walking when his place is compared below.
    player->Get<People_Base>()->PeopleMoveTo({20, 0, 20});
    EventListener::Instance().DispatchEvent(EventDefs::TaskSubmitEbent, main);
    Run(0.1f);
    EXPECT_TRUE(Factory_UI::GetUI(E_UICOMMONTIP));
    const engine::Vector3 place = player->Position();
    Run(0.1f);
    EXPECT_NE(player->Position(), place) << "a banner doesn't stop him";
}

TEST_F(City, OnlyWhoWalksIntoTheGatekeeperOpensTheLevels) {
    // An empty screen stands in for the real one under the same ID, so the test only sees whether
    // it was opened.
    class UI_Level : public UI_Base {};
    Factory_UI::Register({{E_UILEVEL_NORMAL, "02Guanqia_General", &engine::TypeOf<UI_Level>()}});
    EnterFrom({});
    const Node keeper = engine::CreateNode("keeper");
    keeper->localPosition = {10, 0, 10};
    keeper->Add<engine::CapsuleCollider>()->isTrigger = true;
    keeper->Add<Data_Base>()->Id = 101;
    keeper->Add<Npc_Send>();
    // Another player's body appears right inside the gatekeeper's trigger. That must not open the
    // screen for the player of this machine.
    AAvatarClient wanda;
    wanda.reinit(8, "Wanda", 1);
    CreatePara other(wanda);
    other.pos = keeper->localPosition;
    ASSERT_TRUE(StaticFuns::CreateScenePlayer(other));
    Run(0.2f);
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL));
    const Node player = engine::FirstTagged("Player");
    player->SetPosition(keeper->localPosition);
    Run(0.2f);
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL)) << "he has come back to where he stood";
    // He has to leave the trigger first, so that the walk back is a new entry. This time he comes
    // by PeopleMoveTo and not by being set down there.
    player->SetPosition({10, 0, 14});
    Run(0.2f);
    player->Get<People_Base>()->PeopleMoveTo(keeper->localPosition);
    Run(1);
    EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_NORMAL));

    // At his edge the last step may be over before anybody has noticed whom it has met.
    class Meeting : public engine::Behaviour {
    public:
        // Once true it stays true until the loop below resets it, so a short touch isn't lost
        // between two checks.
        void TriggerEnter(engine::Collider& other) override { isThere |= other.node.tag == "Player"; }
        bool isThere = false;
    };
    const engine::Ref<Meeting> meeting = keeper->Add<Meeting>();
    const auto wait = [&](int frames) {
        for (int i = 0; i < frames; ++i) world.Frame(1 / 80.);  // some of them without a look at who meets whom
    };
    // The target moves by a thousandth of a unit from round to round, from z = 10.6 to 10.501, and
    // the wait goes from 8 to 15 frames, so that the last step falls differently among the frames.
    // Round 25, for example, waits 9 frames and walks to 10.575.
    for (int place = 0; place < 100; ++place) {
        player->SetPosition({10, 0, 14});
        wait(8 + place % 8);
        // Closed after the wait and before the walk, so whatever is open at the end of the round
        // was opened by this walk.
        Factory_UI::CloseUI(E_UILEVEL_NORMAL);
        meeting->isThere = false;
        player->Get<People_Base>()->PeopleMoveTo({10, 0, 10.6f - 0.001f * float(place)});
        wait(80);
        // Whether he touches the trigger at such a distance is left open. The test asks that the
        // screen opens exactly when the trigger has noticed him.
        EXPECT_EQ(bool(Factory_UI::GetUI(E_UILEVEL_NORMAL)), meeting->isThere) << place;
    }
}

TEST_F(City, WhoTapsAFarTownsmanWalksUpToHimAndTalksUnlessHeGoesElsewhere) {
    // As with the levels, an empty screen takes the ID, and its presence tells that the talk has
    // begun.
    class UI_NpcTalkParent : public UI_Base {};
    Factory_UI::Register({{E_UINPCTALKPARENT, "04NPCTalkParent", &engine::TypeOf<UI_NpcTalkParent>()}});
    EnterFrom({});
    const Node player = engine::FirstTagged("Player"), miller = Factory_Npc::CreateNpc(9, 109);
    // 12 units is well beyond the 5 at which he stops to talk, so the tap has to start a walk
    // first.
    miller->SetPosition(player->Position() + engine::Vector3{0, 0, 12});
    const auto isTalking = [] { return bool(Factory_UI::GetUI(E_UINPCTALKPARENT)); };
    miller->Get<Npc_Task>()->OnClick();
    Run(0.5f);
    EXPECT_FALSE(isTalking());
    // A tap on the floor replaces the errand. He ends up at the very same townsman, and still no
    // talk may begin.
    player->Get<Input_Ctr>()->ClickFloor(miller->Position());
    Run(2);
    EXPECT_FALSE(isTalking()) << "he only wanted to go there";
    // Starts again from the old distance, this time without a tap in between, to show that the
    // talk was missing above because of the floor and not because of the way.
    player->SetPosition(miller->Position() + engine::Vector3{0, 0, 12});
    miller->Get<Npc_Task>()->OnClick();
    Run(2);
    EXPECT_TRUE(isTalking());
    // He stops 5 units short of the townsman instead of walking into him.
    EXPECT_NEAR(Distance(player->Position(), miller->Position()), 5, 0.3f);
}

TEST_F(City, AWalkByItselfIsMarkedAndEndsFacingTheTownsman) {
    EnterFrom({});
    Run(0.1f);
    const Node player = engine::FirstTagged("Player"), mark = Factory_UI::GetUI(E_UIMAINUI)->Find("AutoPath", true);
    const auto mission =
        std::make_shared<AMission>(AMissionDataLoader::Instance().OnGetAllMissionDatas().begin()->contentID);
    // The townsman gets the mission's target ID, which is how the walk can find him as its goal.
    const Node smith = Factory_Npc::CreateNpc(3, mission->GetTargetID());
    ASSERT_TRUE(smith && smith->Get<Npc_Task>());
    // An NPC number that the table doesn't have gives an empty node and no half-built figure.
    EXPECT_FALSE(Factory_Npc::CreateNpc(4711, 1));
    const auto walk = player->Add<People_AutoPath>();
    walk->SetMission(mission);
    // Setting the mission doesn't show the mark yet. It takes a frame.
    EXPECT_FALSE(mark->IsActive());
    Run(0.1f);
    EXPECT_TRUE(mark->IsActive());
    // The smith stands 5 units to the left along x, so whoever faces him has a forward direction
    // with x = -1.
    smith->SetPosition(player->Position() + engine::Vector3{-5, 0, 0});
    walk->GotoTask();
    EXPECT_NEAR(player->Forward().x, -1, 0.01f);
    // Destroys the component alone and leaves the player standing. The mark has to go with the
    // walk, at the latest after the next frames.
    engine::Destroy(engine::Ref<engine::Component>(walk));
    Run(0.1f);
    EXPECT_FALSE(mark->IsActive());
}

TEST_F(City, APasserByDoesNotGoToWhereSomebodyStands) {
    const auto add = [] {
        const Node npc = engine::Instantiate(engine::LoadTemplate("Prefabs/Npc/npc_trader"));
        npc->Add<Ani_Base>();
        return npc;
    };
    // Both stand at the origin, but just one of them gets the component that walks. The other
    // serves as an obstacle.
    const Node walker = add(), giant = add();
    walker->Add<Npc_AutoPath>();
    giant->Get<engine::CapsuleCollider>()->radius = 100;  // so he stands everywhere
    Run(2);
    // An exact comparison, because he must not have taken even a first step. After the giant has
    // gone, the same walker has to set off by himself, which shows that the giant was what held
    // him.
    EXPECT_EQ(walker->Position(), engine::Vector3());
    engine::Destroy(giant);
    Run(2);
    EXPECT_NE(walker->Position(), engine::Vector3());
}

TEST_F(City, APlayersNameIsOnlyText) {
    const Node body = engine::CreateNode("body");
    engine::CreateNode("Bip01 HeadNub", body);
    const Node plate = NamePlate::CreatePlayerName(body, "[ff0000]Red", 0);
    // WithoutMarks takes the markup out of a label's text. Had the name been put in as it is, its
    // bracket would count as a colour and only "Red" would be left.
    EXPECT_EQ(WithoutMarks(plate->At("Name")->Get<UILabel>()->text), "[ff0000]Red");
}

TEST_F(City, NamesCoverNeitherEachOtherNorTheFacesInFront) {
    const engine::Ref<engine::Camera> eye = engine::CreateNode("eye")->Add<engine::Camera>();
    eye->node.tag = "MainCamera";
    eye->node.localPosition = {0, 2, -8};
    const auto addName = [](engine::Vector3 place) {
        const Node body = engine::CreateNode("body"), bone = engine::CreateNode("Bip01 HeadNub", body);
        body->localPosition = place;
        bone->localPosition = {0, 1.8f, 0};
        const Node plate = NamePlate::CreateNameObj(body, "NpcName");
        plate->At("Name")->Get<UILabel>()->text = "Somebody";
        return plate;
    };
    // The camera stands at z = -8, so the body at z = 1 is the farther one, and at x = 0.3 its
    // name would nearly cover that of the body at the origin. The third stands 5 units aside and
    // shows the height of a name that nothing disturbs.
    const Node behind = addName({0.3f, 0, 1}), inFront = addName({}), aside = addName({5, 0, 0});
    Run(0.02f);
    const float usual = aside->Position().y;
    // Of two names that meet, the nearer keeps its place and the farther gives way.
    EXPECT_NEAR(inFront->Position().y, usual, 0.1f);
    const engine::Vector3 apart = behind->Position() - inFront->Position();
    const engine::Vector2 size = behind->At("Name")->Get<UILabel>()->PrintedSize();
    // Two names are clear of each other if they are a full width apart or a full height apart;
    // either is enough. One unit of overlap is let pass.
    EXPECT_TRUE(std::abs(apart.x) > size.x - 1 || std::abs(apart.y) > size.y - 1) << apart.x << " " << apart.y;

    std::vector<Node> crowd;
    // Ten bodies within 0.9 units of depth, one behind the other, want nearly the same spot for
    // their names.
    for (int i = 0; i < 10; ++i) crowd.push_back(addName({0, 0, 0.1f * float(i)}));
    Run(0.02f);
    // A plate that finds no room is not switched off but moved far away in depth, so its z tells
    // whether it can be seen.
    const auto isSeen = [](const Node& plate) { return plate->Position().z < 1e5f; };
    EXPECT_TRUE(isSeen(inFront) && isSeen(aside));
    EXPECT_GT(std::ranges::count_if(crowd, isSeen), 0);
    EXPECT_LT(std::ranges::count_if(crowd, isSeen), 5);  // there is no room for all

    const Node window = engine::CreateNode("window", screens);
    window->layer = screens->layer;
    window->Add<UISprite>()->spriteName = "window";
    // The window lies over the usual place of the name that stood aside, so the name has to move
    // down towards the head.
    window->SetPosition(aside->Position() + engine::Vector3{0, 40, 0});
    window->Get<UISprite>()->width = 1000;
    window->Get<UISprite>()->height = 100;
    Run(0.02f);
    EXPECT_LT(aside->Position().y, usual) << "there is room right above his head";
    // The plate isn't a child of the body, so the way to the body leads through the bone that the
    // plate follows.
    const Node body = aside->Get<Camera_NameFollow>()->FollowerTar->Parent();
    body->tag = "Player";
    Run(0.02f);
    EXPECT_LT(aside->Position().y, usual) << "the player's own name, too, is there to be read";
    // The tag goes again, so that the last check is about an ordinary name.
    body->tag = "";
    // The higher window also covers the room right above the head. Now the name has to vanish
    // instead of sliding further down.
    window->Get<UISprite>()->height = 170;
    Run(0.5f);
    EXPECT_FALSE(isSeen(aside)) << "a name never stands on a chest";
}

}  // namespace
