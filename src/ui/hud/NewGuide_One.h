// The first steps of a new avatar: a level that teaches him to fight, then the way to his first mission in the city.
#pragma once

#include "engine/Collider.h"
#include "engine/Node.h"

/// How far an avatar has come, kept on this computer.
namespace NewGuideFlag {

inline constexpr char NGFRDUP[] = "NGFRDUP", NGFRCITY[] = "NGFRCITY", NGPASS[] = "NGPASS";
inline constexpr int levelAhead = -1, levelDone = 1, cityAhead = 2, cityDone = 3, skipped = 4;

// Of the player's avatar, unless another one is named.

int Get(const char* flag);
void Set(const char* flag, int value, std::int64_t avatarID = 0);

}  // namespace NewGuideFlag

constexpr int tutorialLevel = 60001;

/// In that level: shows the controls one after the other, and lets nobody fail.
class NewGuide_One_Dup : public engine::Behaviour {
public:
    /// From the moment when the server lets the player in.
    static void Start();
    static engine::Ref<NewGuide_One_Dup> Instance();

    /// Asks whether he would rather skip all this.
    void ExitNewLevel();

    void Created() override;
    void SceneLoaded() override;
    void PerFrame() override;

private:
    void TakeOver(engine::Node& fight);
    void TakeResult(engine::Node& result);
    void NewGuideFuhuo();
    void PassNewGuide();
    void ToNext();

    bool isBegun = false, isOver = false;
};

/// A place of that level that explains something to whoever comes there, once. Its name ends with the trigger of the
/// tutorial's row: "x_90002".
class NewGuide_Triger : public engine::Behaviour {
public:
    void TriggerEnter(engine::Collider& other) override;

private:
    void DelayTeach();
};

/// In the city, once: points at the mission.
class NewGuide_One_City : public engine::Behaviour {
public:
    static void Start();

    void SceneLoaded() override;

private:
    void GuideListen();
    void ToNext();
};
