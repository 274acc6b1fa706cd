// Where a model stands on a screen:
//
//     <node name="Avatar" stage="268 352" position="0 -108 0" scale="150 150 150"/>
//
// It looks at the player, and is as large as the layout says, or as its hat and wings have room on the stage.
#pragma once

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

class UIFigure : public engine::Component {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("stage", &UIFigure::stage); }

    void Created() override;
    void LateFrame() override;

private:
    engine::Vector2 stage;  // its width, and its height above the feet
    engine::Vector3 scale;  // as the layout has it
    std::size_t parts = 0;  // of the model: with others, it is measured anew
    engine::Vector2 reach;  // how far it came so far, to the sides and upwards, at that scale
};
