// What hangs over the heads of characters: names, life, marks. The plates are part of the screens, below all others.
#pragma once

#include <string>

#include "engine/Camera.h"
#include "engine/Node.h"
#include "toolkit/UICamera.h"

/// Keeps a plate over the head of a body. It goes with the body.
class Camera_NameFollow : public engine::Behaviour {
public:
    engine::Ref<engine::Node> FollowerTar;
    float UpOffset = 0.5f;

    void Enabled() override;
    void Disabled() override;
};

namespace NamePlate {

/// Once a frame, when everybody and the camera have moved. What would cover another name, a face in front or a part of
/// the screens moves up or aside, or down to the head; where there is no room above the head, it hides.
void PlaceAll();

/// A copy of Prefabs/NamePanel/KIND over the body, that far above its head; nothing for a body without one.
engine::Ref<engine::Node> CreateNameObj(const engine::Ref<engine::Node>& target, const std::string& kind,
                                        float upOffset = 0.5f);

/// Where the screens show the body's face, for what points at it; out of sight when it is behind the camera.
engine::Vector3 PlaceOfFace(const engine::Ref<engine::Node>& target);

/// What players have over their heads: the name, the badge of their honours, and their title.
engine::Ref<engine::Node> CreatePlayerName(const engine::Ref<engine::Node>& target, const std::string& name, int honor,
                                           const std::string& title = "");

/// Makes room for a wing below the plates, or takes it back.
void FixNameHeadPos(const engine::Ref<engine::Node>& target, bool isRaised);

}  // namespace NamePlate
