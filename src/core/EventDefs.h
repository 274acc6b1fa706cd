// The names of the events on the bus, each with the type of what it brings. Their texts are compared exactly,
// misspellings included.
//
// Nearly every file sees these. So a new one of a result stands with its subject, as those do that bring a part of a
// record: in results/ShopEvents.h and its kin.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

// Declarations are enough here, because EventName uses its Value as a mere tag; the vectors,
// optionals and shared pointers around these types are not instantiated either. Whoever dispatches
// a value, or binds a function that takes one, has to include the definition, since std::any then
// stores or casts the real type.
class AAvatarClient;
class AEquip;
class AMission;
struct ACommonInvite;
struct AstralUpdateEvent;
struct BillIdEvent;
struct CGCombatActionRequest;
struct CGCombatWithMonsterRequest;
struct ChannelUser;
// This record, ComeInCityEvent, FastBuyEvent, MessageBoxEvent and SystemTipEvent are defined in
// core/Events.h, EventBase in core/EventListener.h.
struct ChatEvent;
struct ComeInCityEvent;
struct EventBase;
struct FastBuyEvent;
struct FriendCell;
struct FriendChatCell;
struct GCAnnouncementNotify;
struct GCAvatarPickDropInform;
struct GCCheckAvatarParamNotify;
struct GCDropResultInform;
struct GCEquipResult;
struct GCFetchArenaRewardResult;
struct GCGodEquipStrengthenResult;
struct GCGuessWhatAnswerResult;
struct GCGuessWhatStatusResult;
struct GCKingGameCheckResult;
struct GCKingGamePrepareResult;
struct GCKingGameResult;
struct GCLevelEndResult;
struct GCMultiPkResultNotify;
struct GCPVPAvatarInfo;
struct GCPVPRewardInform;
struct GCPvpBehaviorSessionNotify;
struct GCPvpTowerAvatarRevive;
struct GCPvpTowerResultInform;
struct GCRobberRewardInform;
struct GCRushLevelResult;
struct GCSelectMailResult;
struct GCStartWorldBossResult;
struct GCTopMyRankResult;
struct GCTopResult;
struct GCUnequipResult;
struct GCVerifyReceiptResult;
struct GCWorldBossRankNotify;
struct ItemInfo;
struct LCSystemRegistResultData;
struct MessageBoxEvent;
struct SystemTipEvent;
struct TeamListData;

/// `Value` is what comes with the event, or the record that the event is.
template <class Value = void>
struct EventName {
    // The bus files listeners under the content of this text, not under the constant's name. Texts
    // have to be unique: were two constants to share one, a listener would be handed the other's
    // value, and the any_cast in BindEvent would throw where the types differ.
    const char* text;
};

namespace EventDefs {

// DispatchEvent converts its argument to the Value first, so a literal is stored as a std::string.
// Otherwise the std::any would hold a const char* and the listener's cast would fail.
inline constexpr EventName<std::string> ClientLogEvent{"ClientLogEvent"};
inline constexpr EventName<std::string> LoginConnected{"LoginConnected"};
inline constexpr EventName<std::string> GameServerConnected{"GameServerConnected"};
// The text is not the constant's name, here and in the next line. Whoever registers with a plain
// string has to give "CLSEvent" or "CGSEvent".
inline constexpr EventName<> ConnectLoginServerEvent{"CLSEvent"};
inline constexpr EventName<> ConnectGameServerEvent{"CGSEvent"};
// Without a Value, DispatchEvent queues an empty std::any, and HearsOf admits just those functions
// that take nothing.
inline constexpr EventName<> GameServerListEvent{"GameServerListEvent"};
inline constexpr EventName<> SelectGameServer{"SelectGameServer"};
inline constexpr EventName<std::string> EnterGameEvent{"EnterGameEvent"};
inline constexpr EventName<> CreateAvatarEvent{"CreateAvatarEvent"};
// An int passed here is widened before it is stored. A listener must declare std::int64_t, because
// HearsOf compares the types exactly and an int parameter does not compile.
inline constexpr EventName<std::int64_t> SelectAvatarEvent{"SelectAvatarEvent"};
// The leading :: means the record, as the plain name stands for this constant from here on. The
// record derives from EventBase, so it is dispatched alone, and an empty sEventName is filled with
// its class name; this text has to match that name or the listeners hear nothing.
inline constexpr EventName<::ChatEvent> ChatEvent{"ChatEvent"};
inline constexpr EventName<> ChatRefusedEvent{"ChatRefusedEvent"};
inline constexpr EventName<LCSystemRegistResultData> SystemRegistEvent{"SystemRegistEvent"};
// The listeners share the one vector stored in the event: a const reference parameter reads it in
// place, a parameter by value gets its own copy, and a non-const reference does not compile.
inline constexpr EventName<std::vector<int>> BagUpdateEvent{"BagUpdateEvent"};
inline constexpr EventName<int> BagUnlockCellEvent{"BagUnlockCellEvent"};
inline constexpr EventName<int> ParamUpdateEvent{"ParamUpdateEvent"};
inline constexpr EventName<GCGuessWhatStatusResult> GuessGameStateEvent{"GuessGameStateEvent"};
inline constexpr EventName<GCGuessWhatAnswerResult> GuessGameAnwserEvent{"GuessGameAnwserEvent"};
// The constant lacks an "e" that its text has. Its record does not derive from EventBase, so
// unlike a ChatEvent it is dispatched together with this name and travels inside the std::any.
inline constexpr EventName<::ComeInCityEvent> ComInCityEvent{"ComeInCityEvent"};
inline constexpr EventName<int> TaskAcceptEvent{"TaskAcceptEvent"};
inline constexpr EventName<int> TaskUpdateEvent{"TaskUpdateEvent"};
// The constant ends in "Ebent", the text in "Event"; the text is what a registration by string has
// to match.
inline constexpr EventName<int> TaskSubmitEbent{"TaskSubmitEvent"};
// The queued event shares ownership, so the mission lives at least until the event has been handed
// out. The bus does not look at the pointer: an empty one reaches the listeners as it is.
inline constexpr EventName<std::shared_ptr<AMission>> MissionProgressEvent{"MissionProgressEvent"};
inline constexpr EventName<> EquipParamUpdateEvent{"EquipParamUpdateEvent"};
inline constexpr EventName<GCEquipResult> EquipEvent{"EquipEvent"};
inline constexpr EventName<GCUnequipResult> UnEquipEvent{"UnEquipEvent"};
inline constexpr EventName<> RandomShopListEvent{"RandomShopListEvent"};
inline constexpr EventName<bool> RandomShopRefreshList{"RandomShopRefreshList"};
// Whatever converts to bool is accepted at the dispatch: a number other than 0 or a pointer that
// is not null arrives as true.
inline constexpr EventName<bool> EnterLevel{"EnterLevel"};
inline constexpr EventName<> PlayerDead{"PlayerDead"};
inline constexpr EventName<> LessLevelCount{"LessLevelCount"};
inline constexpr EventName<GCLevelEndResult> LevelEnd{"LevelEnd"};
// The amount travels as text here and in the next two events, so a number has to be formatted
// before it is dispatched, and a listener takes a std::string.
inline constexpr EventName<std::string> GoldUpdateEvent{"GoldUpdateEvent"};
inline constexpr EventName<std::string> DiamondUpdateEvent{"DiamondUpdateEvent"};
inline constexpr EventName<std::string> CookieUpdateEvent{"CookieUpdateEvent"};
// Passing this constant together with a record is refused by the static_assert in DispatchEvent;
// the constant serves for registering, and the record is dispatched by itself.
inline constexpr EventName<::SystemTipEvent> SystemTipEvent{"SystemTipEvent"};
inline constexpr EventName<> SuitEvent{"SuitEvent"};
inline constexpr EventName<int> ValidateEvent{"ValidateEvent"};
inline constexpr EventName<bool> EquipSuitEvent{"EquipSuitEvent"};
inline constexpr EventName<> ExpEvent{"ExpEvent"};
inline constexpr EventName<GCAnnouncementNotify> NoticeEvent{"NoticeEvent"};
inline constexpr EventName<> AvatarRevivedEvent{"AvatarRevivedEvent"};
inline constexpr EventName<GCRushLevelResult> RushEvent{"RushEvent"};
inline constexpr EventName<bool> AdaptMissionEvent{"AdaptMissionEvent"};
inline constexpr EventName<::AstralUpdateEvent> AstralUpdateEvent{"AstralUpdateEvent"};
inline constexpr EventName<int> AstralOTUpgrade{"AstralOTUpgrade"};
inline constexpr EventName<int> AstralEquipCell{"AstralEquipCell"};
inline constexpr EventName<> AstralExchange{"AstralExchange"};
inline constexpr EventName<GCPvpBehaviorSessionNotify> PvPResult{"PvPResult"};
inline constexpr EventName<> ArenResult{"ArenResult"};
inline constexpr EventName<GCTopResult> RankEvent{"RankEvent"};
inline constexpr EventName<GCTopMyRankResult> MyRankEvent{"MyRankEvent"};
inline constexpr EventName<GCFetchArenaRewardResult> PVPAward{"PVPAward"};
inline constexpr EventName<GCStartWorldBossResult> WorldBossResult{"WorldBossResult"};
inline constexpr EventName<GCWorldBossRankNotify> WorldBossRank{"WorldBossRank"};
// An empty list is queued and handed out like a full one, so a listener has to expect one without
// elements.
inline constexpr EventName<std::vector<ItemInfo>> WorldBossAward{"WorldBossAward"};
inline constexpr EventName<> MailListEvent{"MailListEvent"};
inline constexpr EventName<GCSelectMailResult> SelectMailEvent{"SelectMailEvent"};
inline constexpr EventName<> MailExtractEvent{"MailExtractEvent"};
inline constexpr EventName<GCCheckAvatarParamNotify> CheckAvatarInfoEvent{"CheckAvatarInfoEvent"};
inline constexpr EventName<std::shared_ptr<AEquip>> CheckEquipEvent{"CheckEquipEvent"};
inline constexpr EventName<bool> DailyCheckEvent{"DailyCheckEvent"};
inline constexpr EventName<int> ExchangeGoldEvent{"ExchangeGoldEvent"};
inline constexpr EventName<std::int64_t> CreateAvatarSuc{"CreateAvatarSuc"};
// Brings either a text or a flag. A listener takes the whole variant and has to ask which of the
// two it holds; a parameter of type bool or std::string does not compile.
inline constexpr EventName<std::variant<std::string, bool>> OneDayGiftCount{"OneDayGiftCount"};
inline constexpr EventName<> TowerRefresh{"TowerRefresh"};
inline constexpr EventName<> TowerRush{"TowerRush"};
inline constexpr EventName<> TowerStopRush{"TowerStopRush"};
inline constexpr EventName<> RushNotifyEvent{"RushNotifyEvent"};
inline constexpr EventName<int> RealTimePVP{"RealTimePVP"};
inline constexpr EventName<CGCombatActionRequest> RealTimePVPSkill{"RealTimePVPSkill"};
inline constexpr EventName<GCMultiPkResultNotify> RealTimeResult{"RealTimeResult"};
// An empty optional is still a value: the cast succeeds and the listener is called, so it has to
// check before it reads the avatar. The same goes for the next two events.
inline constexpr EventName<std::optional<GCPVPAvatarInfo>> PVPMatchResult{"PVPMatchResult"};
inline constexpr EventName<std::optional<GCPVPAvatarInfo>> PVPImmeResult{"PVPImmeResult"};
inline constexpr EventName<std::optional<GCPVPAvatarInfo>> PVPMatchSuc{"PVPMatchSuc"};
inline constexpr EventName<GCPVPRewardInform> PVPMatchReward{"PVPMatchReward"};
inline constexpr EventName<> PVPStopMatch{"PVPStopMatch"};
inline constexpr EventName<GCRobberRewardInform> PVPLuandouOver{"PVPLuandouOver"};
inline constexpr EventName<> PVPAvatarValue{"PVPAvatarValue"};
inline constexpr EventName<bool> RegistEvent{"RegistEvent"};
inline constexpr EventName<> BuyArenaEvent{"BuyArenaEvent"};
inline constexpr EventName<std::int64_t> RemoveAvatarEvent{"RemoveAvatarEvent"};
inline constexpr EventName<> FriendListEvent{"FriendListEvent"};
inline constexpr EventName<FriendCell> AddFriendEvent{"AddFriendEvent"};
inline constexpr EventName<std::int64_t> DeleteFriendEvent{"DeleteFriendEvent"};
inline constexpr EventName<std::int64_t> UpdateFriendEvent{"UpdateFriendEvent"};
inline constexpr EventName<FriendChatCell> FriendChatEvent{"FriendChatEvent"};
inline constexpr EventName<> FriendChatRefusedEvent{"FriendChatRefusedEvent"};
inline constexpr EventName<ACommonInvite> CommonIniviteEvent{"CommonIniviteEvent"};
// Brings the same record type as CheckAvatarInfoEvent. One function can be bound to both, but it
// receives the record alone and cannot tell by its type which event came.
inline constexpr EventName<GCCheckAvatarParamNotify> ChallengeSelfEvent{"ChallengeSelfEvent"};
inline constexpr EventName<GCDropResultInform> MonsterDropEvent{"MonsterDropEvent"};
inline constexpr EventName<> ActivePointEvent{"ActivePointEvent"};
inline constexpr EventName<bool> RestoreInBattleEvent{"RestoreInBattleEvent"};
inline constexpr EventName<std::vector<TeamListData>> TeamListEvent{"TeamListEvent"};
inline constexpr EventName<> CreateTeamEvent{"CreateTeamEvent"};
inline constexpr EventName<> UpdateTeamEvent{"UpdateTeamEvent"};
inline constexpr EventName<> DisbandTeamEvent{"DisbandTeamEvent"};
inline constexpr EventName<> JoinTeamEvent{"JoinTeamEvent"};
// The shared pointer keeps the avatar's object alive while the event waits in the queue, even if
// everyone else has let go of it by then.
inline constexpr EventName<std::shared_ptr<AAvatarClient>> TeammateEscapeEvent{"TeammateEscapeEvent"};
inline constexpr EventName<std::string> ChangeTitleEvent{"ChangeTitleEvent"};
// Begins with a small letter in the text too, and the comparison heeds case.
inline constexpr EventName<std::string> pickedItemEvent{"pickedItemEvent"};
inline constexpr EventName<std::vector<ItemInfo>> FetchOneLevelRewardEvent{"FetchOneLevelRewardEvent"};
inline constexpr EventName<GCGodEquipStrengthenResult> GodEquipStrengthen{"GodEquipStrengthen"};
inline constexpr EventName<> ChangeCurRobberEvent{"ChangeCurRobberEvent"};
inline constexpr EventName<> ReturnAvatarListEvent{"ReturnAvatarListEvent"};
inline constexpr EventName<> ReturnToLoginSceneEvent{"ReturnToLoginSceneEvent"};
inline constexpr EventName<> RobberWinLoseEvent{"RobberWinLoseEvent"};
inline constexpr EventName<int> GetVipRewardEvent{"GetVipRewardEvent"};
inline constexpr EventName<GCKingGameResult> KingResult{"KingResult"};
inline constexpr EventName<GCKingGamePrepareResult> KingHandUp{"KingHandUp"};
inline constexpr EventName<GCKingGameCheckResult> KingFlowerAndEgg{"KingFlowerAndEgg"};
inline constexpr EventName<bool> KingAward{"KingAward"};
inline constexpr EventName<std::vector<ItemInfo>> PayLottleList{"PayLottleList"};
inline constexpr EventName<int> PayLottleResult{"PayLottleResult"};
inline constexpr EventName<std::vector<ItemInfo>> LottleRefreshResult{"LottleRefreshResult"};
inline constexpr EventName<BillIdEvent> CreateOrderEvent{"CreateOrderEvent"};
// The class name BillIdEvent is neither of the two order texts, so such a record reaches these
// listeners only under a name that was given explicitly.
inline constexpr EventName<BillIdEvent> UpdateOrderEvent{"UpdateOrderEvent"};
inline constexpr EventName<> PvPTower{"PvPTower"};
inline constexpr EventName<> PvPTowerStart{"PvPTowerStart"};
inline constexpr EventName<CGCombatWithMonsterRequest> PvPTowerAttack{"PvPTowerAttack"};
inline constexpr EventName<int> PvPTowerTimeOver{"PvPTowerTimeOver"};
inline constexpr EventName<> PvPTowerScore{"PvPTowerScore"};
inline constexpr EventName<GCPvpTowerResultInform> PvPTowerEnd{"PvPTowerEnd"};
inline constexpr EventName<GCPvpTowerAvatarRevive> PvPTowerPlayerAlive{"PvPTowerPlayerAlive"};
// A listener gets this record through a dynamic_cast to its class. An event of another class
// queued under the same text would make that cast throw std::bad_cast.
inline constexpr EventName<::FastBuyEvent> FastBuyEvent{"FastBuyEvent"};
inline constexpr EventName<> PayFirstRewardEvent{"PayFirstRewardEvent"};
inline constexpr EventName<> NormalShopResultEvent{"NormalShopResultEvent"};
inline constexpr EventName<GCVerifyReceiptResult> VerifyReceiptResultEvent{"VerifyReceiptResultEvent"};
inline constexpr EventName<int> GoldMine{"GoldMine"};
inline constexpr EventName<int> RandomSuitParam{"RandomSuitParam"};
inline constexpr EventName<> SytemTipOperationEvent{"SytemTipOperationEvent"};
inline constexpr EventName<int> PaymentSuccessEvent{"PaymentSuccessEvent"};
inline constexpr EventName<GCAvatarPickDropInform> Drop3V3Event{"Drop3V3Event"};
inline constexpr EventName<> ActivityInformEvent{"ActivityInformEvent"};
inline constexpr EventName<int> ServerSwitched{"ServerSwitched"};
inline constexpr EventName<::MessageBoxEvent> MessageBoxEvent{"MessageBoxEvent"};
inline constexpr EventName<ChannelUser> QKLoginSuccess{"QKLoginSuccess"};
inline constexpr EventName<int> QKPayResult{"QKPayResult"};
inline constexpr EventName<ChannelUser> PDLoginSuccess{"PDLoginSuccess"};
inline constexpr EventName<std::string> PDPayResult{"PDPayResult"};
inline constexpr EventName<std::string> PDUIEvent{"PDUIEvent"};
inline constexpr EventName<ChannelUser> KorvuLoginSuccess{"KorvuLoginSuccess"};
// One function with a parameter cannot serve all three pay results: QKPayResult brings an int,
// this one and PDPayResult a std::string.
inline constexpr EventName<std::string> KorvuPayResult{"KorvuPayResult"};
// If two of these wait for the same tick, a listener that takes the int is called twice, one that
// takes nothing once.
inline constexpr EventName<int> HeartBeatEvent{"HeartBeatEvent"};

}  // namespace EventDefs
