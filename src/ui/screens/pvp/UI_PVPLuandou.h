// After the melee: who has won how often, and what it has brought the player. The scene knows the way back.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PVPLuandou : public UI_Base {
public:
    void Show(const GCRobberRewardInform& result);
    void OnShare();

    void FirstFrame() override;
};

namespace StaticFuns {

/// There is no service yet to share a result with. Until then the log tells where its window would open: at the button,
/// or in the middle.
void ShareResult(const engine::Ref<engine::Node>& button);

}  // namespace StaticFuns
