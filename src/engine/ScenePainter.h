// Draws bodies, which are coloured solids, and particles. Limbs swing as the clip of their model says. All of this is
// picture only; nothing in the game sees it.
#pragma once

#include <vector>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Node.h"
#include "engine/Renderer.h"

namespace engine {

/// The whole scene, as that camera sees it; without what will be hidden, in pixels of the canvas.
void PaintScene(Canvas& canvas, const Camera& camera, Rect hidden = {});

/// A scene that is only a template, into a picture of that size.
void PaintPlace(Canvas& canvas, const Node& place, const Camera& camera, Vector2 size);

/// Models between the widgets of a screen, seen from the front: one unit of the world is that many pixels.
void PaintModels(Canvas& canvas, const std::vector<Ref<Renderer>>& models, Vector3 eye, Vector2 middle, float pixels);

}  // namespace engine
