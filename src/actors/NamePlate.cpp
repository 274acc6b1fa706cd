#include "actors/NamePlate.h"

#include "engine/Camera.h"
#include "engine/World.h"
#include "scene/Data_Body.h"
#include "toolkit/UICamera.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float roomForWing = 0.5f;

Ref<Node> Panel() {
    if (const Ref<Node> panel = engine::FindNode("UIParent/NamePanel")) return panel;
    const Ref<Node> root = engine::FindNode("UIParent");
    const Ref<Node> original = root ? engine::LoadTemplate("Prefabs/NamePanel/NamePanel") : nullptr;
    if (!original) return {};
    const Ref<Node> panel = Instantiate(original, root);
    panel->name = "NamePanel";
    panel->SetLayerOfAll(root->layer);
    return panel;
}

/// What the plates of a body follow: it stands in the body's head and can be raised.
Ref<Node> NameHead(const Ref<Node>& target) {
    if (const Ref<Node> head = target->At("NameHead")) return head;
    const Ref<Node> bone = target->Find("Bip01 HeadNub");
    if (!bone) return {};
    const Ref<Node> head = engine::CreateNode("NameHead", target);
    head->SetPosition(bone->Position());
    head->Add<Data_Base>();
    return head;
}

}  // namespace

void Camera_NameFollow::LateFrame() {
    if (!FollowerTar) return engine::Destroy(Ref<Node>(node));
    const Ref<engine::Camera> eye = engine::MainCamera();
    const Ref<UICamera> screens = UICamera::ForLayer(node.layer);
    if (!eye || !screens) return;
    const engine::Vector3 place = eye->WorldToScreen(FollowerTar->Position() + engine::Vector3{0, UpOffset, 0});
    const bool isSeen = place.z > 0 && FollowerTar->IsActiveInScene();
    node.localScale = isSeen ? engine::Vector3{1, 1, 1} : engine::Vector3();
    if (isSeen) node.SetPosition(screens->ScreenToWorld({place.x, place.y, 0}));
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
