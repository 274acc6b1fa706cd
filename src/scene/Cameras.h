// The cameras of the scenes, which follow the player each in its own way.
#pragma once

#include "engine/Camera.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Node.h"

/// The camera of a level, after that template: shadows fall as its map says, and nothing hides the player. Nothing when
/// there is no such template.
engine::Ref<engine::Node> MakeLevelCamera(const std::string& path);

/// Stays behind its target at a distance and a height, and turns after it.
class Camera_SmoothFollow : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<engine::Node> target;
    float distance = 10, height = 5;
    float heightDamping = 2, rotationDamping = 0;

    /// At once where it comes to rest, so that the first picture is no swoop.
    void StartBehind(const engine::Ref<engine::Node>& newTarget);

    void FirstFrame() override;
    void LateFrame() override;
};

/// Beside the one above: two fingers that are spread bring the camera closer for as long as they touch, and the wheel
/// until it is turned back.
class Camera_Finger : public engine::Behaviour {
public:
    engine::Ref<engine::Node> target;

    void PerFrame() override;
    void LateFrame() override;

private:
    void Roll(Camera_SmoothFollow& follow);

    float distance = 10;
    engine::Vector2 oldPosition1, oldPosition2;
    float nearness = 1;               // what the wheel leaves of the distance
    float farthest = 0, highest = 0;  // without the wheel
};

/// Circles around its target: a drag turns it and changes the height; two fingers, or the mouse with its right button,
/// change the distance.
class Camera_City : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<engine::Node> target;
    engine::Ref<engine::Node> rotateTarget;  // turned instead of the camera, which comes after
    float distance = 10, height = 5;
    float minScale = 0.2f, maxScale = 2;  // of the distance and the height at the start
    float rotateRatio = 1, heightRatio = 1;
    bool horizontalReverse = false, verticalReverse = false;  // the height's drag, and the turn's
    float heightDamping = 2, rotationDamping = 3, distanceDamping = 2;

    void FirstFrame() override;
    void PerFrame() override;
    void LateFrame() override;

private:
    void Drag(engine::Vector2 way);
    void Pinch(float fingers, bool begins);

    float originalDis = 0, originalHeight = 0, heightDisRate = 0, currentDistance = 0;
    float lastDis = 0;  // between two fingers
    engine::Vector2 last;
};

/// Hovers over a fight.
class CameraFollow : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<engine::Node> target;
    std::string followStyle = "smooth";  // keeps its tilt; lookat stays and turns; smoothOri does both
    float distance = 21, height = 15;
    float heightDamping = 2, damping = 6, allDamping = 2;
    bool smooth = true;  // lookat turns little by little
    engine::Vector3 shakeRange;

protected:
    explicit CameraFollow(bool shakesAlways) : shakesAlways(shakesAlways) {}
    void Step();

private:
    const bool shakesAlways;  // else not in the style "smooth"
};
/// After everybody has moved; effects may take its place for a while.
class Camera_Duplicate : public CameraFollow {
public:
    Camera_Duplicate() : CameraFollow(false) {}
    void LateFrame() override { Step(); }
};
/// While everybody moves.
class CameraFollowNew : public CameraFollow {
public:
    CameraFollowNew() : CameraFollow(true) {}
    void PerFrame() override { Step(); }
};

/// Turns its node to the main camera.
class Camera_Lookat : public engine::Behaviour {
public:
    void LateFrame() override { node.LookAt(engine::MainCamera()->node.Position()); }
};
