// The arena: a duel that the server has decided. Two fighters walk up to each other, do one after the other what was
// recorded of them, and one of them falls.
#pragma once

#include <vector>

#include "engine/Declaration.h"
#include "engine/Node.h"

class Level_PvP;
class UI_ArenaPlay;
struct GCPvpBehaviorSessionNotify;
struct PvpAvatarInfo;

/// What a fighter does or deals, in this order. It is played once more when nobody has fallen by then.
template <class T>
class Recorded {
public:
    /// Nothing when it is over.
    const T* Next() const { return next < 2 * all.size() ? &all[next % all.size()] : nullptr; }
    const T* Take() {
        const T* const taken = Next();
        if (taken) ++next;
        return taken;
    }

    std::vector<T> all;

private:
    std::size_t next = 0;
};

struct RecordedBlow {
    std::int64_t target;
    int damage;
    bool isCritical;
};

class PVP_Player : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    void Take(const PvpAvatarInfo& info, const GCPvpBehaviorSessionNotify& record);

    std::int64_t instanceId = 0;  // of the avatar
    bool isMine = false, isWinner = false;
    int maxHp = 0, curHp = 0;
    int restHp = 0;  // that he ends the duel with
    Recorded<int> skills;
    Recorded<RecordedBlow> blows;
    engine::Ref<Level_PvP> duel;

private:
    /// His skills tell of each of their blows.
    void StepCallBack();
};

class Level_PvP : public engine::Behaviour {
public:
    /// Goes to the arena with that duel.
    static void Watch(const GCPvpBehaviorSessionNotify& duel);

    void Created() override;
    void Hit(const RecordedBlow& blow);

private:
    void CreateFighter(const PvpAvatarInfo& info, const GCPvpBehaviorSessionNotify& duel);
    engine::Routine Play();
    bool GoOn();
    void SetLife(PVP_Player& fighter, int life);
    void End();
    void ShowResult();
    void Leave();

    std::vector<engine::Ref<PVP_Player>> fighters;
    engine::Ref<UI_ArenaPlay> screen;
};
