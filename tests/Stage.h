// A scene for tests: the game's tables and components, a floor of 100 by 100 units, and the root of all screens.
#pragma once

#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "engine/Collider.h"
#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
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
        const Node floor = engine::CreateNode("floor");
        floor->layer = engine::Layer("Floor");
        floor->Add<engine::BoxCollider>()->size = {100, 1, 100};
        floor->localPosition.y = -0.5f;
        screens->Add<UI_ParentObj>();
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) world.Frame(0.02);
    }

    engine::World world;
    const engine::Ref<Data_SceneObjs> registry = engine::CreateNode("Data_Scene")->Add<Data_SceneObjs>();
    const Node screens = engine::CreateNode("UIParent");
};
