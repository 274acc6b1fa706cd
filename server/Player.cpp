#include "Player.h"

#include "Accounts.h"
#include "Client.h"
#include "core/ApiDateTime.h"
#include "rules/City.h"

using namespace ParamNameDefs;

namespace {

constexpr std::int64_t firstItem = 1'000'000'000;  // beyond the ids of all kinds of items

std::map<std::int64_t, Player*> players;

}  // namespace

const std::map<std::int64_t, Player*>& Player::All() { return players; }

Player* Player::Find(std::int64_t avatarID) {
    const auto found = players.find(avatarID);
    return found == players.end() ? nullptr : found->second;
}

Player::Player(Client& client, std::shared_ptr<Avatar> selected)
    : avatar(*selected), client(client), kept(std::move(selected)) {
    players[avatar.AvatarID] = this;
    PushWorld();
    City::Enter(*this);
}

Player::~Player() {
    players.erase(avatar.AvatarID);
    City::Leave(*this);
    Accounts::Save();
}

void Player::PushWorld() {
    PushParams(avatar.GetParamUpdates());
    for (const auto& [item, equip] : avatar.equipment) {
        Push(GCEquipParamUpdateNotify{item, true, equip->GetParamUpdates()});
    }
    GCBagCellUpdateData bag{avatar.inventoryComponentClient.CurrentCellCount};
    for (const ABagCell* const cell : avatar.inventoryComponentClient.AllCells()) bag.cells.push_back(ToRecord(*cell));
    Push(bag);
    GCSkillUpdateData skills;
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) skills.skills.push_back(ToRecord(skill));
    Push(skills);
    Push(GCMissionSyncNotify{{avatar.finishedMissions.begin(), avatar.finishedMissions.end()}});
    for (const auto& mission : avatar.missionComponentClient.GetAcceptedMissions()) {
        Push(GCMissionUpdate{mission->mContentID(), GCMissionUpdate::EGCMissionUpdateOperation::AddAccepted,
                             mission->GetParamUpdates()});
    }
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
    GCSkillUpdateData learned;
    for (const auto& [skillID, skill] : ASkillDataLoader::Instance().AllSkillData()) {
        const bool isKnown = std::ranges::any_of(avatar.skillComponentClient.AllSkills(),
                                                 [id = skillID](const ASkill& known) { return known.contentID == id; });
        const bool isHis = skill->iOccupation == avatar.GetContentID();
        if (isHis && !isKnown && skill->iLearnLevel <= level) learned.skills.push_back({skillID});
    }
    if (!learned.skills.empty()) Update(learned);
}

bool Player::Pay(ParamName currency, std::int64_t price) {
    const std::int64_t held = avatar.GetInt64ParamValue(currency);
    if (price < 0 || held < price) return false;
    avatar.SetParamValue(currency, held - price);
    return true;
}

bool Player::AddItem(int contentID, int count) {
    const AContentBase* const item = APropDataLoader::Instance().FindContentByContentID(contentID);
    if (!item || count < 1) return false;
    const bool isEquipment = APropDataLoader::Instance().Find<AEquipContent>(contentID);
    const int most = isEquipment ? 1 : std::max(item->m_iMaxStack, 1);
    const AInventoryComponent& bag = avatar.inventoryComponentClient;
    GCBagCellUpdateData update;
    int left = count;
    for (int position = 1; position <= bag.CurrentCellCount && left > 0; ++position) {
        const ABagCell* const cell = bag.GetCellByPosition(position);
        if (cell && (isEquipment || cell->ContentID != contentID || cell->ItemCount >= most)) continue;
        const int held = cell ? cell->ItemCount : 0, added = std::min(most - held, left);
        update.cells.push_back({position, contentID, contentID, held + added});
        left -= added;
    }
    if (left > 0) return false;
    for (auto& cell : update.cells) {
        if (isEquipment) cell.iItemID = NewEquipment(contentID);
    }
    Update(update);
    return true;
}

/// Gives its id as an item.
std::int64_t Player::NewEquipment(int contentID) {
    const std::int64_t item = firstItem + Accounts::NewID();
    const auto equip = std::make_shared<AEquip>(item);
    equip->UpdateByParamUpdates({{ContentID.index, std::to_string(contentID)}});
    equip->SetParamValue(EquipCurQuality, int(equip->equipContent()->m_ePropQuality));
    equip->SetParamValue(EquipCreateTime, std::int64_t(ApiDateTime::SecondsFromBegin()));
    avatar.equipment[item] = equip;
    Push(GCEquipParamUpdateNotify{item, true, equip->GetParamUpdates()});
    return item;
}

bool Player::TakeItemAt(int position, int count) {
    const ABagCell* const cell = avatar.inventoryComponentClient.GetCellByPosition(position);
    if (!cell || count < 1 || count > cell->ItemCount) return false;
    const int left = cell->ItemCount - count;
    if (left == 0) avatar.equipment.erase(cell->ItemID);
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

void Player::TellChanges() {
    for (const auto& [id, player] : players) {
        std::vector<ParamUpdate> params = player->avatar.GetDirtyParamUpdates();
        if (!params.empty()) player->PushParams(std::move(params));
    }
}

/// The fight power is the server's own figure, which it tells besides.
void Player::PushParams(std::vector<ParamUpdate> params) {
    params.push_back({FightPower.index, std::to_string(avatar.GetFightPower())});
    Push(ParamUpdateList{std::move(params)});
}
