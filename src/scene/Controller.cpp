/*
 * Polls the number keys each frame and attaches the matching effect template at the place and turn
 * of its own node; the picture is painted separately.
 */
#include "scene/Controller.h"

#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/World.h"

void Controller::Declare(engine::Declaration& declare) {
    declare.Field("effects", &Controller::effects);
    declare.Field("texture", &Controller::texture);
    declare.Field("textureSize", &Controller::textureSize);
}

void Controller::PerFrame() {
    constexpr const char* keys[] = {"1", "2", "3"};
    // The shorter list sets the limit: with five templates only the first three have a key, and
    // with two the key 3 does nothing.
    for (std::size_t i = 0; i < std::min(effects.size(), std::size(keys)); ++i) {
        if (!engine::TheInput().WasPressed(keys[i])) continue;
        const engine::Ref<engine::Node> effect = engine::Attach(effects[i], {});
        if (!effect) continue;
        effect->SetPosition(node.Position());
        effect->SetRotation(node.Rotation());
    }
}

void Controller::PaintGui() {
    if (!texture.empty()) engine::Gui::Picture({0, 440, textureSize.x, textureSize.y}, texture);
}
