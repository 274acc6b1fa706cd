/*
 * Hangs plates over heads and rearranges them each time PlaceAll runs. Enabled followers enter a
 * shared list; FindHeads groups them by the head they follow, puts each plate at its natural place
 * on the screens and sorts the heads by importance. PlaceAll then goes through them in that order,
 * and each one avoids the screens' sprites and what earlier heads have taken. Since every round
 * starts from the natural places, shifts don't add up from frame to frame.
 */
#include "actors/NamePlate.h"

#include "data/Honours.h"
#include "engine/ActiveList.h"
#include "engine/World.h"
#include "scene/Data_Body.h"
#include "toolkit/Markup.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float roomForWing = 0.5f, headHeight = 0.5f;         // in the world
// Overlaps up to touching don't count: a name moved exactly to the edge of another rectangle would
// otherwise be blocked again by rounding.
constexpr float farthestShift = 60, touching = 0.1f, gap = 8;  // in units of the screens
constexpr std::size_t mostTries = 40;
// Plates without a place are moved here and stay in the list, so a later round can bring them
// back.
constexpr Vector3 outOfSight{0, 0, 1e6f};

engine::ActiveList<Camera_NameFollow> plates;

Ref<Node> Panel() {
    // The first call makes the panel and later ones find it by the name that the copy got. It
    // takes the layer of the root, from which the plates' layer and so their UICamera follow.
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
    // A child of the body and not of the bone: it keeps its height while clips move the head, and
    // it survives when ChangeArmor replaces the AnimationObj.
    const Ref<Node> head = engine::CreateNode("NameHead", target);
    head->layer = target->layer;
    head->SetPosition(bone->Position());
    // Its Id notes whether the head is raised, for FixNameHeadPos.
    head->Add<Data_Base>();
    return head;
}

Vector3 OnScreens(const engine::Camera& eye, const UICamera& screens, Vector3 point) {
    const Vector3 place = eye.WorldToScreen(point);
    return screens.ScreenToWorld({place.x, place.y, 0});
}

/// What is written and drawn there: labels are wider than their texts.
std::optional<Rect> PlaceOf(const Node& plate) {
    std::optional<Rect> place;
    for (const Ref<UIWidget>& widget : plate.GetAllBelow<UIWidget>()) {
        Rect area = widget->Area();
        if (const auto* const label = dynamic_cast<const UILabel*>(widget.Get())) {
            // The printed text is taken as centred on its node: one of 80 by 20 at (100, 50)
            // covers x from 60 to 140 and y from 40 to 60. An empty text has no width and is
            // skipped below.
            const Vector2 size = label->text.empty() ? Vector2() : label->PrintedSize();
            area = {-size.x / 2, -size.y / 2, size.x, size.y};
        }
        const auto* const sprite = dynamic_cast<const UISprite*>(widget.Get());
        if (area.width <= 0 || (sprite && sprite->spriteName.empty())) continue;
        const Vector3 middle = widget->node.Position();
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

    // The player's own head goes before all others, whatever the distance; the rest go from near
    // to far.
    bool IsBefore(const Head& other) const { return isPlayer != other.isPlayer ? isPlayer : distance < other.distance; }
};

std::vector<Head> FindHeads(const engine::Camera& eye, const UICamera& screens) {
    const auto onScreens = [&](Vector3 point) { return OnScreens(eye, screens, point); };
    std::map<const Node*, Head> heads;
    // Goes over a copy, since destroying a plate takes it out of the list.
    for (const Ref<Camera_NameFollow>& plate : std::vector(plates.All())) {
        const Ref<Node> target = plate->FollowerTar;
        if (!target) {  // gone, and the plate goes, too
            engine::Destroy(Ref<Node>(plate->node));
            continue;
        }
        const Vector3 crown = target->Position();
        const float distance = eye.WorldToScreen(crown).z;
        // Not shown: heads level with or behind the camera, inactive ones, and those in a layer
        // that the camera doesn't draw.
        if (distance <= 0 || !target->IsActiveInScene() || !(eye.cullingMask >> target->layer & 1)) {
            plate->node.SetPosition(outOfSight);
            continue;
        }
        plate->node.SetPosition(onScreens(crown + Vector3{0, plate->UpOffset, 0}));
        Head& head = heads[&*target];
        // The first plate of a head sets up its face, a square as high as headHeight looks from
        // here. With the top at y 120 and the chin at (50, 100) it is 20 wide, from x 40 to 60.
        if (head.plates.empty()) {
            const Vector3 top = onScreens(crown), chin = onScreens(crown - Vector3{0, headHeight, 0});
            const float size = top.y - chin.y;
            head = {target->Parent()->tag == "Player", distance, {chin.x - size / 2, chin.y, size, size}};
        }
        head.plates.push_back(plate);
        const std::optional<Rect> place = PlaceOf(plate->node);
        if (place) head.names = head.names ? Union(*head.names, *place) : *place;
    }
    std::vector<Head> inOrder;
    for (auto& [node, head] : heads) inOrder.push_back(std::move(head));
    // The map is ordered by address, which doesn't change while a node lives. As the sort is
    // stable, heads at equal distance keep their order and their names don't swap places from
    // frame to frame.
    std::ranges::stable_sort(inOrder, [](const Head& a, const Head& b) { return a.IsBefore(b); });
    return inOrder;
}

/// What no name may cover, by the squares of the screens in which it lies: only those nearby can be in the way.
class Places {
public:
    // A rectangle is stored in every square it touches: from x 50 to 80 it lies in squares 0 and
    // 1. Near can therefore return it more than once, which doesn't matter for tests of overlap.
    void Add(const Rect& area) {
        Visit(area, [&](std::vector<Rect>& square) { square.push_back(area); });
    }
    std::vector<Rect> Near(const Rect& area) {
        std::vector<Rect> near;
        Visit(area, [&](const std::vector<Rect>& square) { near.insert(near.end(), square.begin(), square.end()); });
        return near;
    }

private:
    template <class Action>
    void Visit(const Rect& area, Action action) {
        constexpr float side = 64, most = 50;  // whatever is farther away lies in the last one
        // Clamped before the conversion to int, so far-off values still fit, and a huge rectangle
        // visits at most 101 squares each way.
        const auto squareOf = [&](float at) { return int(std::clamp(std::floor(at / side), -most, most)); };
        for (int x = squareOf(area.x); x <= squareOf(area.x + area.width); ++x) {
            for (int y = squareOf(area.y); y <= squareOf(area.y + area.height); ++y) action(squares[{x, y}]);
        }
    }
    std::map<std::pair<int, int>, std::vector<Rect>> squares;
};

/// What lies over the plates. Screens hardly ever move, so a look every few frames will do.
Places& PlacesOfScreens(const Ref<Node>& panel) {
    constexpr int period = 10;  // frames
    static Places places;
    static int seenAt = -period;
    static std::size_t count = 0;
    const int frame = engine::Time().frame;
    // Starting at -period makes the first call look at once. A changed number of widgets also
    // forces a look, so an opened screen needn't wait for the period to end.
    if (frame >= seenAt && frame < seenAt + period && count == ActiveWidgets().size()) return places;
    seenAt = frame;
    count = ActiveWidgets().size();
    places = {};
    // Plates hang below the panel, and their own sprites mustn't push names away.
    const auto isPlate = [&](Ref<Node> node) {
        while (node && node != panel) node = node->Parent();
        return bool(node);
    };
    for (const Ref<UIWidget>& widget : ActiveWidgets()) {
        const auto* const sprite = dynamic_cast<const UISprite*>(widget.Get());
        if (!sprite || sprite->spriteName.empty() || sprite->node.layer != panel->layer || isPlate(sprite->node))
            continue;
        const Vector3 middle = sprite->node.Position();
        const Rect area = sprite->Area();
        places.Add({middle.x + area.x, middle.y + area.y, area.width, area.height});
    }
    return places;
}

/// The shortest way, up or aside, to where the names cover nothing of this; nothing when that is too far.
std::optional<Vector2> WayToRoom(std::initializer_list<Places*> taken, const Rect& names) {
    const Rect around{names.x - farthestShift, names.y, names.width + 2 * farthestShift, names.height + farthestShift};
    std::vector<Rect> near;
    for (Places* const places : taken) std::ranges::copy(places->Near(around), std::back_inserter(near));
    struct Way {
        float length;
        Vector2 way;
    };
    std::vector<Way> ways{{}};
    // In a crowd each blocked try can add three more, so their number is limited; running out
    // counts as no room.
    for (std::size_t tries = 0; tries < mostTries && !ways.empty(); ++tries) {
        const auto shortest = std::ranges::min_element(ways, {}, &Way::length);
        const Vector2 way = shortest->way;
        ways.erase(shortest);
        const Rect there{names.x + way.x, names.y + way.y, names.width, names.height};
        const auto blocker = std::ranges::find_if(near, [&](const Rect& other) {
            const Rect both = Intersect(there, other);
            return both.width > touching && both.height > touching;
        });
        if (blocker == near.end()) return way;
        const float up = blocker->y + blocker->height - names.y, right = blocker->x + blocker->width - names.x,
                    left = blocker->x - names.x - names.width;
        for (const Vector2 next : {Vector2{way.x, up}, Vector2{right, way.y}, Vector2{left, way.y}}) {
            // Also keeps the search within the area for which the blockers were collected.
            if (next.Length() <= farthestShift) ways.push_back({next.Length(), next});
        }
    }
    return {};
}

/// How far the player's own name comes down to be read below the buttons that would hide it.
float WayDown(Places& covered, const Head& player) {
    const Rect& names = *player.names;
    float way = 0;
    for (const Rect& other : covered.Near(names)) {
        const Rect both = Intersect(names, other);
        const bool isHidden = both.width > touching && both.height > touching;
        const bool hasRoom = other.y > player.face.y + player.face.height;
        // The lowest edge wins. A name from y 100 to 120 under a button that begins at 110 comes
        // down by 10, provided the top of the face is below 110.
        if (isHidden && hasRoom) way = std::min(way, other.y - names.y - names.height);
    }
    return way;
}

}  // namespace

void Camera_NameFollow::Enabled() { plates.Add(*this); }
void Camera_NameFollow::Disabled() { plates.Remove(*this); }

void NamePlate::PlaceAll() {
    // Without plates not even the camera is looked up, and nothing else is done.
    const Ref<engine::Camera> eye = plates.All().empty() ? nullptr : engine::MainCamera();
    const Ref<UICamera> screens = eye ? UICamera::ForLayer(plates.All().front()->node.layer) : nullptr;
    if (!screens) return;
    // The player's own name stays over his head. Of all others, those in front come first.
    Places& covered = PlacesOfScreens(plates.All().front()->node.Parent());
    Places taken;
    for (const Head& head : FindHeads(*eye, *screens)) {
        std::optional<Vector2> way = Vector2();
        if (head.names && head.isPlayer) way->y = WayDown(covered, head);
        if (head.names && !head.isPlayer) way = WayToRoom({&covered, &taken}, *head.names);
        // Added after the first search, so a name isn't driven off by the face it belongs to, but
        // before the second, which starts right above that face.
        taken.Add(head.face);
        // Empty just for others that have names, so head.names can be read here.
        if (!way) {  // as low above him as can be, then
            Rect names = *head.names;
            names.y = head.face.y + head.face.height;
            way = WayToRoom({&covered, &taken}, names);
            // The second search started from another height, so the difference is added to get a
            // shift from the natural place. Names at y 150, a face that ends at 130 and a way up
            // of 5 give -15.
            if (way) way->y += names.y - head.names->y;
        }
        for (const Ref<Camera_NameFollow>& plate : head.plates) {
            if (way) {
                plate->node.localPosition += {way->x, way->y, 0};
            } else {
                plate->node.SetPosition(outOfSight);
            }
        }
        // Hidden names take no room. The gap on both sides keeps neighbours from running into each
        // other.
        if (head.names && way) {
            taken.Add({head.names->x + way->x - gap, head.names->y + way->y, head.names->width + 2 * gap,
                       head.names->height});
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

Vector3 NamePlate::PlaceOfFace(const Ref<Node>& target) {
    const Ref<Node> panel = Panel(), head = NameHead(target);
    const Ref<engine::Camera> eye = engine::MainCamera();
    const Ref<UICamera> screens = panel ? UICamera::ForLayer(panel->layer) : nullptr;
    if (!head || !eye || !screens) return outOfSight;
    // The head's node marks the crown, so half a head lower is the middle of the face.
    const Vector3 face = head->Position() - Vector3{0, headHeight / 2, 0};
    return eye->WorldToScreen(face).z > 0 ? OnScreens(*eye, *screens, face) : outOfSight;
}

Ref<Node> NamePlate::CreatePlayerName(const Ref<Node>& target, const std::string& name, int honor,
                                      const std::string& title) {
    constexpr std::size_t longest = 32;  // letters
    const Ref<Node> plate = CreateNameObj(target, "PlayerName");
    if (!plate) return {};
    plate->name = name;
    const Ref<UILabel> label = plate->At("Name")->Get<UILabel>();
    label->text = PlainText(name, longest);
    plate->At("NpcName_01")->Get<UILabel>()->text = title;
    const APVPHonorData* const rank = honor > 0 ? TemplateJunxian::Instance().GetRank(honor) : nullptr;
    if (!rank) return plate;
    const Ref<UISprite> medal = plate->At("Rank")->Get<UISprite>();
    medal->spriteName = rank->m_sMilitaryResource;
    // A name 80 wide and a medal 20 wide give -54: the medal ends at -44 and the centred name
    // begins at -40. The text has to be set before it is measured.
    medal->node.localPosition.x = -(label->PrintedSize().x + medal->width) / 2 - 4;  // left of the name
    medal->node.SetActive(true);
    return plate;
}

void NamePlate::FixNameHeadPos(const Ref<Node>& target, bool isRaised) {
    const Ref<Node> head = target->At("NameHead");
    const Ref<Data_Base> data = head ? head->Get<Data_Base>() : nullptr;
    // Repeated calls with the same value change nothing, so the head isn't raised twice when one
    // wing follows another.
    if (!data || data->Id == int(isRaised)) return;
    data->Id = int(isRaised);
    head->localPosition.y += isRaised ? roomForWing : -roomForWing;
}
