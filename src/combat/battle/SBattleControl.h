// Runs a level, from the moment when the server lets the player in until he leaves: its maps one after the other, the
// areas of each with their walls and monsters, and how it ends. It lives beside the scenes, and ends with the first one
// that isn't of its level.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "combat/battle/MonsterWaves.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "engine/Node.h"

/// What the screen of results shows.
class Data_LevelPoints : public engine::Behaviour {
public:
    bool IsFailed = false;
    int Stars = 0, AckNum = 0;  // 0 to 3, and the best combo
    float UseTime = 0;          // seconds
    float KillNum = 0;          // of his life, how many per cent are left
    int Exp = 0, Money = 0, SkillPoints = 0;
    std::vector<std::pair<int, int>> Items;  // that it brings besides, and how many
};

/// How well somebody did who has so much life left and took so many seconds.
int StarsFor(const LevelAStruct& level, int life, int seconds);

class SBattleControl : public engine::Behaviour {
public:
    /// Made when there is none.
    static SBattleControl& GetInstance();
    /// Nothing outside of levels.
    static engine::Ref<SBattleControl> Running();

    // The way in.

    /// The server has let the player into AClientApis::curLevelID.
    void EnterLevel();
    /// On each map, when the player stands at its start.
    void LevelBegin();
    void ShowNeededGuide();
    /// The player spreads his wings, unless a fight goes on.
    void StartFlyAfterBattle() const;

    const LevelAStruct* LevelA() const { return TemplateLevelA::Instance().GetLevelAByID(levelID); }
    const LevelBStruct* LevelB() const;
    int StepMap() const { return stepMap; }
    const LevelMapStruct* Map() const;  // this one
    /// Loads its scene; false when there is none.
    bool EneterMap() const;
    LvSubType LvType() const;
    void SetAckNum(int combo) { bestCombo = std::max(bestCombo, combo); }

    // Areas. In each, whoever comes to its trigger closes the walls behind him and wakes its monsters.

    void OnTriggerCube();
    /// Where the player goes next: to the trigger of the area at hand, or to the gate behind the last one. Nothing
    /// while a fight goes on.
    engine::Ref<engine::Node> NextPlace() const;
    bool IsGoShown() const { return isGoShown; }

    engine::Ref<engine::Node> CreateMonster(int monsterID, engine::Vector3 place);
    void MonsterDead(int monsterID);

    // How it ends. The server is told, and its answer leads on.

    void PlayerDead();
    void CountdownFail();
    void PlayerRevive();
    void ClaimRewards() { EndLevel(stars, Request::SucessExit); }  // for a victory whose answer was lost
    void ExitLevel();                                              // from the results
    void ExitLevelFail();                                          // after a defeat, or when the world boss is gone
    void ExitLevelInterrupt();                                     // in the middle
    void OnceMore();
    /// Back to the city.
    void DoExitLevel();

    /// What the answer to the end of the level is for.
    enum class Request { None, SucessExit, FailExit, InterruptExit, OnceMoreExit, SuccessExitEvilTreasure };
    Request TakeRequest() { return std::exchange(request, Request::None); }
    void DoOnceMore();
    void EvilTreasureEnd(int money);
    int Stars() const { return stars; }  // 0 until he has won

    void Created() override;
    void SceneLoaded() override;
    void Removed() override;

private:
    struct Area {
        engine::Ref<engine::Node> trigger;
        std::map<int, std::string> events;  // by code, with its parameter
        int unlockRule = 0;
        std::map<int, int> targets;  // for rule 2: how many of each monster are still to die
    };
    enum class AreaEvent { Walls = 1, Wave = 2, Guide = 5 };

    const LevelCubeStruct* Areas() const;
    const Area* CurArea() const { return stepArea < areas.size() ? &areas[stepArea] : nullptr; }
    bool ReadAreas();
    void GetTrigger();
    void InitAreaInfo();
    bool CanUnlockArea() const;
    void DoUnlockArea();
    void CheckStepMap();
    bool IsFirstTime() const;
    void ShowGo();
    void HideGo();

    void CalReward();
    void CameraRecover();
    void DoFail();
    void ShowSuccess(int money);
    engine::Ref<Data_LevelPoints> ShowResult(int withStars, bool failed);
    void EndLevel(int withStars, Request why);

    int levelID = 0, stepMap = 0;
    std::vector<Area> areas;  // of this map
    std::size_t stepArea = 0;
    std::vector<engine::Ref<engine::Node>> closedWalls;
    bool isTriggered = false, isGoShown = false;
    engine::Ref<engine::Node> gate;  // to the next map
    bool isMapEnd = false;
    bool isLastOver = false;  // the last fight of all is won, or the time is up: whoever is revived has won
    engine::Ref<MonsterWaves> waves;

    double levelBeginTime = 0;  // in real time
    int bestCombo = 0, stars = 0;
    Request request = Request::None;
    bool isFailed = false;
    float timeScale = 1;  // as it was before
};
