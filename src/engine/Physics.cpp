#include "engine/Physics.h"

#include "engine/ActiveList.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/World.h"

namespace engine {
namespace {

ActiveList<Collider> activeColliders;
std::vector<Ref<Collider>> newcomers;  // not among them yet
int lastNumber = 0;
std::uint32_t ignoredLayers[32];

bool IsIn(std::uint32_t mask, const Collider& collider) { return mask & LayerMask(collider.node.layer); }

}  // namespace

const std::vector<Ref<Collider>>& ActiveColliders() {
    // Only a node that is complete tells whether it belongs to a screen.
    for (const Ref<Collider>& newcomer : std::exchange(newcomers, {})) {
        if (newcomer && !newcomer->node.Get<OnScreen>()) activeColliders.Add(*newcomer);
    }
    return activeColliders.All();
}

void Collider::Enabled() {
    number = ++lastNumber;
    newcomers.emplace_back(*this);
}

void Collider::Disabled() { activeColliders.Remove(*this); }

std::optional<RayHit> RayCast(Ray ray, float length, std::uint32_t mask) {
    ray.direction = ray.direction.Normalized();
    std::optional<RayHit> nearest;
    if (ray.direction == Vector3{}) return nearest;
    for (const Ref<Collider>& collider : ActiveColliders()) {
        if (!collider || !IsIn(mask, *collider)) continue;
        const std::optional<float> distance = Meet(ray, collider->WorldShape());
        if (distance && *distance <= length && (!nearest || *distance < nearest->distance)) {
            nearest = {collider, ray.At(*distance), *distance};
        }
    }
    return nearest;
}

std::vector<Ref<Collider>> OverlapSphere(Vector3 center, float radius, std::uint32_t mask) {
    std::vector<Ref<Collider>> found;
    const Shape sphere{center, {}, {}, radius};
    for (const Ref<Collider>& collider : ActiveColliders()) {
        if (collider && IsIn(mask, *collider) && Overlap(sphere, collider->WorldShape())) found.push_back(collider);
    }
    return found;
}

void IgnoreLayers(int a, int b, bool areIgnored) {
    for (const auto& [layer, other] : {std::pair(a, b), std::pair(b, a)}) {
        if (areIgnored) {
            ignoredLayers[layer] |= LayerMask(other);
        } else {
            ignoredLayers[layer] &= ~LayerMask(other);
        }
    }
}

bool AreIgnored(int a, int b) { return ignoredLayers[a] & LayerMask(b); }

/// Where everybody was a moment ago, so that neighbours are found without asking all.
class Bodies {
public:
    struct Body {
        Ref<Collider> collider;
        Shape shape;
    };
    struct Solid {
        Shape shape;
        Box around;
        bool isWalker;
        float within = 0;  // how deep the body was in that walker before
    };

    void Look() {
        all.clear();
        std::vector<Box> boxes;
        for (const Ref<Collider>& collider : ActiveColliders()) {
            const Shape shape = collider->WorldShape();
            const Box around = Around(shape);
            if (!std::isfinite((around.high - around.low).Length())) continue;  // it is nowhere
            collider->place = all.size();
            all.push_back({collider, shape});
            boxes.push_back(around);
        }
        tree.Build(std::move(boxes));
        frame = Time().frame;
        newest = lastNumber;
    }

    /// The solid bodies that the walker may run into within that distance, as they stand now.
    std::vector<Solid> SolidsNear(const Collider& walker, float distance) {
        if (frame != Time().frame || newest != lastNumber) Look();
        std::vector<Solid> solids;
        tree.ForEachNear(Around(walker.WorldShape()).Wider(distance + drift), [&](std::size_t index) {
            const Ref<Collider>& other = all[index].collider;
            if (other && other->IsActive() && !other->isTrigger && CanMeet(walker, *other)) {
                const Shape shape = other->WorldShape();
                const bool isWalker = other->node.Get<CharacterController>() || other->node.Get<NavigationAgent>();
                solids.push_back({shape, Around(shape), isWalker});
            }
        });
        return solids;
    }
    void Moved(const Collider& walker) {
        if (Knows(walker)) tree.Move(walker.place, Around(walker.WorldShape()));
    }

    /// Calls use(other) for each that the body overlaps, if one of the two is a trigger. As of the last look.
    template <class Use>
    void ForEachOverlap(const Collider& body, const Use& use) const {
        if (!Knows(body)) return;
        const Shape& shape = all[body.place].shape;
        tree.ForEachNear(Around(shape), [&](std::size_t index) {
            const Body& other = all[index];
            if (!body.isTrigger && !other.collider->isTrigger) return;
            if (CanMeet(body, *other.collider) && Overlap(shape, other.shape)) use(other.collider);
        });
    }

    static std::pair<int, int> Numbers(const Collider& a, const Collider& b) { return {a.number, b.number}; }

private:
    /// Those that are moved without Move may have come this much nearer since the beginning of the frame.
    static constexpr float drift = 1;

    static bool CanMeet(const Collider& a, const Collider& b) {
        return &a.node != &b.node && !AreIgnored(a.node.layer, b.node.layer);
    }
    bool Knows(const Collider& body) const { return body.place < all.size() && all[body.place].collider == body; }

    std::vector<Body> all;
    BoxTree tree;
    int frame = -1, newest = 0;
};

namespace {

Bodies bodies;
ActiveList<Component> listeners;

struct Contact {
    Ref<Collider> a, b;
    std::pair<int, int> numbers;
    bool isTold = false;
    bool isOver = false;

    bool operator<(const Contact& other) const { return numbers < other.numbers; }
    bool operator==(const Contact& other) const { return numbers == other.numbers; }
};
std::vector<Contact> contacts;  // of the last step, in order

const Contact* Known(const std::vector<Contact>& among, const Contact& contact) {
    const auto found = std::lower_bound(among.begin(), among.end(), contact);
    return found != among.end() && *found == contact ? &*found : nullptr;
}

/// Those that somebody listens to.
std::vector<Contact> FindContacts() {
    std::vector<Contact> found;
    bool hasLooked = false;
    for (const Ref<Component>& listener : listeners.All()) {
        if (!listener || !listener->IsActive()) continue;
        if (!std::exchange(hasLooked, true)) bodies.Look();
        for (const Ref<Collider>& own : listener->node.GetAll<Collider>()) {
            bodies.ForEachOverlap(*own, [&](const Ref<Collider>& other) {
                const std::pair<int, int> numbers = Bodies::Numbers(*own, *other);
                if (numbers.first < numbers.second) {
                    found.push_back({own, other, numbers});
                } else {
                    found.push_back({other, own, {numbers.second, numbers.first}});
                }
            });
        }
    }
    std::sort(found.begin(), found.end());
    found.erase(std::unique(found.begin(), found.end()), found.end());  // both may listen
    return found;
}

std::vector<Ref<Behaviour>> ListenersOn(const Node& node) {
    std::vector<Ref<Behaviour>> all = node.GetAll<Behaviour>();
    std::erase_if(all, [](const auto& one) { return !one->Type().hasTriggers || !one->IsActive(); });
    return all;
}

/// An earlier receiver may have switched off or destroyed either of them.
bool IsThere(const Contact& contact) {
    return contact.a && contact.b && contact.a->IsActive() && contact.b->IsActive() &&
           Bodies::Numbers(*contact.a, *contact.b) == contact.numbers;
}

bool HadFirstFrames(const Contact& contact) {
    for (const Ref<Collider>& collider : {contact.a, contact.b}) {
        for (const Ref<Behaviour>& listener : ListenersOn(collider->node)) {
            if (!listener->HadFirstFrame()) return false;
        }
    }
    return true;
}

void Tell(const Contact& contact, void (Component::*hook)(Collider&), const char* name) {
    for (const auto& [own, other] : {std::pair(contact.a, contact.b), std::pair(contact.b, contact.a)}) {
        if (!IsThere(contact)) return;
        for (const Ref<Behaviour>& listener : ListenersOn(own->node)) {
            if (listener && listener->IsActive() && listener->HadFirstFrame())
                Guard(*listener, name, [&] { ((*listener).*hook)(*other); });
        }
    }
}

}  // namespace

void ListenToTriggers(Component& component) { listeners.Add(component); }

void UpdateTriggers() {
    std::vector<Contact> now = FindContacts();
    const std::size_t count = now.size();
    for (const Contact& earlier : contacts) {
        if (earlier.isTold || std::binary_search(now.begin(), now.begin() + std::ptrdiff_t(count), earlier)) continue;
        now.push_back(earlier);
        now.back().isOver = true;
    }
    std::sort(now.begin(), now.end());
    for (Contact& contact : now) {
        const Contact* const known = Known(contacts, contact);
        if (!IsThere(contact)) {
            contact.isOver = contact.isTold = true;
        } else if (known && known->isTold) {
            contact.isTold = true;
            Tell(contact, &Component::TriggerStay, "TriggerStay");
        } else if (HadFirstFrames(contact)) {
            contact.isTold = true;
            Tell(contact, &Component::TriggerEnter, "TriggerEnter");
        }
    }
    std::erase_if(now, [](const Contact& contact) { return contact.isOver && contact.isTold; });
    contacts = std::move(now);
}

/// Of another walker only as far as the body has come deeper into him, and only sideways, so that it never stands on a
/// head.
static Vector3 WayOut(const Shape& own, const Bodies::Solid& solid) {
    constexpr float touching = 1e-4f;
    const Vector3 out = PushOut(own, solid.shape);
    if (!solid.isWalker) return out;
    const float deeper = out.Length() - solid.within;
    if (deeper <= touching) return {};
    const bool isUpwards = out.y * out.y > out.x * out.x + out.z * out.z;
    const Vector3 way = isUpwards ? own.center - solid.shape.center : out;
    const Vector3 aside{way.x, 0, way.z};
    return (aside == Vector3{} ? Vector3{1, 0, 0} : aside.Normalized()) * deeper;
}

/// Slides out of what it has come into. A dash slides along nobody: false when it has met somebody squarely, and whom
/// it only brushes doesn't matter.
static bool SlideOut(CharacterController& body, const std::vector<Bodies::Solid>& solids, const Vector3* dash) {
    constexpr float squarely = 45;  // degrees
    // Out of one wall may be into the next: a corner takes a few rounds.
    for (int round = 0; round < 4; ++round) {
        const Shape own = body.WorldShape();
        const Box around = Around(own);
        Vector3 deepest;
        for (const Bodies::Solid& solid : solids) {
            if (!solid.around.Touches(around)) continue;
            const Vector3 out = WayOut(own, solid);
            if (!dash || !solid.isWalker) {
                if (out.Length() > deepest.Length()) deepest = out;
            } else if (out != Vector3{} && Angle(-*dash, out) < squarely) {
                return false;
            }
        }
        if (deepest == Vector3{}) break;
        body.node.SetPosition(body.node.Position() + deepest);
    }
    return true;
}

void CharacterController::Move(Vector3 delta) { Go(delta, Others::AreInTheWay); }
void CharacterController::Dash(Vector3 delta) { Go(delta, Others::EndIt); }
void CharacterController::Jump(Vector3 delta) { Go(delta, Others::AreNothing); }

void CharacterController::Go(Vector3 delta, Others others) {
    std::vector<Bodies::Solid> solids = bodies.SolidsNear(*this, delta.Length());
    if (others == Others::AreNothing) std::erase_if(solids, [](const Bodies::Solid& solid) { return solid.isWalker; });
    // Steps no longer than half its thickness, so that it passes through no wall.
    const float stride = std::max(radius / 2, 0.05f);
    const int steps = std::clamp(int(std::ceil(delta.Length() / stride)), 1, 1000);
    for (int step = 0; step < steps; ++step) {
        const Vector3 from = node.Position();
        for (Bodies::Solid& solid : solids) {
            if (solid.isWalker) solid.within = PushOut(WorldShape(), solid.shape).Length();
        }
        node.SetPosition(from + delta / float(steps));
        if (SlideOut(*this, solids, others == Others::EndIt ? &delta : nullptr)) continue;
        node.SetPosition(from);
        break;
    }
    bodies.Moved(*this);
}

}  // namespace engine
