// The city's own screen: the mission that it follows, what it tells of, and the tutorial that leads through it.
#include "ListeningServer.h"
#include "LogCapture.h"
#include "ScreenStage.h"
#include "actors/Input_Ctr.h"
#include "actors/Npc.h"
#include "core/Events.h"
#include "engine/Camera.h"
#include "protocol/missions.h"
#include "protocol/signin.h"
#include "toolkit/Markup.h"
#include "ui/framework/ChatText.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/NewGuide_One.h"
#include "ui/hud/UI_Main.h"

using engine::Ref;
using enum GCMissionUpdate::EGCMissionUpdateOperation;

namespace {

class City : public ScreenStage {
protected:
    static constexpr int bagLesson = 1002;  // the mission with which it comes

    City() {
        me.SetParamValue(ParamNameDefs::Level, 10);
        Open(E_UIMAINUI);
    }

    void Hear(int mission, GCMissionUpdate::EGCMissionUpdateOperation operation) {
        me.missionComponentClient.OnReceiveMissionUpdate({mission, operation});
        EventListener::Instance().DispatchEvent(EventDefs::TaskUpdateEvent, 0);
        Run(0.1f);
    }
    std::string Followed() const {
        return IsShown("01But_Zhuizong") ? WithoutMarks(TextAt("01But_Zhuizong")) : "nothing";
    }
    void Say(int channel, const std::string& name, const std::string& content) {
        ChatEvent line;
        line.eChannel = channel;
        line.sSenderName = name;
        line.avatarID = 42;
        line.sContent = content;
        EventListener::Instance().DispatchEvent(line);
        Run(0.1f);
    }
};

TEST_F(City, NamesWhomToTalkToBeforeAMissionAndAfterIt) {
    constexpr const char* steps[] = {"Elder Rowan", "Healer Ana", "Elder Rowan"};
    int step = 0;
    for (const auto operation : {AddAcceptable, AddAccepted, UpdateAccepted}) {
        GCMissionUpdate update{1001, operation};
        if (operation == UpdateAccepted) update.paramUpdates = {{ParamNameDefs::Args0.index, "1"}};
        me.missionComponentClient.OnReceiveMissionUpdate(update);
        EventListener::Instance().DispatchEvent(EventDefs::TaskUpdateEvent, 0);
        Run(0.1f);
        EXPECT_EQ(Followed(), fmt::format("A New Face\nTalk to {}", steps[step++]));
    }
}

TEST_F(City, FollowsTheStoryBeforeAllElseAndNothingThatIsOver) {
    EXPECT_EQ(Followed(), "nothing");
    Hear(2001, AddAccepted);
    Hear(2003, AddAcceptable);  // one that he has given up
    EXPECT_TRUE(Followed().starts_with("A Walk in the Woods"));
    Click("01But_Zhuizong");
    EXPECT_TRUE(Factory_UI::GetUI(E_UIDAILYMISSION));
    Hear(1101, AddAccepted);
    EXPECT_TRUE(Followed().starts_with("Fresh Slime"));
    Hear(1002, AddAcceptable);
    EXPECT_TRUE(Followed().starts_with("Fresh Slime")) << "he goes on with what he follows";
    Hear(1101, RemoveAccepted);
    EXPECT_TRUE(Followed().starts_with("The Forest Path"));
    AGameClient::DestroyMyAvatar();
    EventListener::Instance().DispatchEvent(EventDefs::TaskUpdateEvent, 0);
    Run(0.1f);
    EXPECT_EQ(Followed(), "nothing") << "the next avatar has missions of its own";
}

TEST_F(City, TellsTheGoalOfASideMissionAsSoonAsItIsTakenOn) {
    Hear(1101, AddAcceptable);
    EXPECT_EQ(Followed(), "Fresh Slime\nTalk to Healer Ana");
    me.missionComponentClient.AddAcceptedMission(1101);
    EventListener::Instance().DispatchEvent(EventDefs::TaskAcceptEvent, 1101);
    Run(0.1f);
    EXPECT_TRUE(Followed().starts_with("Fresh Slime\nGo to Forest Path")) << Followed();
}

TEST_F(City, TheStorysNextMissionKeepsItsButtonWhetherItComesBeforeTheAnswerOrAfterIt) {
    const auto handIn = [&](int mission) {
        me.missionComponentClient.RemoveAcceptedMission(mission, false);
        EventListener::Instance().DispatchEvent(EventDefs::TaskSubmitEbent, mission);
        Run(0.1f);
    };
    Hear(1101, AddAcceptable);
    Hear(1002, AddAccepted);
    Hear(1003, AddAcceptable);
    handIn(1002);
    EXPECT_TRUE(Followed().starts_with("Wolves at the Door")) << Followed();
    Hear(1003, AddAccepted);
    handIn(1003);
    EXPECT_EQ(Followed(), "nothing") << "a branch would keep the place of the next one";
    Hear(1004, AddAcceptable);
    EXPECT_TRUE(Followed().starts_with("Good Steel")) << Followed();
}

TEST_F(City, AMissionThatWasGivenUpLeavesTheButtonToTheOneThatIsFollowed) {
    Hear(1101, AddAccepted);
    me.missionComponentClient.AddAcceptedMission(1002);
    EventListener::Instance().DispatchEvent(EventDefs::TaskAcceptEvent, 1002);
    Factory_UI::CreateUI(E_UITASK);
    Run(0.1f);
    EXPECT_TRUE(Followed().starts_with("The Forest Path")) << Followed();
    me.missionComponentClient.RemoveAcceptedMission(1002, true);
    EventListener::Instance().DispatchEvent(EventDefs::AdaptMissionEvent, true);
    Run(0.1f);
    EXPECT_TRUE(Followed().starts_with("Fresh Slime")) << Followed();
}

TEST_F(City, TheBagsButtonCountsBetterGearUntilHeHasLookedThere) {
    const auto own = [](std::int64_t id, int content, int attack) {
        AEquipmentManagerClient::Instance().UpdateEquipment(id,
                                                            {{ParamNameDefs::ContentID.index, std::to_string(content)},
                                                             {ParamNameDefs::PhyAtt.index, std::to_string(attack)}},
                                                            true);
    };
    const auto mark = [&] {
        EventListener::Instance().DispatchEvent(EventDefs::BagUpdateEvent, {});
        Run(0.1f);
        const Node badge = At("01But_Beibao")->Find("Sprite");
        return badge ? TextAt(badge) : "";
    };
    constexpr int sword = 410011, gun = 420011, swordOfLater = 410014;
    own(901, sword, 32);
    me.SetParamValue(ParamNameDefs::Slot_weapon, 901);
    const auto hold = [&](std::int64_t id, int content, int attack) {
        own(id, content, attack);
        me.inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, id, content, 1}}});
    };
    hold(902, sword, 32);
    EXPECT_EQ(mark(), "") << "as good as his own";
    hold(903, gun, 90);
    EXPECT_EQ(mark(), "") << "for somebody else";
    hold(904, swordOfLater, 118);
    EXPECT_EQ(mark(), "");
    hold(905, sword, 33);
    EXPECT_EQ(mark(), "1");
    Factory_UI::CreateUI(E_UIBAG);
    Run(0.1f);
    Factory_UI::CloseUI(E_UIBAG);
    EXPECT_EQ(mark(), "");
    me.SetParamValue(ParamNameDefs::Level, 30);
    hold(904, swordOfLater, 118);
    EXPECT_EQ(mark(), "1") << "now he can wear it";

    const auto strengthen = [](std::int64_t id, int level) {
        AEquipmentManagerClient::Instance().UpdateEquipment(
            id, {{ParamNameDefs::StrengthenLevel.index, std::to_string(level)},
                 {ParamNameDefs::EquipCurQuality.index, "1"}});
    };
    constexpr int grown = 29 * (5 + 4 * 4);  // in attack, which magic is worth four times
    own(901, sword, 32 + grown);
    strengthen(901, 30);
    strengthen(904, 1);
    EXPECT_EQ(mark(), "1") << "his own has only been strengthened further";
    own(901, swordOfLater, 118 + grown);
    EXPECT_EQ(mark(), "");
}

TEST_F(City, WhatPlayersWriteIsDrawnAsItStands) {
    const std::string endless(10'000, '[');
    const struct {
        const char* name;
        std::string content, shown, links;
    } cases[] = {
        {"Ann", "hello", "[World] Ann:hello", "avatar|42|Ann"},
        {"A]n|[u]n", "[ff0000]red[/url]", "[World] A]n|[u]n:[ff0000]red[/url]", "avatar|42|A]n|[u]n"},
        {"Ann", "[url=team|5]Join us![/url]", "[World] Ann:Join us!", "avatar|42|Ann team|5"},
        {"Ann", "[url=equip|9|42][u][6fb7ff]Sword[-][/u][/url]", "[World] Ann:Sword", "avatar|42|Ann equip|9|42"},
        {"Ann", "[url=team|5]x[/url] y", "[World] Ann:[url=team|5]x[/url] y", "avatar|42|Ann"},
        {"Ann", "[url=team|x]x[/url]", "[World] Ann:[url=team|x]x[/url]", "avatar|42|Ann"},
        {"Ann", "[url=team|5][url=team|6]x[/url][/url]", "[World] Ann:[url=team|6]x[/url]", "avatar|42|Ann team|5"},
        {"Ann", "one\ntwo\fthree\x10[-]", "[World] Ann:one two three [-]", "avatar|42|Ann"},
        {"Ann", endless, "[World] Ann:" + endless.substr(0, 200), "avatar|42|Ann"},
        {"Ann", "\xFF\xC3", "[World] Ann:\uFFFD\uFFFD", "avatar|42|Ann"},
    };
    for (const auto& [name, content, shown, links] : cases) {
        ChatEvent line;
        line.eChannel = 1;
        line.avatarID = 42;
        line.sSenderName = name;
        line.sContent = content;
        std::string found;
        for (const TextLine& part : LayOut(ChatLine(line), 20)) {
            for (const TextRun& run : part.runs) {
                if (!run.link.empty() && !found.ends_with(run.link)) found += (found.empty() ? "" : " ") + run.link;
            }
        }
        EXPECT_EQ(WithoutMarks(ChatLine(line)), shown) << content.substr(0, 50);
        EXPECT_EQ(found, links) << content.substr(0, 50);
    }
}

TEST_F(City, ShowsTheLatestLinesAndFadesWhenNobodySpeaks) {
    Say(1, "Ann", "hello");
    Say(0, "", "#CommonPvpResult#Ann|Bob");
    Say(0, "", "#CommonPvpResult#Ann");
    Say(1, "Ann", "");
    Say(9, "Ann", "from nowhere");
    EXPECT_EQ(WithoutMarks(TextAt("ChatArea")),
              "[World] Ann:hello\n[System] Ann has defeated Bob!\n[System] #CommonPvpResult#Ann");
    const auto alpha = [&] { return At("ChatArea")->Get<UIWidget>()->color.a; };
    EXPECT_EQ(alpha(), 1);
    Run(182);
    EXPECT_EQ(alpha(), 0);
    Say(1, "Ann", "still there?");
    EXPECT_EQ(alpha(), 1);
}

TEST_F(City, APieceFromTheChatIsOnlyShown) {
    constexpr int piece = 9, sword = 410011;
    AEquipmentManagerClient& pieces = AEquipmentManagerClient::Instance();
    pieces.UpdateEquipment(piece, {{ParamNameDefs::ContentID.index, std::to_string(sword)}}, true);
    EventListener::Instance().DispatchEvent(EventDefs::CheckEquipEvent, pieces.GetEquipByID(piece));
    Run(0.1f);
    const Node tip = Factory_UI::GetUI(E_UIEQUIPTIP);
    ASSERT_TRUE(tip);
    EXPECT_FALSE(tip->Find("Buttons", true)->IsActive()) << "also when it is his own";
}

TEST_F(City, ALayoutMayHaveOtherButtons) {
    screen = Factory_UI::CreateUI(E_UIMAINUI);
    for (const char* const name : {"02But_LV2", "01But_LV1", "00But_Player"}) engine::CreateNode(name, screen);
    Run(0.1f);
    Click("01But_LV1");
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL)) << "from level 14 on";
    EXPECT_TRUE(Factory_UI::GetUI(UIMESSAGEBOX));
    Click("02But_LV2");
    EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_NORMAL));
    Click("00But_Player");
    EXPECT_TRUE(Factory_UI::GetUI(E_UIRole));
}

TEST_F(City, InvitationsAreAnsweredOneAfterTheOther) {
    using enum CGCommonInviteRequest::EType;
    me.OnAddCommonInvite({team, 11, "[u]Otto", {"10069"}});
    me.OnAddCommonInvite({team, 12, "Lin", {"a level of another world"}});
    me.OnAddCommonInvite({pvp, 13, "Pia", {}});
    EventListener::Instance().DispatchEvent(EventDefs::CommonIniviteEvent, ACommonInvite());
    Run(0.1f);
    EXPECT_TRUE(IsShown("04PVP"));
    Click("04PVP");
    EXPECT_TRUE(WithoutMarks(TextAt(Factory_UI::GetUI(E_UISYSTEMTIP)->Find("Content"))).starts_with("[u]Otto"));
    Click("04PVP");
    EXPECT_TRUE(IsShown("04PVP")) << "one is left";
    Click("04PVP");
    EXPECT_EQ(TextAt(Factory_UI::GetUI(E_UISYSTEMTIP)->Find("Content")), "Pia invites you to a duel.");
    EXPECT_FALSE(IsShown("04PVP"));
}

TEST_F(City, NumbersTellWhatWaits) {
    using Mail = AMailComponentClient::Mail;
    me.mailComponentClient.OnReceiveMails(MailConstDefine::EMailType::System, std::vector<Mail>(150));
    me.SetParamValue(ParamNameDefs::DailyMissionProgress, 3);
    EventListener::Instance().DispatchEvent(EventDefs::MailListEvent);
    Run(0.1f);
    EXPECT_EQ(TextAt(At("Buttons_02")->Find("Sprite")), "99+");
    EXPECT_EQ(TextAt("00Email"), "150");
    EXPECT_EQ(TextAt(At("05But_TaskDaily")->Find("Sprite")), "7");
    me.SetParamValue(ParamNameDefs::DailyMissionProgress, 10);
    me.mailComponentClient.OnReceiveMails(MailConstDefine::EMailType::System, {});
    EventListener::Instance().DispatchEvent(EventDefs::MailListEvent);
    Run(0.1f);
    EXPECT_FALSE(At("05But_TaskDaily")->Find("Sprite"));
    EXPECT_FALSE(IsShown("00Email"));
}

TEST_F(City, AMissionBringsItsButtonAndTheTutorialLetsNothingElseBePressedUntilItIs) {
    const Node bag = At("01But_Beibao"), smith = At("03But_qianghua"), skills = At("02But_Jineng");
    const auto isAway = [](const Node& button) { return std::abs(button->localPosition.z) > UICamera::farthest; };
    EXPECT_TRUE(isAway(bag));
    EXPECT_FALSE(NewGuideMgr::IsModelOpen(E_UIBAG));
    Hear(bagLesson, AddAccepted);
    StaticFuns::StartNewGuide(bagLesson);
    Run(4);
    EXPECT_FALSE(isAway(bag));
    EXPECT_TRUE(isAway(smith));
    ASSERT_TRUE(NewGuideMgr::Instance());
    Tap(At("11BtnBattle"));
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL));
    const Node question = UI_SystemTip::CreateTip("Sign in again?", {})->node;
    Run(0.1f);
    Tap(question->Find("Buttons_quip01"));
    EXPECT_FALSE(question) << "whatever asks him something can be answered";
    Tap(bag);
    EXPECT_TRUE(Factory_UI::GetUI(E_UIBAG));
    Factory_UI::CloseUI(E_UIBAG);
    Run(0.1f);
    EXPECT_FALSE(NewGuideMgr::Instance());
    Tap(At("11BtnBattle"));
    EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_NORMAL));
}

TEST_F(City, TheTutorialLeadsToANewWeaponWhereverItLies) {
    constexpr int potion = 160006, weapon = 410011;
    me.inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, potion, potion, 5}, {2, weapon, weapon, 1}}});
    StaticFuns::StartNewGuide(bagLesson);
    Run(4);
    Tap(At("01But_Beibao"));
    Run(0.2f);
    const Node bag = Factory_UI::GetUI(E_UIBAG);
    ASSERT_TRUE(bag);
    Tap(bag->Find(std::to_string(potion)));
    EXPECT_FALSE(Factory_UI::GetUI(E_UIITEMTIP));
    Tap(bag->Find(std::to_string(weapon)));
    EXPECT_TRUE(Factory_UI::GetUI(E_UIEQUIPTIP));
}

TEST_F(City, TheLessonAboutSkinsIsOverOnceTheirWindowIsOpen) {
    StaticFuns::StartNewGuide(1013);
    Run(4);
    Tap(At("04But_huanzhuang"));
    Run(0.2f);
    EXPECT_TRUE(Factory_UI::GetUI(E_UISUIT));
    EXPECT_FALSE(NewGuideMgr::Instance()) << "he owns none that he could wear";
}

TEST_F(City, TheTutorialPointsAtATownsmanAsSoonAsHeHasAMarkUntilHeTalks) {
    constexpr int firstLesson = 80001;
    const Node elder = Factory_Npc::CreateNpc(1, 101);
    elder->name = "npc_elder";
    Run(0.1f);
    StaticFuns::StartNewGuide(firstLesson);
    Run(0.2f);
    const auto isTold = [] {
        const Node text = Factory_UI::GetUI(E_UITEACHING);
        return text && text->IsActive();
    };
    EXPECT_FALSE(isTold());
    elder->Get<Npc_Task>()->TaskStateUpdate(false, false, false);
    Run(0.2f);
    EXPECT_TRUE(isTold());
    Tap(At("11BtnBattle"));
    EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_NORMAL)) << "he may go wherever he likes";
    EXPECT_FALSE(isTold());
    Factory_UI::CloseUI(E_UILEVEL_NORMAL);
    Run(0.1f);
    EXPECT_TRUE(isTold());
    Factory_UI::CreateUI(E_UINPCTALKPARENT);
    Run(0.2f);
    EXPECT_FALSE(isTold());
}

TEST_F(City, TheTutorialPointsAtATownsmansFaceUntilHisMarkChanges) {
    constexpr int secondLesson = 1001;  // the mission's button, then the townsman
    const Ref<engine::Camera> eye = engine::CreateNode("eye")->Add<engine::Camera>();
    eye->node.tag = "MainCamera";
    eye->node.localPosition = {0, 2, -8};
    const Node elder = Factory_Npc::CreateNpc(1, 101);
    elder->name = "npc_elder";
    Run(0.1f);
    elder->Get<Npc_Task>()->TaskStateUpdate(true, false, true);
    StaticFuns::StartNewGuide(secondLesson);
    Run(0.2f);
    NewGuideMgr::Instance()->ShowGuide();
    Run(0.2f);
    const Node finger = engine::FindNode("UIParent/32_Teaching_Point(Clone)");
    ASSERT_TRUE(finger);
    const engine::Vector3 mark = elder->Get<Npc_Task>()->Mark()->Position();
    EXPECT_LT(finger->Position().y, mark.y - 20) << "a tap beside him only leads away from him";
    EXPECT_NEAR(finger->Position().x, finger->Parent()->Position().x, 20) << "he stands in the middle";
    elder->Get<Npc_Task>()->TaskStateUpdate(false, false, false);
    Run(0.2f);
    EXPECT_FALSE(NewGuideMgr::Instance()) << "he has been told already, and has something new";
}

TEST_F(City, ANewLessonClosesWhatLiesOverItsControl) {
    Factory_UI::CreateUI(E_UILEVEL_NORMAL);
    StaticFuns::StartNewGuide(1007);
    Run(4);
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL));
    ASSERT_TRUE(NewGuideMgr::Instance());
    Tap(At("05But_TaskDaily"));
    EXPECT_TRUE(Factory_UI::GetUI(E_UIDAILYMISSION));
}

TEST_F(City, NobodyIsLockedIntoTheTutorial) {
    const Node fight = At("11BtnBattle"), shop = At("04But_Shop");
    const struct {
        const char* how;
        std::function<void()> wayOut;
    } cases[] = {
        {"it ends", [] { NewGuideMgr::Instance()->End(); }},
        {"its control is gone", [&] { At("01But_Beibao")->SetActive(false); }},
        {"another one begins and ends",
         [] {
             StaticFuns::StartNewGuide(1004);
             NewGuideMgr::Instance()->End();
         }},
        {"he taps elsewhere all the time",
         [&] {
             for (int i = 0; i < 3; ++i) Tap(fight);
         }},
    };
    for (const auto& [how, wayOut] : cases) {
        At("01But_Beibao")->SetActive(true);
        StaticFuns::StartNewGuide(bagLesson);
        Run(4);
        Tap(fight);
        EXPECT_FALSE(Factory_UI::GetUI(E_UILEVEL_NORMAL)) << how;
        wayOut();
        Run(0.2f);
        Tap(fight);
        EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_NORMAL)) << how;
        Factory_UI::CloseUI(E_UILEVEL_NORMAL);
        Run(0.1f);
    }
}

TEST_F(City, APlaceOfTheFirstLevelExplainsSomethingOnce) {
    const Node level = engine::CreateNode("pb_dixiacheng_02_wallcube");
    const Node place = engine::CreateNode("x_1003", engine::CreateNode("place", engine::CreateNode("tri", level)));
    place->Add<engine::BoxCollider>()->isTrigger = true;
    NewGuide_One_Dup::Start();
    NewGuide_One_Dup::Instance()->SceneLoaded();
    const Node player = engine::CreateNode("player");
    player->tag = "Player";
    player->Add<engine::CharacterController>();
    Run(0.5f);
    EXPECT_FALSE(NewGuideMgr::Instance());
    Run(1);
    ASSERT_TRUE(NewGuideMgr::Instance());
    NewGuideMgr::Instance()->End();
    player->localPosition.x = 20;
    Run(0.5f);
    player->localPosition.x = 0;
    Run(1.5f);
    EXPECT_FALSE(NewGuideMgr::Instance());
}

TEST_F(City, WhatTheTutorialSaysWaitsForTheButtonsOfItsBoxWhichGrowsWithTheText) {
    const Node lesson = engine::CreateNode("NewGuide"), player = engine::CreateNode("player");
    player->tag = "Player";
    player->Add<Input_Ctr_Dup>();  // in a fight
    const std::string many = "Many words.\\nMany words.\\nMany words.\\nMany words.\\nMany words.\\nMany words.";
    auto& steps = lesson->Add<Data_NewGuide>()->Datas;
    for (const auto& [text, kind] : {std::pair<std::string, int>("One", 53), {many, 53}, {"Three", 56}}) {
        steps.push_back({.UITag = E_UIMAINUI, .ParentName = "-", .Des = text, .DesResource = std::to_string(kind)});
    }
    lesson->Add<NewGuideMgr>()->ShowGuide();
    const auto box = [](int kind) { return Factory_UI::GetUI(kind)->Find("Bubble")->Get<UISprite>()->height; };
    Run(8);
    const float usual = box(53);
    Tap(Factory_UI::GetUI(53)->Find("Button_Next"));
    EXPECT_GT(box(53), usual + 20);
    Tap(Factory_UI::GetUI(53)->Find("Button_Next"));
    EXPECT_FALSE(Factory_UI::GetUI(56)->Find("Button_Next")) << "that kind is only closed";
    Tap(Factory_UI::GetUI(56)->Find("Button_Close"));
    EXPECT_FALSE(Factory_UI::GetUI(56));
    EXPECT_FALSE(lesson);
}

struct CityAtMidnight : City, ListeningServer {};

TEST_F(CityAtMidnight, AsksWhetherTheServersDayIsOverToo) {
    Run(1.5f);
    Told();
    ApiDateTime::serverIsAhead = ApiDateTime::LocalZone() + ApiDateTime::secondsOfDay;
    Run(1.5f);
    EXPECT_FALSE(Told<CGServerTimeRequestData>().empty());
    ApiDateTime::serverIsAhead.reset();
}

TEST_F(City, WhoClosesWhatTheTutorialSaysEndsItButIsAskedInTheFirstLevel) {
    StaticFuns::StartNewGuide(bagLesson);
    Open(E_UINewGuidDes);
    Click("Button_Close");
    EXPECT_FALSE(NewGuideMgr::Instance());
    EXPECT_FALSE(screen);
    NewGuide_One_Dup::Start();
    Open(E_UINewGuidDes);
    Click("Button_Close");
    EXPECT_TRUE(Factory_UI::GetUI(E_UISYSTEMTIP));
    EXPECT_TRUE(screen);
}

TEST_F(City, ScreensComeBackUntilTheyAreForgottenOrSomebodyElseComes) {
    UI_Main::OnRememberUI(E_UISYSTEMSET);
    UI_Main::OnRememberUI(E_UISYSTEMSET);
    Open(E_UIMAINUI);
    EXPECT_TRUE(Factory_UI::GetUI(E_UISYSTEMSET));
    Factory_UI::CloseUI(E_UISYSTEMSET);
    UI_Main::OnForgetUI(E_UISYSTEMSET);
    Open(E_UIMAINUI);
    EXPECT_FALSE(Factory_UI::GetUI(E_UISYSTEMSET));
    UI_Main::OnRememberUI(E_UISYSTEMSET);
    AGameClient::DestroyMyAvatar();
    Open(E_UIMAINUI);
    EXPECT_FALSE(Factory_UI::GetUI(E_UISYSTEMSET));
}

}  // namespace
