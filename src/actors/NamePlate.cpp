#include "actors/NamePlate.h"

#include "engine/ActiveList.h"
#include "engine/World.h"
#include "scene/Data_Body.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float roomForWing = 0.5f;
constexpr engine::Vector3 outOfSight{0, 0, 1e6f};

engine::ActiveList<Camera_NameFollow> plates;

Ref<Node> Panel() {
    if (const Ref<Node> panel = engine::FindNode("UIParent/NamePanel(Clone)")) return panel;
    const Ref<Node> root = engine::FindNode("UIParent");
    const Ref<Node> original = root ? engine::LoadTemplate("Prefabs/NamePanel/NamePanel") : nullptr;
    if (!original) return {};
    const Ref<Node> panel = Instantiate(original, root);
    panel->SetLayerOfAll(root->layer);
    return panel;
}

/// What the plates of a body follow: it stands in the body's head and can be raised.
Ref<Node> NameHead(const Ref<Node>& target) {
    if (const Ref<Node> head = target->At("NameHead")) return head;
    const Ref<Node> bone = target->Find("Bip01 HeadNub");
    if (!bone) return {};
    const Ref<Node> head = engine::CreateNode("NameHead", target);
    head->layer = target->layer;
    head->SetPosition(bone->Position());
    head->Add<Data_Base>();
    return head;
}

}  // namespace

void Camera_NameFollow::Enabled() { plates.Add(*this); }
void Camera_NameFollow::Disabled() { plates.Remove(*this); }

void Camera_NameFollow::Follow(const engine::Camera& eye, const UICamera& screens) {
    if (!FollowerTar) return engine::Destroy(Ref<Node>(node));
    const engine::Vector3 place = eye.WorldToScreen(FollowerTar->Position() + engine::Vector3{0, UpOffset, 0});
    const bool isSeen = place.z > 0 && FollowerTar->IsActiveInScene() && eye.cullingMask >> FollowerTar->layer & 1;
    node.SetPosition(isSeen ? screens.ScreenToWorld({place.x, place.y, 0}) : outOfSight);
}

void NamePlate::PlaceAll() {
    const std::vector<Ref<Camera_NameFollow>> all = plates.All();  // one may go with its body
    const Ref<engine::Camera> eye = all.empty() ? nullptr : engine::MainCamera();
    const Ref<UICamera> screens = all.empty() ? nullptr : UICamera::ForLayer(all.front()->node.layer);
    if (!eye || !screens) return;
    for (const Ref<Camera_NameFollow>& plate : all) {
        engine::Guard(*plate, "name plate", [&] { plate->Follow(*eye, *screens); });
    }
}

Ref<Node> NamePlate::CreateNameObj(const Ref<Node>& target, const std::string& kind, float upOffset) {
    const Ref<Node> panel = Panel(), head = NameHead(target);
    const Ref<Node> original = panel && head ? engine::LoadTemplate("Prefabs/NamePanel/" + kind) : nullptr;
    if (!original) return {};
    const Ref<Node> plate = Instantiate(original, panel);
    plate->SetLayerOfAll(panel->layer);
    const Ref<Camera_NameFollow> follow = plate->Add<Camera_NameFollow>();
    follow->FollowerTar = head;
    follow->UpOffset = upOffset;
    return plate;
}

void NamePlate::FixNameHeadPos(const Ref<Node>& target, bool isRaised) {
    const Ref<Node> head = target->At("NameHead");
    const Ref<Data_Base> data = head ? head->Get<Data_Base>() : nullptr;
    if (!data || data->Id == int(isRaised)) return;
    data->Id = int(isRaised);
    head->localPosition.y += isRaised ? roomForWing : -roomForWing;
}
