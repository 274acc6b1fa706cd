// Brings the monsters of an area, wave after wave: each group one by one, as long as not too many are alive.
#pragma once

#include <vector>

#include "data/Levels.h"
#include "engine/Node.h"

class MonsterWaves : public engine::Behaviour {
public:
    /// Begins the first wave of that row.
    void CreatMonsterWave(int waveID);
    /// No more come.
    void StopInvokeCreateMonster() { Cancel(&MonsterWaves::CreateSubMonster); }
    /// With nobody left of an earlier map.
    void Clear();

    /// At the place, as strong as this area asks for; it counts until it dies. Nothing for an unknown one.
    engine::Ref<engine::Node> CreateMonster(int monsterID, engine::Vector3 place);
    /// Counts it, and begins the next wave when it is time.
    void MonsterDead(int monsterID);

    /// The last wave has come, and all of it is dead.
    bool IsOver() const;

private:
    struct Group {
        int monsterID, count, most;  // in all, and at once
        int out = 0, dead = 0;
    };
    const LevelCStruct* Row() const { return TemplateLevelC::Instance().GetLevelCByID(waveID); }
    void Begin(int number);
    void CreateSubMonster(std::size_t group);
    bool IsDead(const Group& group) const { return group.dead >= group.count; }
    bool IsNextDue() const;

    int waveID = 0, stepMonster = 0;  // the row, and which of its waves
    std::vector<Group> groups;
    std::vector<std::vector<engine::Vector3>> bornPoints;
    std::size_t lastRdm = std::size_t(-1);  // where the last one was born
    int allAliveMonsterNum = 0;
};
