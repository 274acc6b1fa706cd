// How bodies show that they are hit, that they come and that they go.
#pragma once

#include <memory>
#include <vector>

#include "engine/Node.h"
#include "engine/Renderer.h"

/// Jumps out of whoever was hurt; the value of the message "ShowDamage".
struct Damage {
    int amount;
    bool isCritical;
};

/// Whitens a body for a moment: all of it at once, then ever less.
class Ack_Material : public engine::Behaviour {
public:
    void GoHitCallBack();
    void RevMaterial();

    void PerFrame() override;
    void Disabled() override { RevMaterial(); }

private:
    struct Own {
        engine::Ref<engine::Renderer> part;
        std::shared_ptr<engine::Material> material;
    };
    std::vector<Own> own;  // while it flashes
    std::shared_ptr<engine::Material> flash;
    float age = 0;
};

/// Lets a body appear little by little, or fade out.
class Ack_Up : public engine::Behaviour {
public:
    float ChangeSpeed = 0.3f;  // parts a second
    bool ColorReverse = false;

    void FirstFrame() override { parts = node.GetAllBelow<engine::Renderer>(); }
    void PerFrame() override;

private:
    std::vector<engine::Ref<engine::Renderer>> parts;
    float progress = 0;
};
