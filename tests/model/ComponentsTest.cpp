// What an avatar owns, as the records of the server fill it.
#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "data/Missions.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/activities.h"
#include "protocol/astral.h"
#include "protocol/missions.h"
#include "protocol/suits.h"
#include "protocol/towers.h"
#include "tables/TemplateManager.h"

namespace {

// Each test has an avatar of its own in an empty world. The tables are loaded once for all tests
// of this suite.
class Components : public testing::Test {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }
    engine::World world;
    const std::shared_ptr<AAvatarClient> me = std::make_shared<AAvatarClient>();
};

TEST_F(Components, TheBagFollowsEachCell) {
    AInventoryComponent& bag = me->inventoryComponentClient;
    // The record starts with the number of cells. Each cell has its position first, the item third
    // and the count last: 3 and 4 of item 7 make 7. Position 5 was sent first, but the cells are
    // kept in order of position.
    bag.OnReceiveInventoryUpdate({25, {{5, 7, 7, 3}, {2, 7, 7, 4}, {9, 900001, 410001, 1}}});
    EXPECT_EQ(bag.AllCells()[0]->Position, 2);
    EXPECT_EQ(bag.GetItemCountsByItemID(7), 7);
    EXPECT_TRUE(bag.CheckIfHaveItem(7, 7));
    // An item that isn't in the bag isn't had, even when none of it is asked for.
    EXPECT_FALSE(bag.CheckIfHaveItem(8, 0));
    // A cell with zeros is emptied, and one with another item is overwritten. The leading 0
    // doesn't shrink the bag, which keeps its 25 cells.
    bag.OnReceiveInventoryUpdate({0, {{5, 0, 0, 0}, {9, 8, 8, 2}}});
    EXPECT_FALSE(bag.GetCellByPosition(5));
    EXPECT_EQ(bag.GetItemCountsByItemID(8), 2) << "another item in an occupied cell";
    EXPECT_EQ(bag.CurrentCellCount, 25);
    EXPECT_EQ(ABagCell::FromDBString("12-34-5-99-7").ToDBString(), "12-34-5-99-7");
    // A cell has five fields. A shorter text throws instead of giving a half-filled cell, so the
    // caller has to be ready for it.
    EXPECT_THROW(ABagCell::FromDBString("12-34-5"), std::invalid_argument);
}

TEST_F(Components, SuitsKeepWhatIsOwnedCollectedAndDrawn) {
    ASuitComponent& suits = me->suitComponentClient;
    suits.OnReceiveSuitList({{5, 7, -1, 2'000'000'000}, 0, 0, 0, {{5, {1, 2}}}});
    // The second list adds to the suits owned, so 5 stays valid, but it replaces what was
    // collected for suit 5, so one piece is left of two.
    suits.OnReceiveSuitList({{7, 9}, 0, 0, 0, {{5, {1}}}});
    EXPECT_TRUE(suits.TestSuitValid(5) && suits.TestSuitValid(9));
    EXPECT_FALSE(suits.TestSuitValid(6) || suits.TestSuitValid(-1));
    // Owned suits are bits of a hex number: 5, 7 and 9 give 32 + 128 + 512 = 672, which is 2A0.
    // The -1 and the 2'000'000'000 have no bit in it.
    EXPECT_EQ(me->GetStringParamValue("SuitData"), "000002A0");
    EXPECT_EQ(suits.GetValidatedWidgetNum(5), 1);
    // Suits are parted by a bar and their pairs by commas. "bad" does no harm to its neighbours,
    // and 3003 is known but has no readable pair, so its list is empty instead of missing.
    me->SetParamValue("srp", std::string("3001:A.120,B.800|3002:C.15|bad|3003:x"));
    ASSERT_TRUE(suits.OnGetParamData(3001));
    EXPECT_EQ(suits.OnGetParamData(3001)->size(), 2u);
    EXPECT_TRUE(suits.OnGetParamData(3003)->empty());
    // A change is kept aside until it is saved. SaveDrawn puts it in the place of the old C and
    // leaves nothing aside.
    suits.OnChangeSuitParamDataTemp(3002, {{"D", 1}});
    suits.SaveDrawn(3002);
    EXPECT_EQ(suits.OnGetParamData(3002)->front().first, "D");
    EXPECT_FALSE(suits.OnGetParamDataTemp(3002));
}

TEST_F(Components, AstralItemsHaveOnePlaceEach) {
    AAstralComponent& astral = me->astralComponentClient;
    // The last number is the place, and it decides where an item belongs: 3 is worn, while 30, 35
    // and 40 lie in the temporary bag. The item at 0 is in neither, so five records give one and
    // three.
    astral.OnReceiveAstralUpdate(
        {4, 1, 50, 0, {{1, 1, 0, 3}, {1, 3, 0, 30}, {2, 3, 0, 35}, {2, 10, 0, 40}, {1, 1, 0, 0}}});
    EXPECT_EQ(astral.AllEquipAstral().size(), 1u);
    EXPECT_EQ(astral.AllTempBagAstral().size(), 3u);
    EXPECT_EQ(astral.GetTempBagEmptyPosition(), 25);
    // An update without an item empties the place it names.
    astral.OnAstralUpdate({0, 0, 0, 3});
    EXPECT_FALSE(astral.LookupAstralByPosition(3));
    // The item at 35 rises to level 4 and uses up the one at 30. The one at 40 is full with level
    // 10 and isn't touched, so three become two.
    astral.OnOTUpgrade(EOTUpgradeType::TempBag, {2, 4, 0, 35});
    EXPECT_EQ(astral.AllTempBagAstral().size(), 2u) << "the full one stays, the best one has grown";
    EXPECT_EQ(AAstralComponent::GetStartLevelByEquipCellNum(12), 120);
    // There are 12 cells that can be worn. Beyond them the answer is -1, which mustn't be taken
    // for a level.
    EXPECT_EQ(AAstralComponent::GetStartLevelByEquipCellNum(13), -1);
}

TEST_F(Components, MissionsMoveBetweenTheirTwoSets) {
    using enum GCMissionUpdate::EGCMissionUpdateOperation;
    AMissionComponent& missions = me->missionComponentClient;
    me->SetParamValue("level", 5);
    // Takes whichever mission the tables list first, so the test doesn't hang on a certain id.
    const int id = AMissionDataLoader::Instance().OnGetAllMissionDatas().begin()->contentID;
    missions.OnReceiveMissionUpdate({id, AddAcceptable});
    EXPECT_TRUE(missions.FindAcceptableMission(id));
    // Accepting moves the mission, so it is never in both sets at once.
    missions.AddAcceptedMission(id);
    EXPECT_FALSE(missions.FindAcceptableMission(id));
    missions.OnReceiveMissionUpdate({id, UpdateAccepted, {{ParamIndex::getParamIndex("Args0"), "1"}}});
    EXPECT_EQ(missions.FindAcceptedMission(id)->GetIntParamValue("Args0"), 1);
    // With true the mission goes back to the acceptable ones. It starts afresh there: Args0, set
    // to 1 above, is 0 again.
    missions.RemoveAcceptedMission(id, true);
    EXPECT_FALSE(missions.FindAcceptedMission(id));
    EXPECT_EQ(missions.FindAcceptableMission(id)->GetIntParamValue("Args0"), 0);

    missions.OnReceiveMissionUpdate({-5, AddAccepted});  // no table has it
    missions.OnReceiveMissionUpdate({-6, UpdateAccepted});
    missions.OnReceiveMissionUpdate({id, AddAccepted});
    // The unknown mission is kept, and it stands last although the known one was added after it.
    // The update for -6 had nothing to update and put nothing in that place.
    EXPECT_EQ(missions.GetAcceptedMissions().back()->mContentID(), -5);
    EXPECT_EQ(missions.TestCanAcceptMission(id), EMissionTest::AlreadyAccepted);
}

TEST_F(Components, FriendsAreReplacedAndMarkedWhenTheyWrite) {
    AFriendComponent& friends = me->friendComponentClient;
    friends.AddFriend({.avatarID = 7, .avatarName = "Bo", .avatarLevel = 60});
    friends.AddFriend({.avatarID = 8, .avatarLevel = 5, .bOnline = true});
    // He is a friend already, so writing to him makes no second, temporary entry.
    friends.AddContact(7, "Bo");
    EXPECT_TRUE(friends.GetTypedFriends(FriendCell::EType::Temp).empty());
    EXPECT_EQ(friends.GetTypedFriends(FriendCell::EType::Friend).front().avatarID, 8) << "who is online comes first";
    friends.OnAddFriendChatHistory(7, {.content = "hello"});
    EXPECT_EQ(friends.GetFriendIDsChatting().size(), 1u);
    // Fetching the history is what marks it as read, so the list of those chatting is looked at
    // before and after.
    EXPECT_EQ(friends.OnGetFriendChatHistories(7).size(), 1u);
    EXPECT_TRUE(friends.GetFriendIDsChatting().empty());
    // The test's own avatar takes the id of friend 7, so that a whole avatar can serve as the
    // source of the update.
    me->reinit(7, "Bo", 1);
    me->SetParamValue("level", 61);
    friends.UpdateFriend(*me);
    EXPECT_EQ(friends.FindFriend(7)->avatarLevel, 61);
    // Adding somebody again under another type replaces the entry, and the name comes from the
    // avatar.
    EXPECT_EQ(friends.AddFriend(*me, FriendCell::EType::Black, true).avatarName, "Bo");
    friends.AddContact(9, "Cy");
    friends.AddFriend({.avatarID = 9, .avatarName = "Cy"});
    // One removal is enough only if the contact was turned into the friend and not kept beside
    // him.
    friends.RemoveFriend(9);
    EXPECT_FALSE(friends.FindFriend(9)) << "who had whispered before is listed once";
    // A channel holds 20 lines. The 21st pushes out the oldest, "0", so "1" is now at the front.
    for (int i = 0; i < 21; ++i) me->chatManagerClient.OnAddChatCell({.sContent = std::to_string(i)});
    EXPECT_EQ(me->chatManagerClient.dChatHistory.begin()->second.front().sContent, "1");
}

TEST_F(Components, AFriendsUnreadWordWaitsWhileThePlayerLooksAtAnotherAvatar) {
    // Puts another avatar in the place of the current one. The result is returned by value, as a
    // lambda with a deduced type drops the reference, so it doesn't depend on an avatar that the
    // next call destroys.
    const auto enter = [](std::int64_t avatar) {
        AGameClient::DestroyMyAvatar();
        for (const char* name : {"", "Gwen"}) AGameClient::InitMyAvatar(avatar, name, 1);  // as asked for, and as told
        return AGameClient::myAvatar().friendComponentClient.GetFriendIDsChatting();
    };
    enter(71);
    AGameClient::myAvatar().friendComponentClient.OnAddFriendChatHistory(11, {11, "Otto", 0, 71, "Are you there?"});
    // The unread word belongs to avatar 71. It has to outlive that avatar's object without showing
    // up for 72, and is back when 71 enters again.
    EXPECT_TRUE(enter(72).empty());
    EXPECT_EQ(enter(71), std::vector<std::int64_t>{11});
    EXPECT_EQ(AGameClient::myAvatar().friendComponentClient.OnGetFriendChatHistories(11).size(), 1u);
    EXPECT_TRUE(enter(71).empty()) << "he has read it";
    // The current avatar is shared by the whole program, so it mustn't be left to the next test.
    AGameClient::DestroyMyAvatar();
}

TEST_F(Components, ATinySkillBonusIsStoredWhole) {
    ASkill skill(1), read;
    // Written in the short form, this number has a dash of its own, "1e-05", and dashes also part
    // the fields of the stored text. Writing has to avoid that form, or the text would be cut in
    // the wrong place.
    skill.AddValue("SkillHurt", 1e-05f);
    ASSERT_TRUE(read.InitFromDBString(skill.ToDBString()));
    EXPECT_EQ(read.hurtAddition, 1e-05f);
    EXPECT_FALSE(read.InitFromDBString("1-2-3"));
}

TEST_F(Components, MailComesInPages) {
    AMailComponentClient& mails = me->mailComponentClient;
    using enum MailConstDefine::EMailType;
    mails.OnReceiveMails(System, {{1, 0}, {2, 1}, {.iMailID = 3, .iState = 1, .bHasAttachment = true}});
    mails.OnReceiveMails(Personal, {{4, 0}, {5, 0}});
    ASSERT_EQ(mails.OnGetMails(2, 2).size(), 2u);
    // The mails of both types form one list, here 1 to 5, and this page holds 3 and 4. A page of
    // no length or beyond the end is empty.
    EXPECT_EQ(mails.OnGetMails(2, 2)[1].iMailID, 4);
    EXPECT_TRUE(mails.OnGetMails(0, 0).empty());
    EXPECT_TRUE(mails.OnGetMails(9, 3).empty());
    // Only mail 2 is done with. Mail 3 has been read too, but it still counts because of its
    // attachment.
    EXPECT_EQ(mails.UnreadCount(), 4);
    AMailComponentClient other;
    other.OnReceiveMails(Personal, {{4, 0}, {1, 0}});
    other.OnReceiveMails(System, {{1, 0}});
    EXPECT_EQ(other.OnGetMails(0, 1)[0].iMailID, 4) << "what came first stands first";
    // Three are unread, two of them with number 1. Only the one of the named type is marked, so
    // two are left.
    other.MarkRead(System, 1);
    EXPECT_EQ(other.UnreadCount(), 2) << "mails of two types may have the same number";
}

TEST_F(Components, TheTeamKeepsItsOrderAndItsLeader) {
    ATeamManagerClient& team = me->teamManagerClient;
    // The leader may be named before he is in the team. The second 3 adds nobody, so the order is
    // 9, 3, 5.
    team.SetTeamleader(9);
    for (const int id : {9, 3, 5, 3}) team.AddTeamMateData({.iAvatarID = id});
    ASSERT_EQ(team.teamMates().size(), 3u);
    EXPECT_EQ(team.teamMates()[1].iAvatarID, 3);
    // The leader is kept apart from the list, so removing him as a mate doesn't take his data
    // away.
    team.RemoveTeamMateData(9);
    ASSERT_TRUE(team.teamleader()) << "until the server names a new one";
    EXPECT_EQ(team.teamleader()->iAvatarID, 9);
    team.SetTeamleader(5);
    EXPECT_EQ(team.teamleader()->iAvatarID, 5);
}

TEST_F(Components, OthersComeIntoSightAndLeave) {
    // From here on id 1 is the player. Whether a record is about his own move or somebody else's
    // is told by that id.
    me->reinit(1, "Ada", 1);
    using Info = GCMoveResultData::GCSyncAvatarInfo;
    AMapManagerClient& map = me->mapManagerClient;
    const Info mine{.avatarID = 1}, other{.avatarID = 2, .avatarContent = 3, .avatarName = "Bo"};
    // The two records of npc 5 are one and the same, so one is in sight.
    map.ReceivedMoveData({.mapID = 1, .lAvatars = {other}, .movingAvatar = mine, .npcs = {{5, 1, ""}, {5, 2, ""}}});
    EXPECT_TRUE(map.contains(2));
    ASSERT_EQ(map.npcsInsight().size(), 1u);
    // bOut takes the moving avatar away, while the next record brings him back through the list
    // alone.
    map.ReceivedMoveData({.bOut = true, .mapID = 1, .movingAvatar = other});
    EXPECT_FALSE(map.contains(2));
    map.ReceivedMoveData({.mapID = 1, .lAvatars = {other}});  // nobody has moved
    EXPECT_TRUE(map.contains(2));
    // The player's own step to another map empties both sights, as nobody seen before can be
    // there.
    map.ReceivedMoveData({.mapID = 5, .movingAvatar = mine});
    EXPECT_FALSE(map.contains(2)) << "on another map";
    EXPECT_TRUE(map.npcsInsight().empty());
}

TEST_F(Components, TheCampsOfAFightAreSeenFromThePlayersSide) {
    me->reinit(1, "Ada", 1);
    const GCCheckAvatarParamNotify mine{.avatarID = 1}, mate{.avatarID = 2}, enemy{.avatarID = 3};
    // The first list is camp 1, the second camp 2. The player's camp is found by looking for his
    // own id, and the enemy listed twice doesn't disturb that.
    me->activityManager.SetMultiPkAvatars({{enemy, enemy}, {mine, mate}});
    EXPECT_EQ(me->camp, 2);
    EXPECT_TRUE(me->activityManager.CheckIsMyCamp(2));
    EXPECT_FALSE(me->activityManager.CheckIsMyCamp(3));
    EXPECT_EQ(me->otherAvatarComponentClient.OnGetAvatar(3)->camp, 1);
    EXPECT_FALSE(me->activityManager.OnReceiveActivityInform({.iActivityID = 99, .iState = 2}));
    EXPECT_TRUE(me->activityManager.OnReceiveActivityInform({.iActivityID = 2, .iState = 2}));
    EXPECT_FALSE(me->activityManager.OnReceiveActivityInform({.iActivityID = 2, .iState = 0})) << "without a text";
}

TEST_F(Components, EquipmentGrowsByTheSameStepsAsOnTheServer) {
    AEquipContent white;
    EXPECT_EQ(AEquip::GetQuality(&white, 40), EPropQuality::Green);
    EXPECT_EQ(AEquip::GetStrengthenLevel(&white, 41), 10);
    EXPECT_EQ(AEquip::GetStrengthenLevel(&white, 861), 892);
    // Both are written by the call. A count beyond the steps gives a level of -1.
    int quality = 1, level = 0;
    AEquip::StrenthenCountsToStrenthenLevel(2'000'000'000, quality, level);  // returns at once
    EXPECT_EQ(level, -1);
    EXPECT_EQ(AEquip::GetSlotNameByEquipType(EEquipType::fashion), "Slot_fasion");
    // A type outside the enum gets a text as its answer, so the lookup has to check its range.
    EXPECT_EQ(AEquip::GetSlotNameByEquipType(EEquipType(-1)), "invalid slot name");
    const auto equip =
        AEquipmentManagerClient::Instance().UpdateEquipment(77, {{ParamIndex::getParamIndex("cid"), "410001"}});
    EXPECT_EQ(equip->equipSlotName(), "Slot_weapon");
    // The avatar's slot holds only the id 77. The piece itself comes from the manager, which is
    // why the very same pointer is returned.
    me->SetParamValue("Slot_weapon", std::int64_t(77));
    EXPECT_EQ(me->OnGetEquipedItem(EEquipType::weapon), equip);
}

TEST_F(Components, PiecesAreOwnedByTheirIdAndWornInTheirPlace) {
    AAvatarCommon owner;
    const auto sword = std::make_shared<AEquip>(5);
    EXPECT_EQ(sword->equipSlotName(), "invalid slot name") << "nobody knows yet what it is";
    // The content id decides the slot, so a piece has none until its parameters have come.
    sword->UpdateByParamUpdates({{ParamIndex::getParamIndex("cid"), "410001"}});
    EXPECT_TRUE(owner.propContainer.AddItemBase(sword));
    // An id can be in the container once, and 0 is no id.
    EXPECT_FALSE(owner.propContainer.AddItemBase(std::make_shared<AEquip>(5)));
    EXPECT_FALSE(owner.propContainer.AddItemBase(std::make_shared<AEquip>(0)));
    // Owning and wearing are separate: the sword is in the container, but counts as worn only
    // after OnEquip.
    EXPECT_FALSE(owner.IsEquiped(5));
    owner.OnEquip(sword);
    EXPECT_TRUE(owner.IsEquiped(5));
    EXPECT_TRUE(owner.propContainer.RemoveItemBase(5));
    EXPECT_FALSE(owner.propContainer.RemoveItemBase(5));

    // The list holds plain content ids. The 0 and the unknown 4711 are passed over and don't keep
    // the weapon from being found.
    const auto other = AAvatarClient::FromInfo({.lEquipContents = {410001, 0, 4711}, .avatarID = 2});
    // The qualified name calls the version of AAvatarCommon, whatever the client class may put in
    // its place.
    ASSERT_TRUE(other->AAvatarCommon::OnGetEquipedItem(EEquipType::weapon));
    EXPECT_EQ(other->AAvatarCommon::OnGetEquipedItem(EEquipType::weapon)->m_iItemID(), 410001);
}

}  // namespace
