#include "Player.h"

#include <chrono>
#include <optional>

#include "Client.h"
#include "Guarded.h"
#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "protocol/astral.h"
#include "protocol/bag.h"
#include "protocol/missions.h"
#include "rules/ActivePoints.h"
#include "rules/Astral.h"
#include "rules/Battles.h"
#include "rules/City.h"
#include "rules/Duels.h"
#include "rules/EndlessTower.h"
#include "rules/Exchange.h"
#include "rules/Gifts.h"
#include "rules/Levels.h"
#include "rules/Missions.h"
#include "rules/Payments.h"
#include "rules/Refinery.h"
#include "rules/SignInRewards.h"
#include "rules/Teams.h"
#include "rules/Timetable.h"
#include "rules/Titles.h"
#include "rules/Vip.h"

using namespace ParamNameDefs;

namespace {

std::map<std::int64_t, Player*> players;

/// How the bag changes by so many more: they go to their stack before they open a new cell. Nothing without room.
std::optional<GCBagCellUpdateData> RoomFor(const AInventoryComponent& bag, int contentID, int count) {
    const AContentBase* const item = FindItem(contentID);
    if (!item || count < 1) return {};
    const bool isEquipment = APropDataLoader::Instance().Find<AEquipContent>(contentID);
    const int most = isEquipment ? 1 : std::max(item->m_iMaxStack, 1);
    GCBagCellUpdateData update;
    int left = count;
    for (const bool isStack : {true, false}) {
        for (int position = 1; position <= bag.CurrentCellCount && left > 0; ++position) {
            const ABagCell* const cell = bag.GetCellByPosition(position);
            if (isStack ? !cell || cell->ContentID != contentID || cell->ItemCount >= most : bool(cell)) continue;
            const int held = cell ? cell->ItemCount : 0, added = std::min(most - held, left);
            update.cells.push_back({position, contentID, contentID, held + added});
            left -= added;
        }
    }
    if (left > 0) return {};
    return update;
}

}  // namespace

const std::map<std::int64_t, Player*>& Player::All() { return players; }

Player* Player::Find(std::int64_t avatarID) {
    const auto found = players.find(avatarID);
    return found == players.end() ? nullptr : found->second;
}

Player::Player(Client& client, std::shared_ptr<Avatar> selected)
    : avatar(*selected), client(client), kept(std::move(selected)) {
    players[avatar.AvatarID] = this;
    // What one rule can't go on with must not keep him out of the world, nor in it.
    StartDay();
    Guarded(&Player::PushWorld, *this);
    Guarded(Levels::HandOutCards, *this);
    Guarded(Gifts::Enter, *this);
    Guarded(City::Enter, *this);
    Guarded(Timetable::Enter, *this);
    Guarded(Duels::Enter, *this);
    Guarded(EndlessTower::Enter, *this);
    Guarded(Payments::Enter, *this);
}

Player::~Player() {
    Guarded(Gifts::CountTime, avatar);
    Guarded(Teams::Leave, *this);
    Guarded(Duels::Leave, *this);
    Guarded(Battle::Quit, *this, true);
    players.erase(avatar.AvatarID);
    Guarded(City::Leave, *this);
}

void Player::StartDay() {
    Guarded(Levels::StartDay, avatar);
    Guarded(Exchange::StartDay, avatar);
    Guarded(Refinery::StartDay, *this);
    Guarded(Duels::StartDay, avatar);
    Guarded(SignInRewards::Renew, avatar);
    Guarded(ActivePoints::StartDay, avatar);
    Guarded(Gifts::StartOffer, avatar);
}

void Player::KeepDate() {
    static std::uint64_t today = 0;
    const std::uint64_t now = ApiDateTime::DayOf(ApiDateTime::SecondsFromBegin());
    // The players' clocks may be a little behind: what they are told too early, their screens take for yesterday's.
    static std::optional<std::chrono::steady_clock::time_point> telling;
    if (ApiDateTime::IsNewDay(now, today)) {
        today = now;
        for (const auto& [id, player] : players) player->StartDay();
        telling = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    }
    if (!telling || std::chrono::steady_clock::now() < *telling) return;
    telling.reset();
    for (const auto& [id, player] : players) TellChanges(player);
}

void Player::PushWorld() {
    PushParams(avatar.GetParamUpdates());
    for (const auto& [item, equip] : avatar.propContainer.Items()) {
        Push(GCEquipParamUpdateNotify{item, true, equip->GetParamUpdates()});
    }
    GCBagCellUpdateData bag{avatar.inventoryComponentClient.CurrentCellCount};
    for (const ABagCell* const cell : avatar.inventoryComponentClient.AllCells()) bag.cells.push_back(ToRecord(*cell));
    Push(bag);
    GCSkillUpdateData skills;
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) skills.skills.push_back(ToRecord(skill));
    Push(skills);
    Push(Astral::ToRecord(avatar.astralComponentClient));
    Push(GCMissionSyncNotify{{avatar.finishedMissions.begin(), avatar.finishedMissions.end()}});
    using enum GCMissionUpdate::EGCMissionUpdateOperation;
    for (const auto& mission : avatar.missionComponentClient.GetAcceptedMissions()) {
        Push(GCMissionUpdate{mission->mContentID(), AddAccepted, mission->GetParamUpdates()});
    }
    for (const auto& mission : avatar.missionComponentClient.GetAllAcceptableMissions()) {
        Push(GCMissionUpdate{mission->mContentID(), AddAcceptable});
    }
    Missions::Renew(*this);
}

void Player::Update(const GCBagCellUpdateData& bag) {
    avatar.inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    Push(bag);
}
void Player::Update(const GCSkillUpdateData& skills) {
    avatar.skillComponentClient.OnReceiveSkillUpdate(skills);
    Push(skills);
}
void Player::Update(const GCMissionUpdate& mission) {
    avatar.missionComponentClient.OnReceiveMissionUpdate(mission);
    Push(mission);
}

void Player::SetLevel(int level) {
    avatar.SetLevel(level);
    Push(GCAstralEquipCellNumUpdate{avatar.astralComponentClient.EquipCellNum});
    const GCSkillUpdateData learned = avatar.NewSkills();
    if (!learned.skills.empty()) Update(learned);
}

void Player::AddExperience(int experience) {
    std::int64_t held = avatar.GetInt64ParamValue(Exp) + experience;
    while (held >= avatar.GetNeededExp()) {
        held -= avatar.GetNeededExp();
        SetLevel(avatar.GetLevel() + 1);
    }
    avatar.SetParamValue(Exp, held);
}

bool Player::Pay(ParamName currency, std::int64_t price) {
    const std::int64_t held = avatar.GetInt64ParamValue(currency);
    if (price < 0 || held < price) return false;
    avatar.SetParamValue(currency, held - price);
    return true;
}

bool Player::AddItem(int contentID, int count) {
    std::optional<GCBagCellUpdateData> update = RoomFor(avatar.inventoryComponentClient, contentID, count);
    if (!update) return false;
    const bool isEquipment = APropDataLoader::Instance().Find<AEquipContent>(contentID);
    for (auto& cell : update->cells) {
        if (isEquipment) cell.iItemID = NewEquipment(contentID);
    }
    Update(*update);
    return true;
}

bool Player::AddRewards(std::span<const std::pair<int, int>> rewards) {
    const APropDataLoader& items = APropDataLoader::Instance();
    AInventoryComponent bag = avatar.inventoryComponentClient;  // as it will be
    for (const auto& [id, count] : rewards) {
        if (count < 1 || !FindItem(id) || items.Find<AParamPropContent>(id)) continue;
        const std::optional<GCBagCellUpdateData> update = RoomFor(bag, id, count);
        if (!update) return false;
        bag.OnReceiveInventoryUpdate(*update);
    }
    for (const auto& [id, count] : rewards) {
        if (id == InitValueDefs::id_exp) {
            AddExperience(count);
        } else if (const AParamPropContent* const money = items.Find<AParamPropContent>(id)) {
            avatar.AddParamValue(money->m_sAttr, count, true);
        } else {
            AddItem(id, count);
        }
    }
    return true;
}

void Player::TellItems(std::span<const std::pair<int, int>> rewards) {
    GCReceiveItemNotify gained;
    for (const auto& [id, count] : rewards) {
        if (count < 1 || !FindItem(id) || APropDataLoader::Instance().Find<AParamPropContent>(id)) continue;
        gained.contentID.push_back(id);
        gained.itemNum.push_back(count);
    }
    if (!gained.contentID.empty()) Push(gained);
}

bool Player::CanCarry(ParamName money, std::int64_t more) {
    const bool isRoom = more < 1 || avatar.GetInt64ParamValue(money) + more <= avatar.MostOf(money);
    if (!isRoom) Push(GCGameMessage{"cantCarryMore"});
    return isRoom;
}

bool Player::CanCarry(std::span<const std::pair<int, int>> rewards) {
    return std::ranges::all_of(rewards, [this](const std::pair<int, int>& each) {
        const auto* const money = APropDataLoader::Instance().Find<AParamPropContent>(each.first);
        return !money || CanCarry(money->m_sAttr, each.second);
    });
}

/// Gives its id as an item.
std::int64_t Player::NewEquipment(int contentID) {
    AEquip& equip = avatar.AddEquipment(contentID);
    Push(GCEquipParamUpdateNotify{equip.m_iItemID(), true, equip.GetParamUpdates()});
    return equip.m_iItemID();
}

bool Player::TakeItemAt(int position, int count) {
    const ABagCell* const cell = avatar.inventoryComponentClient.GetCellByPosition(position);
    if (!cell || count < 1 || count > cell->ItemCount) return false;
    const int left = cell->ItemCount - count;
    if (left == 0) avatar.propContainer.RemoveItemBase(cell->ItemID);
    Update(GCBagCellUpdateData{.cells = {{position, left > 0 ? cell->ItemID : 0, int(cell->ContentID), left}}});
    return true;
}

bool Player::TakeItem(int contentID, int count) {
    std::vector<std::pair<int, int>> taken;  // position and count
    int left = count;
    for (const ABagCell* const cell : avatar.inventoryComponentClient.AllCells()) {
        if (cell->ContentID != contentID || left <= 0) continue;
        taken.emplace_back(cell->Position, std::min(left, cell->ItemCount));
        left -= taken.back().second;
    }
    if (count < 1 || left > 0) return false;
    for (const auto& [position, number] : taken) TakeItemAt(position, number);
    return true;
}

void Player::TellChanges(const Player* asking) {
    for (const auto& [id, player] : players) {
        if (player == asking || player->avatar.IsDirty()) Guarded(&Player::TellOwnChanges, *player);
    }
}

void Player::TellOwnChanges() {
    Missions::Renew(*this);
    Gifts::Renew(avatar);
    Vip::Renew(*this);
    Titles::Award(avatar);
    avatar.CountStats();
    std::vector<ParamUpdate> params = avatar.GetDirtyParamUpdates();
    const auto isLook = [](const ParamUpdate& param) {
        constexpr ParamName looks[] = {CurSuit1, CurSuit2, CurSuit3, CurTitleID};
        return std::ranges::find(looks, param.paramNameHash, &ParamName::index) != std::end(looks);
    };
    if (std::ranges::any_of(params, isLook)) City::Show(*this);
    if (!params.empty()) PushParams(std::move(params));
}

/// The fight power is the server's own figure, which it tells besides.
void Player::PushParams(std::vector<ParamUpdate> params) {
    params.push_back({FightPower.index, std::to_string(avatar.GetFightPower())});
    Push(ParamUpdateList{std::move(params)});
}
