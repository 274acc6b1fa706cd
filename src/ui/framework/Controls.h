// Parts of a screen that can't be used now, or aren't there.
#pragma once

#include "engine/Node.h"

namespace StaticFuns {

/// With everything below: usable, or pale and without an answer to touches.
void EnableObject(const engine::Ref<engine::Node>& control, bool isEnabled);
/// Neither seen nor touched, while it keeps its place and goes on listening.
void ShowObject(const engine::Ref<engine::Node>& part, bool isShown);
/// Takes the colours out of the scene.
void GrayScreen(bool isGray);

}  // namespace StaticFuns
