// A screen with a player at it: what he does takes effect in the next frame, as in the game.
#pragma once

#include <gtest/gtest.h>

#include "engine/Collider.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        world.At(engine::Phase::Input, [this] { HandleTouches(input); });
        world.At(engine::Phase::Drawing, PlaceAll);
    }

    void Run(int frames = 1) {
        for (int frame = 0; frame < frames; ++frame) {
            input.BeginFrame();
            world.Frame(0.02);
        }
    }
    /// In units from the middle of the window.
    static engine::Vector2 At(float x, float y) { return {640 + x, 360 + y}; }
    void Drag(engine::Vector2 from, engine::Vector2 to) {
        input.Press(0, from);
        input.Move(0, to);
        input.Release(0);
        Run(3);
    }
    void Tap(engine::Vector2 place) { Drag(place, place); }

    /// Something that can be touched.
    static engine::Ref<engine::Node> Widget(const std::string& name, const engine::Ref<engine::Node>& parent,
                                            float width, float height) {
        const engine::Ref<engine::Node> node = engine::CreateNode(name, parent);
        const engine::Ref<UISprite> sprite = node->Add<UISprite>();
        sprite->width = width, sprite->height = height;
        node->Add<engine::BoxCollider>();
        return node;
    }
    static engine::Ref<engine::Node> Panel(const std::string& name, int depth) {
        const engine::Ref<engine::Node> node = engine::CreateNode(name);
        node->Add<UIPanel>()->depth = depth;
        return node;
    }

    engine::World world;
    engine::Input input;
    engine::Ref<UICamera> camera = engine::CreateNode("camera")->Add<UICamera>();
};

/// Counts the calls of a binding.
class Listener : public engine::Behaviour {
public:
    void Note() { ++calls; }
    int calls = 0;
};
