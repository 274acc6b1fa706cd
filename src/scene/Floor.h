// The ground: where it lies, and taps on it.
#pragma once

#include <optional>

#include "engine/Node.h"
#include "toolkit/UIEvents.h"

namespace StaticFuns {

/// Below the place, or a little above it; nothing where there is no ground.
std::optional<engine::Vector3> GetFloorPoint(engine::Vector3 place);

}  // namespace StaticFuns

/// On all ground that can be walked: tells the player's character which point was tapped, with the messages
/// "ClickFloor" and "DoubleClickFloor".
class Input_Floor : public engine::Behaviour, public IClickable, public IDoubleClickable {
public:
    void OnClick() override { Tell("ClickFloor"); }
    void OnDoubleClick() override { Tell("DoubleClickFloor"); }

private:
    void Tell(const char* message);
};
