// Places its active children in rows, from left to right and downwards.
#pragma once

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

class UIGrid : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    int columns = 1;
    engine::Vector2 cell{200, 60};

    /// At once; it also happens by itself before drawing. Writes x and y only.
    void Reposition();
    void FirstFrame() override { Reposition(); }
    void LateFrame() override { Reposition(); }
};
