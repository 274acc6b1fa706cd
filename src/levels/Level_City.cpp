#include "levels/Level_City.h"

#include "actors/Action_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/Npc.h"
#include "actors/ScenePlayer.h"
#include "core/ApiRandom.h"
#include "core/Factory_UI.h"
#include "core/Level_Change.h"
#include "core/MonoInstancePool.h"
#include "core/SoundPlayer.h"
#include "core/UEventUpdater.h"
#include "data/Missions.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/World.h"
#include "levels/LevelController.h"
#include "levels/Level_PvP.h"
#include "model/AAvatarClient.h"
#include "model/KeptForAvatar.h"
#include "net/Connection.h"
#include "protocol/arena.h"
#include "protocol/duels.h"
#include "protocol/suits.h"
#include "protocol/towers.h"
#include "results/FightEvents.h"
#include "results/PaymentService.h"
#include "scene/Cameras.h"
#include "scene/Data_SceneObjs.h"
#include "scene/Floor.h"
#include "scene/NewGuide.h"
#include "toolkit/UICamera.h"
#include "ui/hud/UI_Main.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float facing = 168.7911f;
constexpr int cityRow = 10004;  // of the maps

/// The missions whose lesson he has had: he may give one up and take it once more.
KeptForAvatar<std::set<int>> taught;

/// Which mission a townsman's mark tells of; the first one counts most.
enum class ETaskStatus { canSubmit, canAccept, dailySubmit, dailyAccept, none };

/// Only main missions are worth a banner. One that is done isn't among the player's missions any more.
void TellOfMission(int id, const char* content) {
    const AMissionData* const mission = AMissionDataLoader::Instance().OnFindMissionDataByContentID(id);
    if (!mission || mission->missionType != EMissionType::main) return;
    if (const Ref<Node> tip = Factory_UI::CreateUI(E_UICOMMONTIP)) tip->Send("ShowContent", std::string(content));
}

/// Where the way there from the entrance ends; nothing when it doesn't lead so far. What a server says may be no place
/// at all.
std::optional<Vector3> GroundAt(Vector3 place) {
    constexpr float near = 1;
    if (!std::isfinite(place.Length())) return {};
    const std::vector<Vector3> way = engine::FindPath(cityEntrance, place);
    const bool isNear = !way.empty() && Distance(way.back(), {place.x, way.back().y, place.z}) <= near;
    return isNear ? std::optional(way.back()) : std::nullopt;
}

/// Where the server saw the player last. Away from the ground, or in the well, he could never walk again.
std::optional<Vector3> LastPlace() {
    const AMapData& place = Me().mapData;
    if (place.x == 0 && place.z == 0) return {};
    const std::optional<Vector3> ground = GroundAt({place.x, place.y, place.z});
    return ground ? StaticFuns::GetFloorPoint(*ground) : std::nullopt;
}

/// Of the fight between players that the server has him in: it may have begun while he was elsewhere. None when he has
/// asked to leave it.
const char* SceneOfFight() {
    constexpr int cityMap = 1, towersMap = 5;
    const int map = Me().mapData.mapID;
    if (map == AMapData::InvalidMapID || map == cityMap) return nullptr;
    if (net::IsOwed<CGQuitRealPKRequest>() || net::IsOwed<CGQuitPvpTowerRequest>()) return nullptr;
    return map == towersMap ? LevelCtrl::pvp_tower : LevelCtrl::pvp_realtime;
}

}  // namespace

void Level_City::Created() {
    Me().teamManagerClient.Clear();  // who fought beside him doesn't follow him into his next level
    Every(0.5f, 0.5f, &Level_City::EnterCity);
    EnterCity();
    AClientApis::SuitListRequest();
}

/// As soon as the server has told who the player is.
void Level_City::EnterCity() {
    const AAvatarClient& me = Me();
    if (me.GetContentID() == 0) return;
    Cancel(&Level_City::EnterCity);
    if (const char* const scene = SceneOfFight()) return After(0, &Level_City::GoTo, scene);
    Factory_UI::CreateUI(E_UIMAINUI);

    CreatePara p(me);
    p.isSelf = true;
    p.pos = LastPlace().value_or(cityEntrance);
    const Ref<Node> body = StaticFuns::CreateScenePlayer(p);
    body->SetEulerAngles({0, facing, 0});
    ModelManager::DoWingOnLoad(body);
    body->Get<Input_Ctr_City>()->PosSend();

    if (const Ref<Node> camera = MakeLevelCamera("Prefabs/Camera/Camera_City")) {
        // Taps go past all players, to the townsman or the ground behind them.
        camera->Get<UICamera>()->eventMask &= ~(engine::LayerMask("Player") | engine::LayerMask("OtherPlayer"));
        const Ref<Node> aim = engine::CreateNode("CamFinger", body);
        aim->localPosition = {0, 1.3f, 0};
        camera->Add<Camera_Finger>()->target = aim;
        camera->Get<Camera_SmoothFollow>()->StartBehind(aim);
    }

    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::ComInCityEvent, &Level_City::OnComeInCity);
    listen(EventDefs::TaskAcceptEvent, &Level_City::OnTaskAccept);
    listen(EventDefs::TaskUpdateEvent, &Level_City::NpcTaskStateUpdate);
    listen(EventDefs::TaskSubmitEbent, &Level_City::OnTaskSubmit);
    listen(EventDefs::PvPResult, &Level_City::OnPvPResult);
    listen(EventDefs::RealTimePVP, &Level_City::OnRealTimePvP);
    listen(EventDefs::MultiPVP, &Level_City::OnMultiPvP);
    listen(EventDefs::EquipParamUpdateEvent, &Level_City::DressPlayer);
    listen(EventDefs::ParamUpdateEvent, &Level_City::DressPlayer);
    PlayMusicOf(TemplateLevelMap::Instance().GetLevelMapByID(cityRow));
    ShowOthers();
    After(0, &Level_City::NpcTaskStateUpdate);
    PaymentService::Instance()->EnterCity();
    MonoInstancePool::getInstance<UEventUpdater>(true)->StartDetect();
}

// ---- other players

void Level_City::OnComeInCity(const ComeInCityEvent& event) {
    ShowOthers();
    const auto other = others.find(event.SourceId);
    if (other != others.end() && GroundAt(event.position)) other->second->Get<Action_Base>()->ToMove(event.position);
}

/// Those whom the server shows, and nobody else.
void Level_City::ShowOthers() {
    const AAvatarClient& me = Me();
    for (const auto& avatar : me.mapManagerClient.avatarsInSight()) {
        if (avatar->AvatarID == me.AvatarID) continue;
        if (const auto other = others.find(avatar->AvatarID); other != others.end()) {
            ModelManager::Wear(other->second, SuitPack(*avatar));
            StaticFuns::ShowTitle(*other->second, *avatar);
            continue;
        }
        CreatePara p(*avatar);
        p.pos = {avatar->mapData.x, avatar->mapData.y, avatar->mapData.z};
        if (!GroundAt(p.pos)) continue;  // until he is told to be somewhere
        const Ref<Node> body = StaticFuns::CreateScenePlayer(p);
        if (!body) continue;
        body->SetEulerAngles({0, facing, 0});
        ModelManager::DoWingOnLoad(body);
        others.emplace(avatar->AvatarID, body);
    }
    std::erase_if(others, [&](const auto& other) {
        if (me.mapManagerClient.contains(other.first)) return false;
        engine::Destroy(other.second);
        return true;
    });
}

// ---- missions

void Level_City::NpcTaskStateUpdate() {
    const AMissionComponent& missions = Me().missionComponentClient;
    std::map<std::int64_t, ETaskStatus> marks;  // by townsman
    const auto mark = [&](std::int64_t npc, ETaskStatus status) {
        ETaskStatus& strongest = marks.try_emplace(npc, ETaskStatus::none).first->second;
        strongest = std::min(strongest, status);
    };
    for (const auto& mission : missions.GetAcceptedMissions()) {
        const AMissionData* const data = mission->data();
        if (!data) continue;
        mark(mission->completed() ? data->completeNPC : data->targetID,
             data->missionType == EMissionType::main ? ETaskStatus::canSubmit : ETaskStatus::dailySubmit);
    }
    for (const auto& mission : missions.GetAllAcceptableMissions()) {
        const AMissionData* const data = mission->data();
        if (!data) continue;
        mark(data->receiveNPC,
             data->missionType == EMissionType::main ? ETaskStatus::canAccept : ETaskStatus::dailyAccept);
    }
    for (const Ref<Node>& npc : Data_SceneObjs::Instance()->GetNpcs()) {
        const Ref<Npc_Task> task = npc->Get<Npc_Task>();
        if (!task) continue;
        const auto found = marks.find(npc->Get<Data_Base>()->instanceId);
        const ETaskStatus status = found == marks.end() ? ETaskStatus::none : found->second;
        const bool isDone = status == ETaskStatus::canSubmit || status == ETaskStatus::dailySubmit;
        if (status == ETaskStatus::none) {
            task->HideTaskState();
        } else {
            task->TaskStateUpdate(isDone, status >= ETaskStatus::dailySubmit, isDone);
        }
    }
}

void Level_City::OnTaskAccept(int mission) {
    NpcTaskStateUpdate();
    TellOfMission(mission, "auto03");
    if (taught->insert(mission).second) StaticFuns::StartNewGuide(mission);
}

void Level_City::OnTaskSubmit(int mission) {
    TellOfMission(mission, "auto04");
    NpcTaskStateUpdate();
}

// ---- the ways out, and what the player wears

/// Whoever went there from the arena's lobby comes back to it.
void Level_City::OnPvPResult(const GCPvpBehaviorSessionNotify& duel) {
    if (Factory_UI::GetUI(E_UIDARENA)) UI_Main::OnRememberUI(E_UIDARENA);
    Level_PvP::Watch(duel);
}

void Level_City::GoTo(const std::string& scene) { Level_Change::LevelGo(scene); }
void Level_City::OnRealTimePvP() { GoTo(LevelCtrl::pvp_realtime); }

void Level_City::OnMultiPvP(GCMultiPKResult::EResult result) {
    if (result == GCMultiPKResult::EResult::Success) return OnRealTimePvP();
    if (const Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->StartMsgThread();
}

/// Whoever puts a wing on takes off.
void Level_City::DressPlayer() {
    const Ref<Node> body = StaticFuns::GetSelfObject();
    if (!body) return;
    const bool hadWing = ModelManager::HasWing(body);
    ModelManager::Wear(body, SuitPack(Me()));
    if (!hadWing) ModelManager::StartFly(body);
}
