// How the avatar grows: strengthening, gems, skills, suits, astral items and holy equipment.
#include "core/EventDefs.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/astral.h"
#include "protocol/refinery.h"
#include "protocol/skills.h"
#include "protocol/suits.h"
#include "results/AstralUpdateEvent.h"
#include "results/GrowthEvents.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

AAstralComponent& Astral() { return myAvatar().astralComponentClient; }

/// Tells the screens which positions have changed, and why.
void TellAstral(AstralUpdateEvent::Cause cause, const std::vector<AstralItemInfo>& items) {
    // The event brings positions, not items, so a listener has to look the items up in the astral
    // component. Callers therefore store the items before they call this. An empty list still
    // raises the event, with no positions in it.
    AstralUpdateEvent event{cause};
    for (const AstralItemInfo& item : items) event.updatePos.push_back(item.iPosition);
    Raise(EventDefs::AstralUpdateEvent, event);
}

/// One has been drawn.
template <class Result, AstralUpdateEvent::Cause cause>
void TakeDrawn(const Result& result) {
    // The points are stored before the item is looked at, so a success that brings no item still
    // corrects the balance, though no position is told.
    Astral().PointValue = result.iPointValue;
    // One template serves both ways of drawing. Where the result type has no iCurrentLevel, the
    // requires test is false, the assignment is not compiled, and the stored level stays as it is.
    if constexpr (requires { result.iCurrentLevel; }) Astral().CurrentLevel = result.iCurrentLevel;
    if (!result.rewardAstral) return;
    Astral().OnAstralUpdate(*result.rewardAstral);
    TellAstral(cause, {*result.rewardAstral});
}

/// Some have moved or grown.
template <class Result, AstralUpdateEvent::Cause cause>
void TakeChanged(const Result& result) {
    // Every item is stored before the single event goes out. If a move touches positions 3 and 7,
    // listeners get one event with both and find both already up to date; telling inside the loop
    // would show them a half-finished move.
    for (const AstralItemInfo& item : result.updateAstrals) Astral().OnAstralUpdate(item);
    TellAstral(cause, result.updateAstrals);
}

// Only stores. Telling is left to TellManyDrawn, because whether the screens hear of it depends on
// the result code, while the items have to be kept whatever the code is.
void TakeManyDrawn(const GCAstralOTCreateResult& result) {
    // With nothing drawn, the points and the level in the record are passed over too, and the
    // stored ones remain.
    if (result.rewardAstrals.empty()) return;
    Astral().PointValue = result.iPointValue;
    Astral().CurrentLevel = result.iCurrentLevel;
    for (const AstralItemInfo& item : result.rewardAstrals) Astral().OnAstralUpdate(item);
}

// Changes nothing in the model, so TakeManyDrawn must have run on the same record before, or
// listeners would look up positions that are not filled yet.
void TellManyDrawn(const GCAstralOTCreateResult& result) {
    TellAstral(AstralUpdateEvent::Cause::CreateMany, result.rewardAstrals);
}

void TakeExchanged(const GCAstralExchangeResult& result) {
    // This is hooked up with Do, not under a "Success" entry, so it has to check the code itself
    // before it touches the balances.
    if (result.eResult != GCAstralExchangeResult::EResult::Success) return;
    // A negative number means that this balance is left alone, while zero is a real balance and is
    // stored. With iPointValue -1 and iSplitValue 40, the points stay and the split value becomes
    // 40.
    if (result.iPointValue >= 0) Astral().PointValue = result.iPointValue;
    if (result.iSplitValue >= 0) Astral().SplitValue = result.iSplitValue;
    if (result.rewardAstral) Astral().OnAstralUpdate(*result.rewardAstral);
}

void TakeSuitStats(const GCRandomSuitParamResult& result) {
    ASuitComponent::Stats stats;
    // Names and values come as two parallel lists, paired by index up to the shorter one: three
    // names with two values give two pairs, and the third name is dropped.
    for (std::size_t i = 0; i < std::min(result.sParam.size(), result.iCurValue.size()); ++i) {
        stats.emplace_back(result.sParam[i], result.iCurValue[i]);
    }
    ASuitComponent& suits = myAvatar().suitComponentClient;
    // The flag decides whether the stats go in as temporary ones or as those of the suit itself.
    // Only one branch runs, so the list is moved from just once.
    if (result.bTemp) {
        suits.OnChangeSuitParamDataTemp(result.suitID, std::move(stats));
    } else {
        suits.OnChangeSuitParamData(result.suitID, std::move(stats));
    }
}

}  // namespace

// Sets out, for each record about growth, what is stored, raised or shown. The lambdas ask for
// myAvatar() when they are called, so no reference to the avatar is kept from here. Where a record
// changes the model and also raises an event, the change is written first, and that order should
// be kept.
void OnlineSubsystem::HandleGrowth() {
    On<GCStrenghthenResult>()
        .Raise(EventDefs::EquipStrengthenEvent, &GCStrenghthenResult::eResult)
        .When({{"NotEnoughMoney", goldNotEnough},
               {"MaxLevel", "strenghthenMaxLevel"},
               {"LowLevel", "strenghthenLowLevel"}});
    On<GCEmbedDiamondResult>().When({{"Success", Event(EventDefs::EmbedEvent, &GCEmbedDiamondResult::eResult)},
                                     {"NotEnoughGold", goldNotEnough},
                                     {"NotEnoughMoney", diamondNotEnough}},
                                    {[](const GCEmbedDiamondResult& result) {
                                        // The code's name, or its number if it has no name, serves
                                        // as the key of a local text, which is then filled into
                                        // "embedFailed".
                                        CommonTip("embedFailed",
                                                  {TemplateLocalText::GetText(NameOrNumber(result.eResult))});
                                    }});
    On<GCSculptureResult>().When({{"Success", Event(EventDefs::SculptureEvent, &GCSculptureResult::eResult)},
                                  {"NotEnoughRune", "notEnoughRune"},
                                  {"NotEnoughGold", goldNotEnough},
                                  {"NotEnoughMoney", diamondNotEnough},
                                  {"NotEnoughTimes", "notSculptureTimes"}},
                                 {"sculptureFailed"});
    On<GCGodEquipStrengthenResult>()
        .RaiseAll(EventDefs::GodEquipStrengthen)
        .When({{"NotEnoughGold", goldNotEnough}, {"NotEnoughProp", "NotEnoughProp"}, {"BeMaxLevel", "BeMaxLevel"}});
    // There are no tips here. The event carries the code, so its listeners have to tell success
    // from refusal.
    On<GCGodEquipUpgradeResult>().Raise(EventDefs::GodEquipUpgrade, &GCGodEquipUpgradeResult::eResult);

    On<GCSkillUpdateData>().Do(
        [](const GCSkillUpdateData& update) { myAvatar().skillComponentClient.OnReceiveSkillUpdate(update); });
    On<GCSkillStrengthenResult>()
        .Raise(EventDefs::SkillUpdate, &GCSkillStrengthenResult::eResult)
        .When({{"Fail", "SkillStFail"},
               {"NotEnoughGold", goldNotEnough},
               {"NotEnoughSkillPoint", "NotEnoughSkillPoint"},
               {"MustLessThanAvatarLevel", "SkillStMustLessThanAvatarLevel"},
               {"BeMaxLevel", "SkillStMaxLevel"}});

    // SuitEvent carries no data, so listeners must read the suit component, which has to have
    // taken in the list by then.
    On<GCSuitListResult>()
        .Do([](const GCSuitListResult& result) { myAvatar().suitComponentClient.OnReceiveSuitList(result); })
        .Raise(EventDefs::SuitEvent);
    // "Success" stands in two tables because it needs two steps: the first lets the component take
    // in the validated suit, the second tells the screens its contentID.
    On<GCValidateSuitResult>()
        .When({{"Success",
                [](const GCValidateSuitResult& result) { myAvatar().suitComponentClient.OnValidated(result); }}})
        .When({{"Success", Event(EventDefs::ValidateEvent, &GCValidateSuitResult::contentID)},
               {"AlreadyValidated", "alreadyValidated"},
               {"NotEnoughGold", goldNotEnough},
               {"NotEnoughItems", "suitNotEnoughItem"},
               {"LowLevel",
                [](const GCValidateSuitResult& result) {
                    // The level to name in the tip comes from the suit's own data. If no suit is
                    // found for the contentID, the tip without a level is shown.
                    const auto* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(result.contentID);
                    suit ? lowLevelTip(suit->avatarLevel) : lowLevelTip();
                }},
               {"SystemError", "suitValidateFailed"}});
    On<GCEquitSuitResult>().When(
        &GCEquitSuitResult::bOK,
        {{true, Event(EventDefs::EquipSuitEvent, &GCEquitSuitResult::bOK)}, {false, "equipSuitFailed"}});
    // The new stats are put into the suit component before RandomSuitParam is raised, as the event
    // brings only the suit's ID. Saving raises the same event, so it does not say by itself
    // whether stats were drawn or saved.
    On<GCRandomSuitParamResult>()
        .When({{"Success", TakeSuitStats}})
        .When({{"Success", Event(EventDefs::RandomSuitParam, &GCRandomSuitParamResult::suitID)},
               {"NotEnoughGold", goldNotEnough},
               {"NotEnoughPrestige", prestigeNotEnough},
               {"NotEnoughItem", "NotEnoughItem"},
               {"NotValidSuit", "NotValidSuit"},
               {"NotEnoughMoney", diamondNotEnough},
               {"SlotFull", "SlotFull"},
               {"NotSaved", "SuitNotSaved"},
               {"AtLeastUnlockOne", "SuitAtLeastUnlockOne"}});
    On<GCSaveSuitRandomParamResult>()
        .When({{"Success",
                [](const GCSaveSuitRandomParamResult& result) {
                    myAvatar().suitComponentClient.SaveDrawn(result.suitID);
                }}})
        .When({{"Success", Event(EventDefs::RandomSuitParam, &GCSaveSuitRandomParamResult::suitID)},
               {"NoNeedToSave", "NoNeedToSave"}});

    On<GCAstralUpdateData>().Do([](const GCAstralUpdateData& update) { Astral().OnReceiveAstralUpdate(update); });
    On<GCAstralEquipCellNumUpdate>()
        .Do([](const GCAstralEquipCellNumUpdate& update) { Astral().EquipCellNum = update.iCellNum; })
        .Raise(EventDefs::AstralEquipCell, &GCAstralEquipCellNumUpdate::iCellNum);
    On<GCAstralPointUpdateInform>().Do(
        [](const GCAstralPointUpdateInform& inform) { Astral().PointValue = inform.iPointValue; });
    using Cause = AstralUpdateEvent::Cause;
    // The cause is a template argument, which leaves TakeDrawn with the record as its sole
    // parameter, the shape that the table entries take.
    On<GCAstralCreateGoldResult>().When({{"Success", TakeDrawn<GCAstralCreateGoldResult, Cause::CreateGold>},
                                         {"Fail", "Fail"},
                                         {"NotEnoughGold", goldNotEnough},
                                         {"TempBagFull", "TempBagFull"}});
    On<GCAstralCreateDiamondResult>().When(
        {{"Success", TakeDrawn<GCAstralCreateDiamondResult, Cause::CreateDiamond>},
         {"Fail", "Fail"},
         {"NotEnoughDiamond", diamondNotEnough},
         {"TempBagFull", "TempBagFull"},
         {"NoVipPrivilege", [] { vipNotEnough(EVipWelfare::CanAstralUseDiamond); }}});
    // A run of draws can end on a full bag or on too little gold and still have brought items, so
    // these two codes tell the positions. Storing comes first, for any code. Lack of gold needs a
    // tip as well, hence the second table.
    On<GCAstralOTCreateResult>()
        .Do(TakeManyDrawn)
        .When({{"Fail", "Fail"}, {"TempBagFull", TellManyDrawn}, {"NotEnoughGold", TellManyDrawn}})
        .When({{"NotEnoughGold", goldNotEnough}});
    On<GCAstralUpgradeResult>().When({{"Success", TakeChanged<GCAstralUpgradeResult, Cause::Upgrade>},
                                      {"Fail", "Fail"},
                                      {"InitiativeAstralCanNotUpgrade", "InitiativeAstralCanNotUpgrade"}});
    On<GCAstralOTUpgradeResult>().Do([](const GCAstralOTUpgradeResult& result) {
        // Without a best item there is nothing to hand on, and neither the component nor the
        // screens hear of the record.
        if (!result.bestAstral) return;
        Astral().OnOTUpgrade(result.eOTUpgradeType, *result.bestAstral);
        Raise(EventDefs::AstralOTUpgrade, result.bestAstral->iPosition);
    });
    On<GCAstralEquipResult>().When({{"Success", TakeChanged<GCAstralEquipResult, Cause::Equip>},
                                    {"Fail", "Fail"},
                                    {"CanNotEquip", "CanNotEquip"},
                                    {"RepeatAstralProp", "RepeatAstralProp"}});
    On<GCAstralUnequipResult>().When({{"Success", TakeChanged<GCAstralUnequipResult, Cause::Unequip>}});
    On<GCAstralMoveResult>().When({{"Success", TakeChanged<GCAstralMoveResult, Cause::Move>}});
    On<GCAstralPickupResult>().When(
        {{"Success", TakeChanged<GCAstralPickupResult, Cause::Pickup>}, {"Fail", "Fail"}, {"BagFull", "BagFull"}});
    // The split value is replaced even when no item comes with the record, and no event is raised
    // in this handler.
    On<GCAstralSplitResult>().When({{"Success", [](const GCAstralSplitResult& result) {
                                         Astral().SplitValue = result.iSplitValue;
                                         if (result.updateAstral) Astral().OnAstralUpdate(*result.updateAstral);
                                     }}});
    // AstralExchange is raised for refusals too, and without data. Listeners read the balances
    // from the component, which TakeExchanged has changed only on success.
    On<GCAstralExchangeResult>()
        .Do(TakeExchanged)
        .Raise(EventDefs::AstralExchange)
        .When({{"Success", "Success"},
               {"Fail", "Fail"},
               {"NotEnoughPoint", "NotEnoughPoint"},
               {"NotEnoughSplit", "NotEnoughSplit"},
               {"BagFull", "BagFull"}});
}
