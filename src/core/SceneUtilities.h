// Small components that scenes may carry.
#pragma once

#include "engine/Declaration.h"
#include "engine/World.h"

/// Shows one model at a time on its first child, facing back to itself.
class Render_ToTexture : public engine::Behaviour {
public:
    static engine::Ref<Render_ToTexture> Instance();

    void RenderTo(const engine::Ref<engine::Node>& model);
    void Created() override;
};

/// Takes its node away after three seconds.
class PointTest : public engine::Behaviour {
public:
    void FirstFrame() override { engine::Destroy(engine::Ref<engine::Node>(node), 3); }
};

/// What a figure is worth, for scenes that show one.
class FigureConfig : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    float HP = 0, ATK = 0, DEF = 0, SPD1 = 0;
    engine::Ref<engine::Node> model;
};
class EnemysConfig : public FigureConfig {};
class PlayerConfig : public FigureConfig {
public:
    static void Declare(engine::Declaration& declare);

    float SPD2 = 0;
};
