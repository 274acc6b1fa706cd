// A scene for tests that runs as the game does: its tables and components, a floor of 100 by 100 units, the root of all
// screens, and a finger.
#pragma once

#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "engine/Collider.h"
#include "engine/Content.h"
#include "engine/Input.h"
#include "engine/Layers.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
#include "toolkit/UICamera.h"
#include "ui/framework/UI_Base.h"

class Stage : public testing::Test {
protected:
    using Node = engine::Ref<engine::Node>;

    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
        RegisterGame();
    }
    Stage() {
        JoinFrames(world);
        const Node floor = engine::CreateNode("floor");
        floor->layer = engine::Layer("Floor");
        floor->Add<engine::BoxCollider>()->size = {100, 1, 100};
        floor->localPosition.y = -0.5f;
        screens->layer = engine::Layer("GUI");
        screens->Add<UI_ParentObj>();
        screens->localPosition = eye->node.localPosition = {1000, 1000, 1000};
        eye->cullingMask = engine::LayerMask("GUI");
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) world.Frame(0.02);
    }
    /// In the middle of the widget, whatever lies there.
    void Tap(const Node& widget) {
        engine::TheInput().Press(0, eye->PlaceOf(*widget));
        engine::TheInput().Release(0);
        Run(0.1f);
    }

    engine::World world;
    const engine::Ref<Data_SceneObjs> registry = engine::CreateNode("Data_Scene")->Add<Data_SceneObjs>();
    const Node screens = engine::CreateNode("UIParent");
    const engine::Ref<UICamera> eye = engine::CreateNode("2DCamera")->Add<UICamera>();
};
