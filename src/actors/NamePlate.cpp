#include "actors/NamePlate.h"

#include "engine/ActiveList.h"
#include "engine/World.h"
#include "scene/Data_Body.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vector2;

namespace {

constexpr float roomForWing = 0.5f, headHeight = 0.5f;  // in the world
constexpr float farthestShift = 60, touching = 0.1f;    // in units of the screens
constexpr std::size_t mostTries = 40;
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

/// What is written and drawn there: labels are wider than their texts.
std::optional<Rect> PlaceOf(const Node& plate) {
    std::optional<Rect> place;
    for (const Ref<UIWidget>& widget : plate.GetAllBelow<UIWidget>()) {
        Rect area = widget->Area();
        if (const auto* const label = dynamic_cast<const UILabel*>(widget.Get())) {
            const Vector2 size = label->text.empty() ? Vector2() : label->PrintedSize();
            area = {-size.x / 2, -size.y / 2, size.x, size.y};
        }
        const auto* const sprite = dynamic_cast<const UISprite*>(widget.Get());
        if (area.width <= 0 || (sprite && sprite->spriteName.empty())) continue;
        const engine::Vector3 middle = widget->node.Position();
        area.x += middle.x, area.y += middle.y;
        place = place ? Union(*place, area) : area;
    }
    return place;
}

/// A body that can be seen, with all that hangs over its head.
struct Head {
    bool isPlayer = false;
    float distance = 0;  // before the camera
    Rect face;
    std::optional<Rect> names;
    std::vector<Ref<Camera_NameFollow>> plates;

    bool IsBefore(const Head& other) const { return isPlayer != other.isPlayer ? isPlayer : distance < other.distance; }
};

std::vector<Head> FindHeads(const engine::Camera& eye, const UICamera& screens) {
    const auto onScreens = [&](engine::Vector3 point) {
        const engine::Vector3 place = eye.WorldToScreen(point);
        return screens.ScreenToWorld({place.x, place.y, 0});
    };
    std::map<const Node*, Head> heads;
    for (const Ref<Camera_NameFollow>& plate : std::vector(plates.All())) {
        const Ref<Node> target = plate->FollowerTar;
        if (!target) {  // gone, and the plate goes, too
            engine::Destroy(Ref<Node>(plate->node));
            continue;
        }
        const engine::Vector3 crown = target->Position();
        const float distance = eye.WorldToScreen(crown).z;
        if (distance <= 0 || !target->IsActiveInScene() || !(eye.cullingMask >> target->layer & 1)) {
            plate->node.SetPosition(outOfSight);
            continue;
        }
        plate->node.SetPosition(onScreens(crown + engine::Vector3{0, plate->UpOffset, 0}));
        Head& head = heads[&*target];
        if (head.plates.empty()) {
            const engine::Vector3 top = onScreens(crown), chin = onScreens(crown - engine::Vector3{0, headHeight, 0});
            const float size = top.y - chin.y;
            head = {target->Parent()->tag == "Player", distance, {chin.x - size / 2, chin.y, size, size}};
        }
        head.plates.push_back(plate);
        const std::optional<Rect> place = PlaceOf(plate->node);
        if (place) head.names = head.names ? Union(*head.names, *place) : *place;
    }
    std::vector<Head> inOrder;
    for (auto& [node, head] : heads) inOrder.push_back(std::move(head));
    std::ranges::stable_sort(inOrder, [](const Head& a, const Head& b) { return a.IsBefore(b); });
    return inOrder;
}

/// What lies over the plates.
std::vector<Rect> PlacesOfScreens(const Ref<Node>& panel) {
    const auto isPlate = [&](Ref<Node> node) {
        while (node && node != panel) node = node->Parent();
        return bool(node);
    };
    std::vector<Rect> places;
    for (const Ref<UIWidget>& widget : ActiveWidgets()) {
        const auto* const sprite = dynamic_cast<const UISprite*>(widget.Get());
        if (!sprite || sprite->spriteName.empty() || sprite->node.layer != panel->layer || isPlate(sprite->node))
            continue;
        const engine::Vector3 middle = sprite->node.Position();
        const Rect area = sprite->Area();
        places.push_back({middle.x + area.x, middle.y + area.y, area.width, area.height});
    }
    return places;
}

/// The shortest way, up or aside, to where the names cover nothing of this; nothing when that is too far.
std::optional<Vector2> WayToRoom(const std::vector<Rect>& taken, const Rect& names) {
    std::vector<Vector2> ways{{}};
    for (std::size_t tries = 0; tries < mostTries && !ways.empty(); ++tries) {
        const auto shortest = std::ranges::min_element(ways, {}, &Vector2::Length);
        const Vector2 way = *shortest;
        ways.erase(shortest);
        const Rect there{names.x + way.x, names.y + way.y, names.width, names.height};
        const auto blocker = std::ranges::find_if(taken, [&](const Rect& other) {
            const Rect both = Intersect(there, other);
            return both.width > touching && both.height > touching;
        });
        if (blocker == taken.end()) return way;
        const float up = blocker->y + blocker->height - names.y, right = blocker->x + blocker->width - names.x,
                    left = blocker->x - names.x - names.width;
        for (const Vector2 next : {Vector2{way.x, up}, Vector2{right, way.y}, Vector2{left, way.y}}) {
            if (next.Length() <= farthestShift) ways.push_back(next);
        }
    }
    return {};
}

}  // namespace

void Camera_NameFollow::Enabled() { plates.Add(*this); }
void Camera_NameFollow::Disabled() { plates.Remove(*this); }

void NamePlate::PlaceAll() {
    const Ref<engine::Camera> eye = plates.All().empty() ? nullptr : engine::MainCamera();
    const Ref<UICamera> screens = eye ? UICamera::ForLayer(plates.All().front()->node.layer) : nullptr;
    if (!screens) return;
    // The player's own name stays where it is. Of all others, those in front come first.
    std::vector<Rect> taken = PlacesOfScreens(plates.All().front()->node.Parent());
    for (const Head& head : FindHeads(*eye, *screens)) {
        std::optional<Vector2> way = Vector2();
        if (head.names && !head.isPlayer) way = WayToRoom(taken, *head.names);
        for (const Ref<Camera_NameFollow>& plate : head.plates) {
            if (way) {
                plate->node.localPosition += {way->x, way->y, 0};
            } else {
                plate->node.SetPosition(outOfSight);
            }
        }
        taken.push_back(head.face);
        if (head.names && way) {
            taken.push_back({head.names->x + way->x, head.names->y + way->y, head.names->width, head.names->height});
        }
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
