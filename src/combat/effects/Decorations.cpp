/*
 * Gives nodes small self-contained behaviours: spinning, bobbing, fading, timed hiding and
 * destroying, moving materials, screen arrows, and models that act on a schedule. Each class names
 * its adjustable fields in Declare, takes its starting state in FirstFrame, Created or Enabled,
 * and then works from PerFrame or from delayed calls. They hardly touch each other; only
 * MaterialMotion looks for others of its kind on the same node. RegisterDecorations hands the
 * types to the engine.
 */
#include "combat/effects/Decorations.h"

#include <cmath>

#include "core/ApiRandom.h"
#include "core/SoundPlayer.h"
#include "engine/Application.h"
#include "engine/Camera.h"
#include "engine/ClipPlayer.h"
#include "engine/Collider.h"
#include "engine/Declaration.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "scene/Cameras.h"

using engine::Declaration;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

float Delta() { return engine::Time().delta; }
float Now() { return float(engine::Time().time); }

/// The value of a list that begins anew after its end, at a time in rounds.
template <class Value>
Value Between(const std::vector<Value>& values, float time) {
    // With four values, time 2.625 leaves 0.625 of a round, so place is 2.5: halfway between
    // values[2] and values[3]. At 0.9 it is 3.6, and the last value blends back into the first.
    // The list must not be empty; callers check that.
    const float place = (time - std::floor(time)) * float(values.size());
    // For a time just below zero the fraction can round up to 1, which would point past the end.
    const std::size_t index = std::min(std::size_t(place), values.size() - 1);
    return engine::Lerp(values[index], values[(index + 1) % values.size()], place - float(index));
}

}  // namespace

// The field names are strings of their own: "x" stands for rotationSpeedX, and renaming the member
// leaves it as it is.
void RotateSelf::Declare(Declaration& declare) {
    declare.Field("x", &RotateSelf::rotationSpeedX);
    declare.Field("y", &RotateSelf::rotationSpeedY);
    declare.Field("z", &RotateSelf::rotationSpeedZ);
}
void RotateSelf::PerFrame() {
    const Vector3 degrees = Vector3{rotationSpeedX, rotationSpeedY, rotationSpeedZ} * Delta();
    // The step is multiplied on the right, so it turns about the node's own axes as they stand
    // now.
    node.localRotation = node.localRotation * Quaternion::Euler(degrees);
}

void Float::Declare(Declaration& declare) {
    declare.Field("height", &Float::height);
    declare.Field("speed", &Float::speed);
}
void Float::FirstFrame() {
    originalPosition = node.localPosition.y;
    // Up to a second of head start, so that several of them do not bob in step.
    phase = ApiRandom::Instance().Range(0, 1);
}
// The height is the whole way from bottom to top: 0.2 gives 0.1 to either side of the original
// position.
void Float::PerFrame() { node.localPosition.y = originalPosition + std::sin((Now() + phase) * speed) * height * 0.5f; }

void Ack_Rot::Declare(Declaration& declare) {
    declare.Field("speed", &Ack_Rot::speed);
    declare.Field("MaxRot", &Ack_Rot::MaxRot);
    declare.Field("MinRot", &Ack_Rot::MinRot);
}
void Ack_Rot::FirstFrame() { fScale = node.localScale.x; }
void Ack_Rot::PerFrame() {
    // At a speed of 0.4 it is full grown after 2.5 seconds.
    progress = std::min(progress + Delta() * speed, 1.f);
    // The factor 60 turns degrees per sixtieth of a second into degrees per second: 100 begins at
    // 6000 a second, is 3000 halfway, and reaches MinRot at the end.
    const float degrees = engine::Lerp(MaxRot, MinRot, progress) * 60 * Delta(), scale = fScale * progress;
    node.localRotation = node.localRotation * Quaternion::Euler({0, degrees, 0});
    node.localScale = {scale, scale, scale};
    // Removes only this component; the node stays at the scale it had along x, on all axes.
    if (progress >= 1) engine::Destroy(Ref<Component>(*this));
}

void Billboard::LateFrame() {
    const Ref<engine::Camera> camera = engine::MainCamera();
    // It is turned against the camera's direction, not towards its position, so all billboards
    // stand parallel. What lies behind the camera is left as it is.
    if (camera && camera->node.ToLocal(node.Position()).z >= 0) node.SetForward(camera->node.Forward() * -1);
}

void LightFlicker::PerFrame() {
    const Vector3 place = node.Position();
    // The position goes into both waves, so lights in different places flicker out of step.
    const float wave = std::sin(place.x + Now() * 15.58213f) + std::sin(place.y + Now() * 6.4624f);
    // The wave runs from -2 to 2, which becomes 0 to 1, and so the intensity stays between 1.5 and
    // 1.85.
    node.Get<engine::Light>()->intensity = (wave * 0.25f + 0.5f) * 0.35f + 1.5f;
}

void Explosion::Declare(Declaration& declare) { declare.Field("isTurned", &Explosion::isTurned); }
void Explosion::FirstFrame() {
    if (isTurned) node.SetEulerAngles({0, float(ApiRandom::Instance().Next(360)), 0});
    engine::Destroy(Ref<engine::Node>(node), 5);
}
void Explosion::PerFrame() {
    const Ref<engine::Node> child = node.At("ExploLight");
    const Ref<engine::Light> light = child ? child->Get<engine::Light>() : nullptr;
    // The range shrinks by 6.5 a second and stops at zero: a light of range 13 is out after two
    // seconds.
    if (light) light->range = std::max(light->range - 6.5f * Delta(), 0.f);
}

void DamageHitActive::Declare(Declaration& declare) {
    declare.Field("explosiveObject", &DamageHitActive::explosiveObject);
    declare.Field("TagDamage", &DamageHitActive::TagDamage);
}
void DamageHitActive::TriggerEnter(engine::Collider& other) {
    if (other.node.tag != TagDamage) return;
    const Ref<engine::Node> original = explosiveObject.empty() ? nullptr : engine::LoadTemplate(explosiveObject);
    if (original) {
        const Ref<engine::Node> made = Instantiate(original);
        made->SetPosition(node.Position());
        made->SetRotation(node.Rotation());
    }
    // The node goes even when there is no template to put in its place.
    engine::Destroy(Ref<engine::Node>(node));
}

void DeactiveTimer::Declare(Declaration& declare) { declare.Field("deactiveTime", &DeactiveTimer::deactiveTime); }
void DeactiveTimer::Enabled() {
    // Without this, a timer left from an earlier showing could hide the node too soon. A time of
    // zero or less leaves it shown.
    Cancel(&DeactiveTimer::DeactiveCB);
    if (deactiveTime > 0) After(deactiveTime, &DeactiveTimer::DeactiveCB);
}

void DestroyTimer::Declare(Declaration& declare) { declare.Field("destroyTime", &DestroyTimer::destroyTime); }
void DestroyTimer::FirstFrame() { engine::Destroy(Ref<engine::Node>(node), destroyTime); }

void BloodReduceShowEffect::Declare(Declaration& declare) { declare.Field("color", &BloodReduceShowEffect::color); }
void BloodReduceShowEffect::PerFrame() {
    constexpr float fast = 0.6f;
    age += Delta();
    if (age > 1) return engine::Destroy(Ref<engine::Node>(node));
    node.localPosition.y += (age < fast ? 6 : 3) * Delta();
    // Fully opaque for the first 0.6 seconds, then fading by 2 a second: 0.6 at an age of 0.8, and
    // 0.2 when it is destroyed.
    color.a = 1 - 2 * std::max(age - fast, 0.f);
    node.Get<engine::Renderer>()->OwnMaterial().SetColor(color);
}

void ShiftUV::Declare(Declaration& declare) {
    declare.Field("random_U", &ShiftUV::random_U);
    declare.Field("random_V", &ShiftUV::random_V);
    declare.Field("U_Offset", &ShiftUV::U_Offset);
    declare.Field("V_Offset", &ShiftUV::V_Offset);
}
void ShiftUV::Created() {
    const auto shift = [](bool isRandom, float offset) {
        return isRandom ? ApiRandom::Instance().Range(0, 1) : offset;
    };
    engine::Vector2& place = node.Get<engine::Renderer>()->OwnMaterial().textureOffset;
    // Added to the offset that the material already has; each axis is random or fixed on its own.
    place = place + engine::Vector2{shift(random_U, U_Offset), shift(random_V, V_Offset)};
}

void MaterialMotion::Declare(Declaration& declare) {
    declare.Field("property", &MaterialMotion::property);
    declare.Field("texture", &MaterialMotion::texture);
    declare.Field("way", &MaterialMotion::way);
    declare.Field("speed", &MaterialMotion::speed);
    declare.Field("values", &MaterialMotion::values);
    declare.Field("colors", &MaterialMotion::colors);
    declare.Field("random", &MaterialMotion::random);
}
void MaterialMotion::FirstFrame() {
    start = ApiRandom::Instance().Range(0, 1) * random;
    // PerFrame sets the offset anew from this place each time, so the shifts do not pile up.
    place = node.Get<engine::Renderer>()->OwnMaterial().textureOffset;
}
float MaterialMotion::Time() const { return start + Now() * speed; }
// Without values this is the part after the point: 2.3 gives 0.3. With a negative speed it gives
// -0.3, so the motion runs backwards.
float MaterialMotion::Value() const { return values.empty() ? Time() - std::trunc(Time()) : Between(values, Time()); }

/// The first of those that change the same does it for all of them.
void MaterialMotion::PerFrame() {
    // Keeps those that share property, texture and the use of colours. This one is among them, so
    // front() has something to return, and only the first goes on to write to the material.
    std::vector<Ref<MaterialMotion>> all = node.GetAll<MaterialMotion>();
    std::erase_if(all, [&](const Ref<MaterialMotion>& each) {
        return each->property != property || each->texture != texture || each->colors.empty() != colors.empty();
    });
    if (all.front() != *this) return;
    engine::Color mixed;
    engine::Vector2 moved;
    float sum = 0;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const MaterialMotion& each = *all[i];
        // The weights 1, 1/2, 1/3 make a running mean: the first colour replaces the blank one,
        // and after the third each has an equal share.
        if (!colors.empty()) mixed = engine::Lerp(mixed, Between(each.colors, each.Time()), 1 / float(i + 1));
        moved = moved + each.way * each.Value();
        sum += each.Value();
    }
    engine::Material& material = node.Get<engine::Renderer>()->OwnMaterial();
    if (!colors.empty()) {
        material.SetColor(mixed, property);
    } else if (property != "_MainTex") {
        material.SetFloat(property, sum);
    } else if (texture == "scale") {
        material.textureScale = moved;
    } else {
        // Whole rounds are dropped, so a sum of 2.25 shifts by 0.25. The scale above is set as it
        // is.
        material.textureOffset = place + engine::Vector2{moved.x - std::trunc(moved.x), moved.y - std::trunc(moved.y)};
    }
}

void RadarArrows::Declare(Declaration& declare) {
    declare.Field("tagToFind", &RadarArrows::tagToFind);
    declare.Field("arrow", &RadarArrows::arrow);
    declare.Field("size", &RadarArrows::size);
    declare.Field("distanceAbove", &RadarArrows::distanceAbove);
    declare.Field("hoverAngle", &RadarArrows::hoverAngle);
    declare.Field("blindSpot", &RadarArrows::blindSpot);
    declare.Field("hoverOnScreen", &RadarArrows::hoverOnScreen);
}
void RadarArrows::FirstFrame() {
    const bool hasCamera = bool(node.Get<engine::Camera>());
    if (!hasCamera) engine::log::Error("RadarArrows must be attach to a camera.");
    if (hasCamera && arrow.empty()) engine::log::Error("Please attach an arrow texture to the RadarArrow script.");
    // Settled once here, so that PaintGui can rely on a camera and an arrow without reporting the
    // same error again and again.
    errorless = hasCamera && !arrow.empty();
}
void RadarArrows::PaintGui() {
    if (!errorless) return;
    const engine::Vector2 screen = engine::ScreenSize();
    // An angle of 270 becomes 90 degrees here, with cosine 0 and sine 1, so the point sought lies
    // straight above the enemy along the camera's up.
    const float hover = (hoverAngle - 180) / engine::degreesPerRadian;
    const Vector3 over = (node.Right() * std::cos(hover) + node.Up() * std::sin(hover)) * distanceAbove;
    const auto draw = [&](float x, float y, float degrees) {
        engine::Gui::Sign({x - size / 2, y - size / 2, size, size}, arrow, degrees);
    };
    for (const Ref<engine::Node>& enemy : engine::FindTagged(tagToFind)) {
        const Vector3 seen = node.Get<engine::Camera>()->WorldToViewport(enemy->Position() + over);
        const float side = seen.z < 0 ? -1 : 1;  // what lies behind is seen the other way round
        // Measured from the middle of the screen with y growing downwards; out reaches 0.5 at the
        // nearest edge.
        const float x = (seen.x - 0.5f) * side, y = (0.5f - seen.y) * side, out = std::max(std::abs(x), std::abs(y));
        // With a blindSpot of 0.5, whoever is behind and less than 0.25 from the middle gets no
        // arrow.
        if (side < 0 && out < blindSpot / 2) continue;
        if (side > 0 && out <= 0.5f) {
            if (!hoverOnScreen) continue;
            draw((0.5f + x) * screen.x + std::cos(hover) * size, (0.5f + y) * screen.y - std::sin(hover) * size,
                 hoverAngle - 180);
        } else {
            // Stretches or shrinks the direction until its longer side is 0.5: x = 1, y = 0.25
            // become 0.5 and 0.125. The lower bound keeps out = 0 from dividing by zero. Taking
            // size off the screen keeps the arrow wholly inside: at a width of 1000 and a size of
            // 30 its middle is at 985.
            const float toEdge = 1 / std::max(out, 1e-4f) / 2;
            draw(screen.x / 2 + x * toEdge * (screen.x - size), screen.y / 2 + y * toEdge * (screen.y - size),
                 std::atan2(y * screen.y, x * screen.x) * engine::degreesPerRadian);
        }
    }
}

void AoEMouseTarget::Declare(Declaration& declare) { declare.Field("YOffset", &AoEMouseTarget::YOffset); }
void AoEMouseTarget::PerFrame() {
    const Ref<engine::Camera> camera = engine::MainCamera();
    if (!camera) return engine::log::Error("AoETarget: Camera is null");
    const engine::Input& input = engine::TheInput();
    const auto hit = engine::RayCast(camera->ScreenToRay(input.Pointer()), 1000);
    // Where the ray meets nothing within 1000 units, the node keeps its last place and no tap is
    // passed on.
    if (!hit) return;
    node.SetPosition(hit->point + Vector3{0, YOffset, 0});
    const auto isOver = [](const engine::Touch& touch) { return touch.phase == engine::TouchPhase::Ended; };
    // Sends the point that was hit, without YOffset, and once a frame even if several touches end
    // together.
    if (std::ranges::any_of(input.Touches(), isOver)) node.Send("CastSpell", hit->point);
}

void ActionEffect::Declare(Declaration& declare) {
    declare.Field("model", &ActionEffect::model);
    declare.Field("action", &ActionEffect::action);
    declare.Field("effect", &ActionEffect::effect);
    declare.Field("effectPoint", &ActionEffect::effectPoint);
    declare.Field("beginTime", &ActionEffect::beginTime);
    declare.Field("interval", &ActionEffect::interval);
    declare.Field("loop", &ActionEffect::loop);
}
void ActionEffect::FirstFrame() {
    modelObj = engine::Attach(model, {});
    if (!modelObj) return;
    if (const Ref<Camera_City> camera = node.Get<Camera_City>()) camera->target = modelObj;
    for (std::size_t i = 0; i < effect.size(); ++i) {
        // An effect without a named limb, or whose limb is not found, is attached without a parent
        // and keeps its own rotation.
        const Ref<engine::Node> limb = i < effectPoint.size() ? modelObj->Find(effectPoint[i], true) : nullptr;
        const Ref<engine::Node> made = engine::Attach(effect[i], limb);
        if (!made) continue;
        if (limb) made->localRotation = Quaternion::Euler({270, 0, 0});
        made->SetActive(false);
        effectObj.push_back(made);
    }
    // The interval must be above zero even for a single showing with loop off. Do is planned only
    // once modelObj exists, since it uses it unchecked.
    if (interval > 0) After(beginTime, &ActionEffect::Do);
}
void ActionEffect::Do() {
    modelObj->GetBelow<engine::ClipPlayer>()->Play(action);
    for (const Ref<engine::Node>& each : effectObj) {
        // Switching off and on again makes an effect that is still showing start afresh.
        each->SetActive(false);
        each->SetActive(true);
    }
    if (loop) After(interval, &ActionEffect::Do);
}

void ActionSound::Declare(Declaration& declare) {
    declare.Field("model", &ActionSound::model);
    declare.Field("action", &ActionSound::action);
    declare.Field("audio", &ActionSound::audio);
    declare.Field("beginTime", &ActionSound::beginTime);
    declare.Field("interval", &ActionSound::interval);
    declare.Field("Loop", &ActionSound::Loop);
}
void ActionSound::FirstFrame() {
    modelObj = engine::Attach(model, {});
    // Do uses one index for both lists and wraps it by their size, so they must be equally long
    // and not empty.
    if (modelObj && !action.empty() && audio.size() == action.size()) After(beginTime, &ActionSound::Do);
}
void ActionSound::Do() {
    const Ref<engine::ClipPlayer> clips = modelObj->GetBelow<engine::ClipPlayer>();
    // Worked out before ptr moves on, so it belongs to the clip now played: one of 2 seconds with
    // an interval of 0.5 brings the next after 2.5.
    const float seconds = clips->Length(action[ptr]) + interval;
    clips->Play(action[ptr]);
    SoundPlayer::PlaySound(audio[ptr]);
    ptr = (ptr + 1) % action.size();
    // ptr is back at 0 once the last clip has been started, and without Loop the row ends there.
    if (ptr != 0 || Loop) After(seconds, &ActionSound::Do);
}

void RegisterDecorations() {
    using engine::TypeOf;
    // A new decoration needs its own entry in this list as well as its class.
    engine::RegisterComponents({&TypeOf<Ack_Rot>(), &TypeOf<ActionEffect>(), &TypeOf<ActionSound>(),
                                &TypeOf<AoEMouseTarget>(), &TypeOf<Billboard>(), &TypeOf<BloodReduceShowEffect>(),
                                &TypeOf<DamageHitActive>(), &TypeOf<Data_Equip>(), &TypeOf<DeactiveTimer>(),
                                &TypeOf<DestroyTimer>(), &TypeOf<Explosion>(), &TypeOf<Float>(),
                                &TypeOf<LightFlicker>(), &TypeOf<MaterialMotion>(), &TypeOf<RadarArrows>(),
                                &TypeOf<RotateSelf>(), &TypeOf<ShiftUV>()});
}
