// From the avatars into the world.
#pragma once

#include <cstdint>

#include "core/Events.h"
#include "ui/framework/UI_Base.h"

/// Base of the screens from which the player enters.
class EnterWorld : public UI_Base {
public:
    /// With which the next start begins; -1 for none.
    static std::int64_t LastAvatar();
    static void SaveCurAvatar(std::int64_t avatarID);

protected:
    void ListenForEntry();

private:
    void OnComeInLevel(const ComeInCityEvent& event);
    void EnterLevelCb(bool isLetIn);
    void WaitForLevel();
    void GoToCity();
};
