// The numbers that jump out of whom was hit.
#pragma once

#include <string>

#include "engine/Node.h"

class UILabel;

namespace Factory_Num {

/// Over the head of the target; nothing where that has no head.
engine::Ref<engine::Node> CreateNum(const engine::Node& target, const std::string& text, bool isCritical);

}  // namespace Factory_Num

/// Stays at its place of the world, rises and fades.
class UI_Fight_Num : public engine::Behaviour {
public:
    void Begin(const engine::Ref<UILabel>& text, engine::Vector3 from);

    void LateFrame() override;

private:
    engine::Ref<UILabel> label;
    engine::Vector3 place;
    float aside = 0;  // each goes another way, so that quick blows can be read
    float age = 0;
};
