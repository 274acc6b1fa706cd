#include "GameService.h"

#include "Trouble.h"
#include "core/ApiDateTime.h"
#include "data/Levels.h"

using namespace ParamNameDefs;

namespace {

constexpr int cityMap = 1;
constexpr std::size_t mostAvatars = 5, longestName = 24;

}  // namespace

GameService::GameService(Accounts& accounts, City& city) : accounts(accounts), city(city) {
    Answer(&GameService::EnterGame);
    Answer(&GameService::HeartBeat);
    Answer(&GameService::ServerTime);
    Answer(&GameService::CreateAvatar);
    Answer(&GameService::DeleteAvatar);
    Answer(&GameService::SelectAvatar);
    Answer(&GameService::ReturnAvatarPanel);
    Answer(&GameService::Move);
    Answer(&GameService::EnterLevel);
    Answer(&GameService::SellProp);
    Answer(&GameService::SuitList);
    Answer(&GameService::ActivePointStatus);
    Answer(&GameService::SelectMailList);
    Answer(&GameService::TopMyRank);
    Answer(&GameService::FriendList);
}

void GameService::OnOpen() { SendText("[logic]sid:local"); }

GCEnterGameResultData GameService::EnterGame(const CGEnterGameRequestData& request) {
    if (Trouble::Is("full")) return {2};
    account = request.username;
    PushAvatars();
    return {0, "{}"};
}

GCServerTimeResultData GameService::ServerTime(const CGServerTimeRequestData&) {
    return {std::int64_t(ApiDateTime::SecondsFromBegin())};
}

void GameService::PushAvatars() {
    GCAvatarListNotifyData list;
    for (const auto& each : accounts.Of(account)) {
        const ASuitComponent& suits = each->suitComponentClient;
        list.avatarList.push_back({each->AvatarID, each->AvatarName(), each->GetContentID(), each->GetLevel(),
                                   suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()});
    }
    Push(list);
}

GCCreateAvatarResultData GameService::CreateAvatar(const CGCreateAvatarRequestData& request) {
    using enum GCCreateAvatarResultData::EGCCreateAvatarResult;
    const std::string& name = request.sNickName;
    if (name.empty() || name.size() > longestName) return {InvalidNickName};
    if (request.iContentID < 1 || request.iContentID > 3) return {InvalidContentID};
    if (accounts.Of(account).size() >= mostAvatars) return {MaxAvatarNum};
    if (accounts.IsNameTaken(name)) return {SameNickName};
    const auto created = accounts.NewAvatar(account, name, request.iContentID);
    return {CreateSucc, created->AvatarID, name, request.iContentID};
}

GCDeleteAvatarResult GameService::DeleteAvatar(const CGDeleteAvatarRequest& request) {
    using enum GCDeleteAvatarResult::EResult;
    const auto deleted = std::erase_if(
        accounts.Of(account), [&](const auto& each) { return each->AvatarID == request.avatarID && each != avatar; });
    accounts.Save();
    return {deleted ? Success : AlreadyDeleted, request.avatarID};
}

GCSelectAvatarResultData GameService::SelectAvatar(const CGSelectAvatarRequestData& request) {
    using enum GCSelectAvatarResultData::EResult;
    const auto& avatars = accounts.Of(account);
    const auto selected =
        std::ranges::find(avatars, request.iAvatarID, [](const auto& each) { return each->AvatarID; });
    if (selected == avatars.end()) return {Fail, request.iAvatarID};
    LeaveCity();
    avatar = *selected;
    PushWorld();
    return {Success, avatar->AvatarID, avatar->AvatarName(), avatar->GetContentID()};
}

GCReturnAvatarPanelResultData GameService::ReturnAvatarPanel(const CGReturnAvatarPanelRequestData&) {
    LeaveCity();
    PushAvatars();
    return {};
}

void GameService::PushWorld() {
    PushParams(avatar->GetParamUpdates());
    GCBagCellUpdateData bag{avatar->inventoryComponentClient.CurrentCellCount};
    for (const ABagCell* const cell : avatar->inventoryComponentClient.AllCells()) bag.cells.push_back(ToRecord(*cell));
    Push(bag);
    GCSkillUpdateData skills;
    for (const ASkill& skill : avatar->skillComponentClient.AllSkills()) skills.skills.push_back(ToRecord(skill));
    Push(skills);
    for (const auto& mission : avatar->missionComponentClient.GetAcceptedMissions()) {
        Push(GCMissionUpdate{mission->mContentID(), GCMissionUpdate::EGCMissionUpdateOperation::AddAccepted,
                             mission->GetParamUpdates()});
    }

    avatar->mapData.Move(
        cityMap,
        {avatar->GetFloatParamValue(SavedX), avatar->GetFloatParamValue(SavedY), avatar->GetFloatParamValue(SavedZ)},
        {});
    GCMoveResultData arrival{.bIn = true, .mapID = cityMap, .movingAvatar = Place()};
    for (const ANpcData* const npc : ANpcDataLoader::Instance().GetNpcsInCity(cityMap)) {
        arrival.npcs.push_back({npc->npcID, npc->contentID, npc->npcPosition, npc->npcFuncID, npc->npcName});
    }
    Push(arrival);
    city.Enter(Place(), this);
}

void GameService::LeaveCity() {
    if (!avatar) return;
    city.Leave(avatar->AvatarID);
    const AMapData& place = avatar->mapData;
    const std::pair<ParamName, float> params[] = {{SavedX, place.x}, {SavedY, place.y}, {SavedZ, place.z}};
    for (const auto& [param, value] : params) avatar->SetParamValue(param, value);
    accounts.Save();
    avatar = nullptr;
}

City::Person GameService::Place() const {
    const AMapData& place = avatar->mapData;
    const ASuitComponent& suits = avatar->suitComponentClient;
    return {.avatarID = avatar->AvatarID,
            .avatarLevel = avatar->GetLevel(),
            .avatarContent = avatar->GetContentID(),
            .avatarName = avatar->AvatarName(),
            .targetX = place.x,
            .targetY = place.y,
            .targetZ = place.z,
            .avatarVipLevel = avatar->GetVipLevel(),
            .avatarSuitID1 = suits.curSuitID1(),
            .avatarSuitID2 = suits.curSuitID2(),
            .avatarSuitID3 = suits.curSuitID3(),
            .rotationX = place.rotationX,
            .rotationY = place.rotationY,
            .rotationZ = place.rotationZ,
            .bMoving = place.bMoving,
            .curTitleID = avatar->GetIntParamValue(CurTitleID),
            .avatarHonor = avatar->PVPComponentClient.GetHonorValue()};
}

AAvatarCommon& GameService::Me() const {
    if (!avatar) throw std::runtime_error("no avatar was selected");
    return *avatar;
}

GCMoveResultData GameService::Move(const CGMoveRequestData& request) {
    Me().mapData.Move(request.mapID, {request.targetX, request.targetY, request.targetZ},
                      {request.rotationX, request.rotationY, request.rotationZ});
    avatar->mapData.bMoving = request.bMoving;
    city.Move(Place());
    return {.mapID = request.mapID, .movingAvatar = Place()};
}

GCEnterLevelResult GameService::EnterLevel(const CGEnterLevelRequest& request) {
    using enum GCEnterLevelResult::EResult;
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    if (!level) return {NoSuchLevel};
    if (Me().GetLevel() < level->avatarLevel) return {LowLevel};
    if (avatar->GetEnergy() < level->levelALevelCost) return {NotEnoughEnergy};
    avatar->AddParamValue(Energy, -level->levelALevelCost, true);
    PushChanges();
    return {.eResult = Success, .randomSeedCursor = 0};
}

GCSellPropResultData GameService::SellProp(const CGSellPropRequestData& request) {
    AInventoryComponent& bag = Me().inventoryComponentClient;
    const ABagCell* const cell = bag.GetCellByPosition(request.iPosition);
    const AContentBase* const item =
        cell ? APropDataLoader::Instance().FindContentByContentID(cell->ContentID) : nullptr;
    if (!item || !item->m_bCanSell || request.iCount < 1 || request.iCount > cell->ItemCount) return {};
    const int left = cell->ItemCount - request.iCount;
    const GCBagCellUpdateData update{
        .cells = {{cell->Position, left > 0 ? cell->ItemID : 0, int(cell->ContentID), left}}};
    bag.OnReceiveInventoryUpdate(update);
    Push(update);
    const int income = item->m_iSellPrice * request.iCount;
    avatar->SetParamValue(Gold, avatar->GetGold() + income);
    PushChanges();
    return {income};
}

void GameService::PushChanges() {
    PushParams(avatar->GetDirtyParamUpdates());
    accounts.Save();
}

/// The fight power is the server's own figure, which it tells besides.
void GameService::PushParams(std::vector<ParamUpdate> params) {
    params.push_back({FightPower.index, std::to_string(avatar->GetFightPower())});
    Push(ParamUpdateList{std::move(params)});
}
