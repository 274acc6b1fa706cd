#include "toolkit/UICamera.h"

#include <deque>

#include "engine/ActiveList.h"
#include "engine/Application.h"
#include "engine/Camera.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Node.h"
#include "engine/Physics.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"
#include "toolkit/UIWidget.h"

using namespace engine;

namespace {

/// What a widget shares with all others of its panel.
struct PanelInfo {
    int depth = 0;
    bool isReady = true;       // its screen had its first frame
    std::optional<Rect> clip;  // in units of the screens
};

struct Placed {
    const UIWidget* widget;  // nothing: models
    const PanelInfo* panel;
    int depth;
    Rect place;  // in units of the screens, from the camera
    float turn = 0;
    std::vector<Ref<Renderer>> models;
};

/// All that a camera shows, in the order of drawing: by the depth of the panel, then by that of the widget, then as
/// they were made.
class Order {
public:
    explicit Order(const UICamera& camera) : eye(camera.node.Position()) {
        for (const Ref<UIWidget>& widget : ActiveWidgets()) {
            if (!widget || !(camera.cullingMask >> widget->node.layer & 1)) continue;
            const PanelInfo& panel = InfoOf(widget->node);
            if (panel.isReady) Place(*widget, panel);
        }
        for (const Ref<Renderer>& model : ActiveRenderers()) {
            if (!model || !(camera.cullingMask >> model->node.layer & 1)) continue;
            const PanelInfo& panel = InfoOf(model->node);
            if (panel.isReady && std::abs(model->node.Position().z - eye.z) < UICamera::farthest) Place(model, panel);
        }
        const auto key = [](const Placed& placed) { return std::pair(placed.panel->depth, placed.depth); };
        std::stable_sort(all.begin(), all.end(), [&](const Placed& a, const Placed& b) { return key(a) < key(b); });
    }

    void Draw(Canvas& canvas) const {
        const Rect window = Window();
        std::optional<Rect> clip;
        for (std::size_t i = 0; i < all.size(); ++i) {
            const Placed& placed = all[i];
            const std::optional<Rect>& wanted = placed.panel->clip;
            const Rect seen = wanted ? Intersect(ToPixels(*wanted), window) : window, place = ToPixels(placed.place);
            if (placed.widget && placed.turn == 0) {
                const Rect shown = Intersect(placed.widget->Reach(place), seen);
                if (shown.width <= 0 || shown.height <= 0) continue;
                if (i < coverAt && Intersect(shown, cover) == shown) continue;
            }
            if (wanted != clip) {
                clip = wanted;
                if (clip)
                    canvas.Clip(seen);
                else
                    canvas.EndClip();
            }
            if (!placed.widget) {
                PaintModels(canvas, placed.models, eye, ScreenSize() / 2, 1 / UICamera::UnitsPerPixel());
                continue;
            }
            if (placed.turn != 0) canvas.Turn({place.x + place.width / 2, place.y + place.height / 2}, placed.turn);
            const_cast<UIWidget*>(placed.widget)->Draw(canvas, place);
            if (placed.turn != 0) canvas.EndTurn();
        }
        if (clip) canvas.EndClip();
    }

    /// Where a large window hides all that lies behind it, in pixels. From then on, none of that is drawn.
    Rect FindCover() {
        const Rect window = Window();
        float most = window.width * window.height / 4;  // less isn't worth it
        for (std::size_t i = 0; i < all.size(); ++i) {
            const Placed& placed = all[i];
            if (!placed.widget || placed.turn != 0 || placed.panel->clip) continue;
            const Rect place = ToPixels(placed.place);
            if (place.width * place.height <= most) continue;
            const Rect solid = Intersect(placed.widget->SolidPart(place), window);
            if (solid.width <= 0 || solid.width * solid.height <= most) continue;
            most = solid.width * solid.height;
            cover = solid;
            coverAt = i;
        }
        return cover;
    }

    std::vector<Placed> all;

private:
    static Rect Window() { return {0, 0, ScreenSize().x, ScreenSize().y}; }
    static Rect ToPixels(Rect place) {
        const float scale = 1 / UICamera::UnitsPerPixel();
        const Vector2 middle = ScreenSize() / 2;
        return {middle.x + place.x * scale, middle.y + place.y * scale, place.width * scale, place.height * scale};
    }

    void Place(const UIWidget& widget, const PanelInfo& panel) {
        const Vector3 center = widget.node.Position() - eye;
        if (std::abs(center.z) > UICamera::farthest) return;
        const Quaternion rotation = widget.node.Rotation();
        const Vector3 scale = widget.node.WorldScale(), right = rotation * Vector3{1, 0, 0};
        // Turned away from the eye it looks narrower.
        const float seen = std::sqrt(right.x * right.x + right.y * right.y);
        const float wide = scale.x * (rotation == Quaternion() ? 1 : seen);
        const Rect area = widget.Area();
        all.push_back(
            {&widget,
             &panel,
             widget.depth,
             {center.x + area.x * wide, center.y + area.y * scale.y, area.width * wide, area.height * scale.y},
             std::atan2(right.y, right.x) * degreesPerRadian});
    }

    /// All models of one depth in a panel are one picture.
    void Place(const Ref<Renderer>& model, const PanelInfo& panel) {
        const auto isIt = [&](const Placed& placed) {
            return !placed.widget && placed.panel->depth == panel.depth && placed.depth == model->depth;
        };
        auto picture = std::find_if(all.begin(), all.end(), isIt);
        if (picture == all.end()) picture = all.insert(all.end(), {nullptr, &panel, model->depth, {}});
        picture->models.push_back(model);
    }

    const PanelInfo& InfoOf(const Node& node) {
        if (const auto known = infos.find(&node); known != infos.end()) return known->second;
        const Ref<Node> parent = node.Parent();
        PanelInfo info = parent ? InfoOf(*parent) : PanelInfo();
        if (const Ref<UIPanel> panel = node.Get<UIPanel>(); panel && panel->IsEnabled()) {
            info.depth = panel->depth;
            for (const Ref<Behaviour>& code : node.GetAll<Behaviour>()) {
                info.isReady &= code->HadFirstFrame() || !code->IsActive();
            }
            if (panel->IsClipping()) {
                const Vector3 center = node.ToWorld({panel->clipOffset.x, panel->clipOffset.y, 0}) - eye;
                const Vector3 scale = node.WorldScale();
                const Vector2 size{panel->clip.x * scale.x, panel->clip.y * scale.y};
                const Rect clip{center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
                info.clip = info.clip ? Intersect(*info.clip, clip) : clip;
            }
        }
        return infos.emplace(&node, info).first->second;
    }

    const Vector3 eye;
    std::unordered_map<const Node*, PanelInfo> infos;  // keeps its places while it grows
    Rect cover;
    std::size_t coverAt = 0;
};

ActiveList<UICamera> activeCameras;

/// The nearest of these models there.
Ref<Collider> HitModel(const std::vector<Ref<Renderer>>& models, const Ray& ray) {
    Ref<Collider> nearest;
    float shortest = 2 * UICamera::farthest;
    for (const Ref<Renderer>& model : models) {
        const Ref<Collider> collider = model->node.GetAbove<Collider>();
        if (!collider || !collider->IsActive() || collider->node.Get<UIWidget>()) continue;
        const std::optional<float> distance = Meet(ray, collider->WorldShape());
        if (!distance || *distance >= shortest) continue;
        shortest = *distance;
        nearest = collider;
    }
    return nearest;
}

}  // namespace

std::vector<Ref<UICamera>> UICamera::Active() { return activeCameras.All(); }
void UICamera::Enabled() { activeCameras.Add(*this); }
void UICamera::Disabled() { activeCameras.Remove(*this); }

void UICamera::Declare(Declaration& declare) {
    declare.Field("culling", &UICamera::cullingMask);
    declare.Field("events", &UICamera::eventMask);
}

float UICamera::UnitsPerPixel() {
    const Vector2 screen = ScreenSize();
    return std::max(design.y, std::floor(design.x * screen.y / screen.x)) / screen.y;
}

bool UICamera::IsOfWorld() const { return bool(node.Get<Camera>()); }

void UICamera::DrawAll(Canvas& canvas) {
    std::deque<Order> orders;
    Rect hidden;
    for (const Ref<UICamera>& camera : Active()) {
        if (camera->IsOfWorld()) continue;
        const Rect cover = orders.emplace_back(*camera).FindCover();
        if (cover.width * cover.height > hidden.width * hidden.height) hidden = cover;
    }
    if (const Ref<Camera> eye = MainCamera()) PaintScene(canvas, *eye, hidden);
    for (const Order& order : orders) order.Draw(canvas);
}

Ref<Node> UICamera::Hit(Vector2 place, Vector3* worldPoint) const {
    if (IsOfWorld()) {
        const std::optional<RayHit> hit = RayCast(node.Get<Camera>()->ScreenToRay(place), 1000, eventMask);
        if (hit && worldPoint) *worldPoint = hit->point;
        return hit ? Ref<Node>(hit->collider->node) : nullptr;
    }
    const Vector2 point = (place - ScreenSize() / 2) * UnitsPerPixel();
    const Ray ray{node.Position() + Vector3{point.x, point.y, -farthest}, {0, 0, 1}};
    const Order order(*this);
    for (auto placed = order.all.rbegin(); placed != order.all.rend(); ++placed) {
        if (placed->widget && !placed->place.Contains(point)) continue;
        if (placed->panel->clip && !placed->panel->clip->Contains(point)) continue;
        const Ref<Collider> collider =
            placed->widget ? placed->widget->node.Get<Collider>() : HitModel(placed->models, ray);
        if (IsFelt(collider)) return collider->node;
    }
    return {};
}

bool UICamera::IsFelt(const Ref<Collider>& collider) const {
    return collider && collider->IsActive() && eventMask >> collider->node.layer & 1;
}

bool UICamera::IsSceneCovered() {
    const Vector2 size = ScreenSize() * UnitsPerPixel();
    const Rect window{-size.x / 2, -size.y / 2, size.x, size.y};
    for (const Ref<UICamera>& camera : Active()) {
        if (camera->IsOfWorld()) continue;
        const Order order(*camera);
        const auto isCover = [&](const Placed& placed) {
            return placed.widget && Intersect(placed.place, window) == window &&
                   (!placed.panel->clip || Intersect(*placed.panel->clip, window) == window) &&
                   camera->IsFelt(placed.widget->node.Get<Collider>());
        };
        if (std::ranges::any_of(order.all, isCover)) return true;
    }
    return false;
}

Ref<Node> UICamera::HitAny(Vector2 place, Vector3& worldPoint) {
    const std::vector<Ref<UICamera>> cameras = Active();
    for (const bool isOfWorld : {false, true}) {
        for (const Ref<UICamera>& camera : cameras) {
            if (camera->IsOfWorld() != isOfWorld) continue;
            if (const Ref<Node> node = camera->Hit(place, &worldPoint)) return node;
        }
    }
    return {};
}

Vector3 UICamera::WorldToScreen(Vector3 point) const {
    if (IsOfWorld()) return node.Get<Camera>()->WorldToScreen(point);
    const Vector3 seen = (point - node.Position()) / UnitsPerPixel();
    return {seen.x + ScreenSize().x / 2, seen.y + ScreenSize().y / 2, seen.z};
}

Vector3 UICamera::ScreenToWorld(Vector3 point) const {
    if (IsOfWorld()) return node.Get<Camera>()->ScreenToWorld(point);
    const Vector2 middle = ScreenSize() / 2;
    return node.Position() + Vector3{point.x - middle.x, point.y - middle.y, point.z} * UnitsPerPixel();
}

Vector2 UICamera::PlaceOf(const Node& target) const {
    const Vector3 place = WorldToScreen(target.Position());
    return {place.x, place.y};
}

Ref<UICamera> UICamera::ForLayer(int layer) {
    for (const Ref<UICamera>& camera : Active()) {
        if (!camera->IsOfWorld() && camera->cullingMask >> layer & 1) return camera;
    }
    return {};
}

void NormalizeDepths() {
    auto panels = TheWorld().Scene().GetAllBelow<UIPanel>();
    std::stable_sort(panels.begin(), panels.end(), [](const auto& a, const auto& b) { return a->depth < b->depth; });
    int depth = 0, last = 0;
    for (const Ref<UIPanel>& panel : panels) {
        if (depth == 0 || panel->depth != last) ++depth;
        last = std::exchange(panel->depth, depth);
    }
}
