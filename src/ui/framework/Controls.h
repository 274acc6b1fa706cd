// Parts of a screen that can't be used now, or aren't there.
#pragma once

#include "data/Vip.h"
#include "engine/Node.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Cell.h"

namespace StaticFuns {

/// The light in which unusable parts show.
constexpr engine::Color GetDisableColor() { return {0.45f, 0.45f, 0.45f, 1}; }
void GrayImage(UIWidget& image, bool isRecovered);
/// With everything below: usable, or pale and without an answer to touches.
void EnableObject(const engine::Ref<engine::Node>& control, bool isEnabled);
/// Neither seen nor touched, while it keeps its place and goes on listening.
void ShowObject(const engine::Ref<engine::Node>& part, bool isShown);
/// Takes the colours out of the scene.
void GrayScreen(bool isGray);

}  // namespace StaticFuns

/// Fills a part VipMark: "VIP3" on the button of what only VIPs can do, until the player is one.
void ShowVipMark(const Cell& screen, std::string_view label, EVipWelfare welfare);
