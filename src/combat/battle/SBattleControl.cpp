/*
 * Leads the player through the maps and areas of one level, on a node that outlives the scenes.
 * EnterLevel resets the run and loads the first map; LevelBegin then empties what belonged to the
 * map before, hides the walls and, after a delay, has the areas read. In each area the trigger is
 * shown, OnTriggerCube sets off its events, and MonsterDead checks whether it can be unlocked.
 * DoUnlockArea goes on to the next area or to the end of the map. The position on this path is
 * held in stepMap, stepArea and isTriggered.
 */
#include "combat/battle/SBattleControl.h"

#include "actors/ModelManager.h"
#include "actors/Profession_Base.h"
#include "combat/battle/FightTriggers.h"
#include "core/EventListener.h"
#include "core/FightView.h"
#include "core/Level_Change.h"
#include "core/typeParser.h"
#include "engine/Collider.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "scene/Data_SceneObjs.h"
#include "scene/NewGuide.h"

using engine::Node;
using engine::Ref;
using typeParser::intParse;

namespace {

// Set in Created and not reset by hand: GetInstance and Running rely on the reference turning
// empty when the component is destroyed.
Ref<SBattleControl> theControl;

/// The row's list has one entry for each map; nothing beyond.
template <class Value>
const Value* ForMap(const std::vector<Value>& list, int index) {
    return index >= 0 && index < std::ssize(list) ? &list[std::size_t(index)] : nullptr;
}

Ref<Profession_Base> Player() {
    const Ref<Node> player = StaticFuns::GetSelfObject();
    return player ? player->Get<Profession_Base>() : nullptr;
}

}  // namespace

SBattleControl& SBattleControl::GetInstance() {
    if (!theControl) {
        const Ref<Node> node = engine::CreateNode("SBattleControlO");
        engine::KeepAcrossLoads(node);
        // Created runs within this call and sets theControl, which the return below depends on.
        node->Add<SBattleControl>();
    }
    return *theControl;
}

Ref<SBattleControl> SBattleControl::Running() { return theControl; }

void SBattleControl::Created() {
    theControl = *this;
    waves = node.Add<MonsterWaves>();
    // Kept from before the level, for the end of the slow motion and for Removed.
    timeScale = engine::Time().timeScale;
    EventListener::Instance().RegistEventListener(EventDefs::PlayerDead, *this, &SBattleControl::PlayerDead);
}

// ---- the way in

const LevelBStruct* SBattleControl::LevelB() const {
    const LevelAStruct* const level = LevelA();
    return level ? TemplateLevelB::Instance().GetLevelBByID(level->levelAMapConfig) : nullptr;
}

const LevelMapStruct* SBattleControl::Map() const {
    const LevelBStruct* const maps = LevelB();
    const int* const map = maps ? ForMap(maps->levelBMapID, stepMap) : nullptr;
    return map ? TemplateLevelMap::Instance().GetLevelMapByID(*map) : nullptr;
}

const LevelCubeStruct* SBattleControl::Areas() const {
    const LevelBStruct* const maps = LevelB();
    // Read with the same stepMap as levelBMapID, so the two lists must run in parallel.
    const int* const row = maps ? ForMap(maps->levelBCreateEnemyID, stepMap) : nullptr;
    return row ? TemplateLevelCube::Instance().GetLevelCubeByID(*row) : nullptr;
}

LvSubType SBattleControl::LvType() const {
    const LevelAStruct* const level = LevelA();
    return level ? LvSubType(level->levelABattleStyle) : LvSubType::INVALID;
}

void SBattleControl::EnterLevel() {
    constexpr int lifeWithoutAny = 200;
    AAvatarClient& me = AGameClient::myAvatar();
    // With a current life of 0 he would count as fallen in CheckStepMap, so a missing maximum is
    // replaced.
    me.SetParamValue(ParamNameDefs::CurHp, me.GetHp() != 0 ? me.GetHp() : lifeWithoutAny);
    me.SetParamValue(ParamNameDefs::CurMp, me.GetMp());
    // The lookups of all rows start from levelID and stepMap, so both must be set before EneterMap
    // below.
    levelID = AClientApis::curLevelID;
    stepMap = 0;
    bestCombo = stars = 0;
    isMapEnd = isLastOver = isFailed = false;
    levelBeginTime = engine::Time().realTime;
    if (EneterMap()) return;
    engine::log::Error("level {} has no map", levelID);
    DoExitLevel();  // he may have come from another one
}

bool SBattleControl::EneterMap() const {
    const LevelMapStruct* const map = Map();
    // At a gate this loads the following map, since CheckStepMap has already raised stepMap.
    if (map) Level_Change::LevelGo(map->MapName);
    return map;
}

/// A scene that is none of its maps ends the level, however the player came there.
void SBattleControl::SceneLoaded() {
    const LevelMapStruct* const map = Map();
    if (!map || map->MapName != engine::TheWorld().SceneName()) engine::Destroy(Ref<Node>(node));
}

/// Whatever way leads out of the level, the player may enter it again.
void SBattleControl::Removed() {
    engine::Time().timeScale = timeScale;
    // Only its own level is cleared: the ID of another one, set in the meantime, must stay.
    if (AClientApis::curLevelID == levelID) AClientApis::curLevelID = 0;
}

void SBattleControl::LevelBegin() {
    waves->Clear();
    areas.clear();
    closedWalls.clear();
    stepArea = 0;
    isMapEnd = isTriggered = isGoShown = false;
    const LevelCubeStruct* const row = Areas();
    if (!row) return engine::log::Error("map {} of level {} has no areas", stepMap, levelID);
    for (const std::string_view name : typeParser::Split(row->allWalls, '|')) {
        const Ref<Node> wall = engine::FindNode(name);
        if (wall) {
            // Walls start open. OnTriggerCube closes those of an area when its fight begins.
            wall->SetActive(false);
        } else {
            engine::log::Error("level {} has no wall \"{}\"", levelID, name);
        }
    }
    After(1, &SBattleControl::GetTrigger);
}

bool SBattleControl::IsFirstTime() const {
    return !AGameClient::myAvatar().levelComponentClient.FindLevelInfo(levelID);
}

void SBattleControl::ShowNeededGuide() {
    const LevelAStruct* const level = LevelA();
    if (level && level->guideLevelBegin > 0 && IsFirstTime()) StaticFuns::StartNewGuide(level->guideLevelBegin);
}

void SBattleControl::StartFlyAfterBattle() const {
    const Ref<Profession_Base> player = isTriggered ? nullptr : Player();
    if (!player) return;
    ModelManager::ResetMyWing(player->node);
    ModelManager::StartFly(player->node);
}

// ---- areas

void SBattleControl::GetTrigger() {
    if (ReadAreas()) InitAreaInfo();
}

/// False, with a word why, when this map can't be played through.
bool SBattleControl::ReadAreas() {
    // LevelBegin schedules the reading only after it has found this row, so there is no test for
    // null here.
    const LevelCubeStruct& row = *Areas();
    const bool isInTeam = AGameClient::myAvatar().teamManagerClient.InTeam();
    // The lists read with at() need an entry for each area, because at() throws beyond the end.
    for (std::size_t i = 0; i < std::size_t(row.iAreaCount); ++i) {
        Area area{engine::FindNode(row.cubeTrigger.at(i))};
        if (!area.trigger) {
            engine::log::Error("level {} has no trigger \"{}\"", levelID, row.cubeTrigger[i]);
            return false;
        }
        for (const Ref<engine::BoxCollider>& box : area.trigger->GetAllBelow<engine::BoxCollider>(true)) {
            if (isInTeam) {
                box->node.Add<FightTriggerGroup>();
            } else {
                box->node.Add<FightTrigger>();
            }
        }
        // Hidden until InitAreaInfo shows it, so the areas can be entered only in their order.
        area.trigger->SetActive(false);
        const std::vector<int> codes = typeParser::StringToArray(row.cubeEvent.at(i), '|');
        const std::vector<std::string_view> values = typeParser::Split(row.cubeEventPara.at(i), '|');
        // Codes and values pair by position: "1|2" with "a,b|30" closes the walls a and b and
        // begins wave row 30. The shorter list decides the length, and emplace keeps the first
        // value of a repeated code.
        for (std::size_t code = 0; code < std::min(codes.size(), values.size()); ++code) {
            area.events.emplace(codes[code], values[code]);
        }
        area.unlockRule = intParse(row.unLockRule.at(i));
        const auto wave = area.events.find(int(AreaEvent::Wave));
        const LevelCStruct* const waveSet =
            wave == area.events.end() ? nullptr : TemplateLevelC::Instance().GetLevelCByID(intParse(wave->second));
        if (area.unlockRule == 2 && waveSet) {
            std::map<int, int> counts = waveSet->Monsters();
            // The count comes from the wave row: if it has 4 of monster 7, four must die. An ID
            // that the row lacks gets 0 and is fulfilled from the start.
            for (const int id : typeParser::StringToArray(row.unLockRulePara.at(i), '|')) area.targets[id] = counts[id];
        }
        areas.push_back(std::move(area));
    }
    return true;
}

void SBattleControl::InitAreaInfo() {
    waves->StopInvokeCreateMonster();
    // Must come before ShowGo, because NextPlace gives the trigger only while this is false, and
    // ShowGo needs a place.
    isTriggered = false;
    const Area* const area = CurArea();
    if (!area) return;
    area->trigger->SetActive(true);
    ShowGo();
}

Ref<Node> SBattleControl::NextPlace() const {
    // There is a gate only once a map with a successor has been cleared. It goes before the area,
    // which stays at the last one with isTriggered set.
    if (gate) return gate;
    return CurArea() && !isTriggered ? CurArea()->trigger : nullptr;
}

void SBattleControl::OnTriggerCube() {
    const Area* const area = CurArea();
    // The exchange lets a further contact in the same area pass without beginning its wave again.
    if (!area || std::exchange(isTriggered, true)) return;
    HideGo();
    // The map is sorted by code, so the walls close before the wave begins, and a guide comes
    // last.
    for (const auto& [code, value] : area->events) {
        switch (AreaEvent(code)) {
            case AreaEvent::Walls:
                for (const Ref<Node>& wall : engine::TheWorld().Roots()) {
                    for (const std::string_view name : typeParser::Split(value, ',')) {
                        const Ref<Node> found = wall->Find(name, true);
                        if (!found) continue;
                        found->SetActive(true);
                        // Remembered so that DoUnlockArea opens just what was closed here.
                        closedWalls.push_back(found);
                    }
                }
                break;
            case AreaEvent::Wave: waves->CreatMonsterWave(intParse(value)); break;
            case AreaEvent::Guide:
                if (IsFirstTime()) StaticFuns::StartNewGuide(intParse(value));
                break;
        }
    }
}

Ref<Node> SBattleControl::CreateMonster(int monsterID, engine::Vector3 place) {
    return waves->CreateMonster(monsterID, place);
}

void SBattleControl::MonsterDead(int monsterID) {
    // After the end of the map a late death must not unlock the last area a second time.
    if (isMapEnd) return;
    if (stepArea < areas.size()) {
        const auto target = areas[stepArea].targets.find(monsterID);
        // This may fall below 0 when more of a kind die than were asked for, hence the comparison
        // with <= 0 in CanUnlockArea.
        if (target != areas[stepArea].targets.end()) --target->second;
    }
    // The waves must hear of the death first, since rule 1 asks them whether all is over.
    waves->MonsterDead(monsterID);
    if (isTriggered && CanUnlockArea()) DoUnlockArea();
}

bool SBattleControl::CanUnlockArea() const {
    const Area* const area = CurArea();
    if (!area) return false;
    if (area->unlockRule == 1) return waves->IsOver();
    // Without targets all_of would be true and the area would open at the first death. With 7 at 0
    // and 9 at 2, two more of monster 9 have to die. Rules other than 1 and 2 don't unlock.
    return area->unlockRule == 2 && !area->targets.empty() &&
           std::ranges::all_of(area->targets, [](const auto& target) { return target.second <= 0; });
}

void SBattleControl::DoUnlockArea() {
    // With 3 areas, step 2 is the last; stepArea stays there, and the map ends instead.
    if (stepArea + 1 >= areas.size()) return CheckStepMap();
    ++stepArea;
    for (const Ref<Node>& wall : closedWalls) wall->SetActive(false);
    closedWalls.clear();
    InitAreaInfo();
}

// ---- hints

void SBattleControl::ShowGo() {
    isGoShown = true;
    // The caller must have made a place available: InitAreaInfo resets isTriggered for it, and
    // CheckStepMap sets the gate.
    const engine::Vector3 place = NextPlace()->Position();
    if (const Ref<Profession_Base> player = Player()) player->ShowDirection(place);
    StaticFuns::GetFightUIView().ShowAutoGo(place);
}

void SBattleControl::HideGo() {
    isGoShown = false;
    if (const Ref<Profession_Base> player = Player()) player->HideDirection();
    StaticFuns::GetFightUIView().HideAutoGo();
}
