// The people of the town: some have missions, one keeps the gate to the levels, some only walk about.
#pragma once

#include "engine/Node.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIEvents.h"

/// A townsman with missions. Beside him stands a Data_Base with his row and his own id.
class Npc_Task : public engine::Behaviour, public INpc, public IClickable {
public:
    void FirstFrame() override;
    /// Talks to a player who is near, and lets one who is not walk up to him first.
    void OnClick() override;
    bool IsNear(const engine::Node& player) const;
    /// The player looks at whom he walks into.
    void TriggerEnter(engine::Collider& other) override;

    // The mark over his head: a mission can be taken on, is under way, or is done.

    void TaskStateUpdate(bool bAccetp, bool bEveryDay, bool bComplete);
    void HideTaskState();
    /// Nothing while he has none.
    engine::Ref<engine::Node> Mark() const;

private:
    engine::Ref<class UISprite> SpritTaskState;
    float nameWidth = 0;
};

/// The one at a gate: he shows the levels behind it.
class Npc_Send : public engine::Behaviour, public INpc, public IClickable {
public:
    int npcid() const override;
    void FirstFrame() override;
    void OnClick() override;
    /// The player walks into him. What others do opens nothing here, nor does coming back to where he stands.
    void TriggerEnter(engine::Collider& other) override;
};

namespace Factory_Npc {

/// One of that row, with what makes a townsman of him; nothing when there is no such row. Those of the city stand in
/// its scene.
engine::Ref<engine::Node> CreateNpc(int contentID, int instanceID);

}  // namespace Factory_Npc

/// Wanders about, with a rest at each place.
class Npc_AutoPath : public engine::Behaviour {
public:
    void FirstFrame() override { StartRoutine(&Npc_AutoPath::AutoPath); }

private:
    engine::Routine AutoPath();
};
