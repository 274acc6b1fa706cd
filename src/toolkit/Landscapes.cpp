#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"
#include "toolkit/Drawings.h"

void Theme::DrawLandscape(engine::Canvas& canvas, const std::string& scene, engine::Rect place, engine::Color tint) {
    canvas.Painted(place, scene, tint, [&](engine::Canvas& picture, engine::Vector2 size) {
        const engine::Ref<engine::Node> original = engine::LoadTemplate("Scenes/" + scene);
        const engine::Ref<engine::Camera> eye = original ? original->GetBelow<engine::Camera>(true) : nullptr;
        if (!eye) return engine::log::Error("\"{}\" is no scene with a camera for its picture", scene);
        eye->cullingMask &= ~engine::LayerMask("Barrier");
        engine::PaintPlace(picture, *original, *eye, size);
    });
}
