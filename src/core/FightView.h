// What a fight shows on the battle's screen. Characters, skills and monsters stand in folders before that screen, so
// they tell it here; the screen's component derives from this.
#pragma once

#include <string>

#include "engine/Node.h"

class IFightView {
public:
    virtual ~IFightView() = default;

    /// The player's life, as a part of the whole.
    virtual void SetPlayerBlood(float) {}
    /// He has more or less mana: the bar, and the skills that it is enough for.
    virtual void SetMP() {}
    /// He has landed one more hit.
    virtual void Hits() {}
    virtual void StopAutoBattle() {}
    /// Begins the skill if its user has the mana for it and it is ready; false otherwise.
    virtual bool OnUseSkill(int /*skillID*/, engine::Node& /*player*/) { return false; }

    virtual void ShowBoss(const std::string& /*name*/, float /*left*/, float /*whole*/) {}
    virtual void SetBossBlood(float /*left*/, float /*whole*/) {}

    /// An arrow to where the next fight is.
    virtual void ShowAutoGo(engine::Vector3) {}
    virtual void HideAutoGo() {}
};

namespace StaticFuns {

/// That of the open screen; without one, a view that shows nothing.
IFightView& GetFightUIView();

}  // namespace StaticFuns
