// Small components that scenes may use.
#pragma once

#include <string>

#include "engine/World.h"

/// Shows one model at a time on its first child, facing back to itself.
class Render_ToTexture : public engine::Behaviour {
public:
    static engine::Ref<Render_ToTexture> Instance();

    void RenderTo(const engine::Ref<engine::Node>& model);
    void Created() override;
};

/// Where tools keep a version and tables of their own.
namespace Path_Base {

std::string VersionPath();
std::string ExcelPath();

}  // namespace Path_Base

/// Takes its node away after three seconds.
class PointTest : public engine::Behaviour {
public:
    void FirstFrame() override { engine::Destroy(engine::Ref<engine::Node>(node), 3); }
};

/// Values of figures, for scenes that show them.
class PlayerConfig : public engine::Behaviour {
public:
    float HP = 0, ATK = 0, DEF = 0, SPD1 = 0, SPD2 = 0;
    engine::Ref<engine::Node> model;
};
class EnemysConfig : public engine::Behaviour {
public:
    float HP = 0, ATK = 0, DEF = 0, SPD1 = 0;
    engine::Ref<engine::Node> model;
};
