// For testers who look at effects: a scene of theirs carries it where the effects shall stand.
#pragma once

#include <string>
#include <vector>

#include "engine/Declaration.h"
#include "engine/Math.h"

/// The keys 1, 2 and 3 make one of the effects each; a picture at the left edge may tell which.
class Controller : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<std::string> effects;  // templates
    std::string texture;
    engine::Vector2 textureSize{128, 128};

    void PerFrame() override;
    void PaintGui() override;
};
