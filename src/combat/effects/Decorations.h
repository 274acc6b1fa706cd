// Small motions of effects and scenery, which models and scenes carry: nothing else knows them.
#pragma once

#include <string>
#include <vector>

#include "engine/Node.h"
#include "engine/Renderer.h"
#include "scene/Data_Body.h"

/// Turns all the time, so many degrees a second about each axis.
class RotateSelf : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float rotationSpeedX = 90, rotationSpeedY = 0, rotationSpeedZ = 0;
    void PerFrame() override;
};

/// Goes up and down about its place.
class Float : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float height = 0.2f, speed = 5;
    void FirstFrame() override;
    void PerFrame() override;

private:
    float originalPosition = 0, phase = 0;
};

/// Grows from nothing to its size while it spins ever slower.
class Ack_Rot : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float speed = 0.4f;              // parts a second
    float MaxRot = 100, MinRot = 0;  // degrees in a sixtieth of a second
    void FirstFrame() override;
    void PerFrame() override;

private:
    float fScale = 1, progress = 0;
};

/// Keeps its back to the camera.
class Billboard : public engine::Behaviour {
public:
    void LateFrame() override;
};

class LightFlicker : public engine::Behaviour {
public:
    void PerFrame() override;
};

/// A flash that dies down: the light on the child "ExploLight". It goes after five seconds.
class Explosion : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    bool isTurned = false;  // to any side
    void FirstFrame() override;
    void PerFrame() override;
};

/// Becomes something else when a collider with that tag touches it.
class DamageHitActive : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    std::string explosiveObject, TagDamage;  // a template
    void TriggerEnter(engine::Collider& other) override;
};

/// Hides its node so many seconds after each time that it is shown.
class DeactiveTimer : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float deactiveTime = 0;
    void Enabled() override;

private:
    void DeactiveCB() { node.SetActive(false); }
};

/// Destroys its node after so many seconds.
class DestroyTimer : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float destroyTime = 4;
    void FirstFrame() override;
};

/// Rises, fades, and is gone after a second.
class BloodReduceShowEffect : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    engine::Color color;
    void PerFrame() override;

private:
    float age = 0;
};

/// Shifts the picture of its material once.
class ShiftUV : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    bool random_U = false, random_V = false;  // by any part of it
    float U_Offset = 0, V_Offset = 0;
    void Created() override;
};

/// Changes a property of its material with time: a number or a colour that goes through the values again and again, or
/// "_MainTex", whose picture is shifted or stretched. Where several on a node change the same, numbers and ways add up,
/// and colours are mixed.
class MaterialMotion : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    std::string property = "_MainTex", texture = "scroll";  // or scale
    engine::Vector2 way{1, 0};                              // of the picture, in each round
    float speed = 0.5f;                                     // rounds a second
    std::vector<float> values;                              // without any, a round goes from 0 to 1
    std::vector<engine::Color> colors;
    float random = 0;  // it begins anywhere in that part of a round
    void FirstFrame() override;
    void PerFrame() override;

private:
    float Time() const;
    float Value() const;

    float start = 0;
    engine::Vector2 place;  // of the picture, before any motion
};

/// On a camera: an arrow over everybody of that tag, and at the edge of the screen for whoever is beyond it.
class RadarArrows : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    std::string tagToFind = "Enemy";
    std::string arrow = "→";              // a sign that points to the right
    float size = 30, distanceAbove = 20;  // in pixels, and in units of the world
    float hoverAngle = 270;               // where it hovers, and points from; 270: above
    float blindSpot = 0.5f;               // that part of the screen shows nobody who is behind it
    bool hoverOnScreen = true;
    void FirstFrame() override;
    void PaintGui() override;

private:
    bool errorless = false;
};

/// Lets something be found by its row and its own id.
class Data_Equip : public Data_Base {};

/// Lies where the pointer is, and tells the scripts beside it "CastSpell" with a point that was tapped.
class AoEMouseTarget : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    float YOffset = 10;
    void PerFrame() override;
};

/// Shows a model that does something again and again, with effects on its limbs. Beside a Camera_City, that follows it.
class ActionEffect : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    std::string model, action;                     // a template, and its clip
    std::vector<std::string> effect, effectPoint;  // templates, each on a limb
    float beginTime = 0, interval = 0;             // before the first time, and from one to the next; 0: never
    bool loop = true;
    void FirstFrame() override;

private:
    void Do();

    engine::Ref<engine::Node> modelObj;
    std::vector<engine::Ref<engine::Node>> effectObj;
};

/// Shows a model that does one thing after another, each with a sound.
class ActionSound : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    std::string model;
    std::vector<std::string> action, audio;
    float beginTime = 0, interval = 0;  // before the first clip, and after each
    bool Loop = false;
    void FirstFrame() override;

private:
    void Do();

    engine::Ref<engine::Node> modelObj;
    std::size_t ptr = 0;  // of the next clip
};

/// Makes all of these known to templates.
void RegisterDecorations();
