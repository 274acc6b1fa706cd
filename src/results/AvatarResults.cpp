// The player's avatar: its parameters, place, bag, equipment and life.
#include "core/EventDefs.h"
#include "core/Events.h"
#include "core/typeParser.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "protocol/levels.h"
#include "protocol/missions.h"
#include "protocol/people.h"
#include "protocol/shops.h"
#include "results/GrowthEvents.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

// Raises the events for one parameter that has been stored already. It relies on preLevel and
// preFightPower, which TakeParams fills just before, to tell a real change from a repeated value.
void TellParam(const ParamUpdate& update) {
    const ParamName name = update.paramNameHash;
    const std::string& value = update.sParamValue;
    // A level is passed over when there was none before or when it is the same. With preLevel 12,
    // "12" raises nothing, while "13" goes on to ParamUpdateEvent.
    if (name == ParamNameDefs::Level && (preLevel == 0 || value == std::to_string(preLevel))) return;
    Raise(EventDefs::ParamUpdateEvent, update.paramNameHash);

    constexpr std::pair<ParamName, EventName<std::string>> events[] = {
        {ParamNameDefs::Gold, EventDefs::GoldUpdateEvent},
        {ParamNameDefs::Money, EventDefs::DiamondUpdateEvent},
        {ParamNameDefs::Cookie, EventDefs::CookieUpdateEvent},
        {ParamNameDefs::CurTitleID, EventDefs::ChangeTitleEvent}};
    for (const auto& [param, event] : events) {
        // These events come on top of ParamUpdateEvent, so a listener to both hears of one change
        // twice.
        if (param == name) Raise(event, value);
    }
    if (name == ParamNameDefs::OnlineTime) Raise(EventDefs::OneDayGiftCount, value);
    constexpr ParamName ofTower[] = {ParamNameDefs::TowerFreeTime, ParamNameDefs::TowerCurCount,
                                     ParamNameDefs::TowerDoubleReward, ParamNameDefs::TowerMaxCount,
                                     ParamNameDefs::TowerBuyTime};
    if (std::ranges::find(ofTower, name) != std::end(ofTower)) Raise(EventDefs::TowerRefresh);
    // The tip needs an earlier power that differs: from 500 to "520" it shows, from 500 to "500"
    // or from 0 to "520" it doesn't.
    if (name == ParamNameDefs::FightPower && preFightPower != 0 && preFightPower != typeParser::intParse(value, -1)) {
        EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::FightPowerTip, ""));
    }
}

void TakeParams(const ParamUpdateList& list) {
    AAvatarClient& me = myAvatar();
    for (const ParamUpdate& update : list.lParams) {
        const ParamName name = update.paramNameHash;
        // The old power and level must be read before SetParamValue overwrites them, or TellParam
        // would compare the new value with itself and find no change.
        if (name == ParamNameDefs::FightPower) preFightPower = me.GetFightPower();
        if (name == ParamNameDefs::Level) preLevel = me.GetLevel();
        me.SetParamValue(update);
        if (name == ParamNameDefs::LevelDatas) me.levelComponentClient.Init(update.sParamValue);
        if (name == ParamNameDefs::OnlineTime) me.timeManagerClient.OnRememberTime(ETimeType::OnlineTime);
        // Told inside the loop: a listener finds this parameter stored, but those later in the
        // list still have their old values.
        TellParam(update);
    }
}

/// Elsewhere the arguments are keys of texts. A name is none, whatever somebody calls himself.
void TellMessage(const GCGameMessage& message) {
    constexpr std::string_view aboutPlayers[] = {"befriended", "befriended_too",  "challenge_lapsed", "king_held",
                                                 "team_busy",  "team_low_energy", "team_low_level",   "team_no_runs"};
    const bool isAboutPlayer = std::ranges::count(aboutPlayers, std::string_view(message.content)) > 0;
    // With no parameter, or with more than one, even a message about a player falls through to
    // CommonTip.
    if (isAboutPlayer && message.lParams.size() == 1) return PlayerTip(message.content, message.lParams[0]);
    CommonTip(message.content, message.lParams);
}

// bIn is passed apart from the result, because a reply and a push judge it differently.
void TellMove(const GCMoveResultData& result, bool bIn) {
    // Without a moving avatar there is no one to report, so no event is raised.
    if (!result.movingAvatar) return;
    const auto& avatar = *result.movingAvatar;
    Raise(EventDefs::ComInCityEvent, ComeInCityEvent{.InCity = bIn,
                                                     .OutCity = result.bOut,
                                                     .cityId = result.mapID,
                                                     .position = {avatar.targetX, avatar.targetY, avatar.targetZ},
                                                     .SourceId = avatar.avatarID,
                                                     .rotation = {avatar.rotationX, avatar.rotationY, avatar.rotationZ},
                                                     .isMoving = avatar.bMoving});
}

/// Whom he sees stays: he is on that map already.
void TakeMoveReply(const GCMoveResultData& result) {
    AAvatarClient& me = myAvatar();
    // The player's own avatar is moved here, and only when the reply is about him. The map manager
    // and the listeners come afterwards, when that move has been made.
    if (result.movingAvatar && result.movingAvatar->avatarID == me.AvatarID) {
        me.Move(result.mapID, *result.movingAvatar);
    }
    me.mapManagerClient.ReceivedMoveData(result);
    TellMove(result, result.bIn);
}

void TakeMovePush(const GCMoveResultData& result) {
    myAvatar().mapManagerClient.ReceivedMoveData(result);
    // InCity becomes true only for the player himself. When another avatar comes in, the event is
    // still raised, with that avatar as SourceId but InCity false.
    TellMove(result, result.bIn && result.movingAvatar && result.movingAvatar->avatarID == myAvatar().AvatarID);
}

/// The positions that have changed; none when it was the whole bag.
void TakeBag(const GCBagCellUpdateData& update) {
    // The inventory is brought up to date first, so listeners to BagUpdateEvent can read the new
    // contents.
    myAvatar().inventoryComponentClient.OnReceiveInventoryUpdate(update);
    std::vector<int> positions;
    // A total above 0 marks the whole bag. Cells 3 and 8 with a total of 0 raise {3, 8}; the same
    // cells with a total of 40 raise an empty list, which listeners must take as "everything", not
    // as "nothing".
    if (update.iTotalCellNum <= 0) {
        for (const auto& cell : update.cells) positions.push_back(cell.iPosition);
    }
    Raise(EventDefs::BagUpdateEvent, positions);
}

void TellItems(const GCReceiveItemNotify& notify) {
    // Ids and numbers are two lists matched by index. The shorter one sets the end, so three ids
    // with two numbers give at most two tips.
    for (std::size_t i = 0; i < std::min(notify.contentID.size(), notify.itemNum.size()); ++i) {
        // An id that FindItem doesn't know is skipped without a tip.
        const auto* const item = FindItem(notify.contentID[i]);
        if (item) CommonTip("rewardItem", {item->m_sName, std::to_string(notify.itemNum[i])});
    }
}

void TellLevelOfGear(const GCEquipResult& result) {
    const auto equip = AEquipmentManagerClient::Instance().GetEquipByID(result.equipID);
    // Either the equipment or its content may be missing. Both cases end in the general text,
    // since the level to be named comes from the content.
    const AEquipContent* const content = equip ? equip->equipContent() : nullptr;
    CommonTip("EquipFailed", {content ? TemplateLocalText::Format("shouldLv", StaticFuns::MinLevelOf(*content))
                                      : TemplateLocalText::GetText("lowlevel")});
}

std::function<void()> EquipFailed(const char* reason) {
    // Captures the pointer, not the text, so the reason must outlive the handler, as a string
    // literal does. The text itself is looked up when the tip is shown.
    return [reason] { CommonTip("EquipFailed", {TemplateLocalText::GetText(reason)}); };
}

}  // namespace

// Ties the kinds of records about the avatar to their handlers. The functions given here run
// later, when such a record arrives, so they fetch myAvatar() anew instead of keeping a reference.
void OnlineSubsystem::HandleAvatar() {
    On<ParamUpdateList>().Do(TakeParams);
    // Stores the value without going through TakeParams: no event is raised, no tip is shown, and
    // preLevel and preFightPower stay as they are.
    On<GCQueryParamResult>().Do([](const GCQueryParamResult& result) {
        if (result.param) myAvatar().SetParamValue(*result.param);
    });
    // The same record comes by two roads. Only the reply may move the player's own avatar; a push
    // just informs the map and the listeners.
    On<GCMoveResultData>(Road::Reply).Do(TakeMoveReply);
    On<GCMoveResultData>(Road::Push).Do(TakeMovePush);
    On<GCGameMessage>().Do(TellMessage);
    // Announcements are added to the end of the list, and nothing here takes old ones away.
    On<GCAnnouncementNotify>()
        .Do([](const GCAnnouncementNotify& notify) { myAvatar().lAnnouncements.push_back(notify); })
        .RaiseAll(EventDefs::NoticeEvent);
    On<GCNpcInteractionResult>().Do([] { Raise(EventDefs::TaskUpdateEvent, 0); });
    // TellParam raises the same event when CurTitleID changes, there with the new value, here
    // without one.
    On<GCChangeTitleResult>().When(
        &GCChangeTitleResult::bSuccess,
        {{true, [] { Raise(EventDefs::ChangeTitleEvent, std::string()); }}, {false, "changeTitleFailed"}});

    On<GCBagCellUpdateData>().Do(TakeBag);
    On<GCBagUnlockCellResultData>().When(&GCBagUnlockCellResultData::bOK,
                                         {{true,
                                           [](const GCBagUnlockCellResultData& result) {
                                               // Set before the event, so a listener that reads the
                                               // count from the inventory finds the same number as
                                               // in the event.
                                               myAvatar().inventoryComponentClient.CurrentCellCount =
                                                   result.iTotalCellNum;
                                               Raise(EventDefs::BagUnlockCellEvent, result.iTotalCellNum);
                                           }},
                                          {false, "UnlockBagCellFailed"}});
    On<GCUsePropResultData>().When(
        &GCUsePropResultData::eUsePropResult,
        {{"NotEnoughLevel", "TooLowLevel"}, {"NotEnoughBagCell", "bagFull"}, {"MustVIP0", "MustVIP0"}});
    On<GCReceiveItemNotify>().Do(TellItems);
    // A drop that went into the bag raises nothing here; MonsterDropEvent is for the others.
    On<GCDropResultInform>().Do([](const GCDropResultInform& inform) {
        if (!inform.bAddedToBag) Raise(EventDefs::MonsterDropEvent, inform);
    });
    On<GCAvatarPickDropInform>().RaiseAll(EventDefs::Drop3V3Event);

    On<GCEquipParamUpdateNotify>()
        .Do([](const GCEquipParamUpdateNotify& notify) {
            AEquipmentManagerClient::Instance().UpdateEquipment(notify.itemID, notify.paramUpdates, notify.isMine);
        })
        .Raise(EventDefs::EquipParamUpdateEvent);
    // Success raises the event with the whole record. The failures but TimeOut share the tip
    // "EquipFailed" and differ in the reason put into it.
    On<GCEquipResult>().When({{"Success", [](const GCEquipResult& result) { Raise(EventDefs::EquipEvent, result); }},
                              {"LowLevel", TellLevelOfGear},
                              {"AvatarContentIDNotMatch", EquipFailed("contentNotMatch")},
                              {"NoSuchEquip", EquipFailed("noSuchEquip")},
                              {"TimeOut", "EquipTimeOut"}});
    // Raised for failures too, so listeners must look at the result before they treat the piece as
    // taken off.
    On<GCUnequipResult>()
        .RaiseAll(EventDefs::UnEquipEvent)
        .When({{"BagFull", "bagFull"}, {"SystemError", "SystemError"}});
    // The screen gets the bare code, whether it worked or not, and the player gets the matching
    // text besides.
    On<GCCompositeResult>()
        .Raise(EventDefs::CompositeEvent, &GCCompositeResult::eResult)
        .When({{"Success", "hechengsuccess"},
               {"NotEnoughItem", "hechengnotenoughitem"},
               {"NotEnoughGold", goldNotEnough},
               {"BagFull", "bagFull"},
               {"SystemError", "hechengfail"}});

    On<GCBuyEnergyResult>().When({{"NotEnoughMoney", diamondNotEnough},
                                  {"LowVIPLevel", [] { vipNotEnough(EVipWelfare::EnergyBuyCount); }},
                                  {"MaxEnergy", "fullEnergy"}});
    On<GCAvatarRevivedResult>().When({{"Success", Event<GCAvatarRevivedResult>(EventDefs::AvatarRevivedEvent)},
                                      {"NotEnoughMoney", diamondNotEnough}});
    On<GCAvatarDeathInform>().Raise(EventDefs::PvPTowerTimeOver, &GCAvatarDeathInform::reviveDelaySec);

    On<GCCheckAvatarParamNotify>().RaiseAll(EventDefs::CheckAvatarInfoEvent);
    On<GCCheckEquipResult>().When(
        {{"Success",
          [](const GCCheckEquipResult& result) {
              // The event carries what UpdateEquipment returns, so the equipment is updated before
              // listeners see it. On "Failed" it isn't touched.
              Raise(EventDefs::CheckEquipEvent,
                    AEquipmentManagerClient::Instance().UpdateEquipment(result.itemID, result.paramUpdates));
          }},
         {"Failed", "CheckEquipFailed"}});
}
