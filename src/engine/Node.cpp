#include "engine/Node.h"

#include "engine/Log.h"
#include "engine/World.h"

namespace engine {

Node* nodeUnderConstruction = nullptr;  // whose component is being made: components need no constructor of their own

Component::Component() : node(*nodeUnderConstruction), serial(++TheWorld().lastSerial) {}

Node::~Node() = default;

// ---- the tree

void Node::ChildList::Add(std::unique_ptr<Node> child) {
    // Even if nobody ever goes through them all, empty places don't pile up.
    if (places.size() > 2 * count + 8) CloseGaps();
    child->place = places.size();
    places.push_back(std::move(child));
    ++count;
}

std::unique_ptr<Node> Node::ChildList::Take(Node& child) {
    std::unique_ptr<Node> taken = std::move(places[child.place]);
    --count;
    while (!places.empty() && !places.back()) places.pop_back();
    while (first < places.size() && !places[first]) ++first;
    first = std::min(first, places.size());
    return taken;
}

void Node::ChildList::CloseGaps() const {
    if (places.size() - first == count) return;
    std::erase(places, nullptr);
    first = 0;
    for (std::size_t i = 0; i < count; ++i) places[i]->place = i;
}

Ref<Node> Node::Parent() const {
    // The topmost node only holds the roots together.
    return parent && parent->parent ? parent : nullptr;
}

void Node::SetParent(Ref<Node> newParent, bool keepWorld) {
    Node& target = TheWorld().Above(newParent);
    for (const Node* at = &target; at; at = at->parent) {
        if (at == this) throw std::logic_error("\"" + name + "\" can't be moved below itself");
    }
    if (IsDestroyed()) return;
    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 scale = WorldScale();

    std::unique_ptr<Node> held = parent->children.Take(*this);
    parent = &target;
    target.children.Add(std::move(held));
    if (target.IsDestroyed()) return Destroy(*this);

    if (keepWorld) {
        SetPosition(position);
        SetRotation(rotation);
        const Vector3 outer = target.WorldScale();
        localScale = {outer.x ? scale.x / outer.x : 0, outer.y ? scale.y / outer.y : 0,
                      outer.z ? scale.z / outer.z : 0};
    }
    RefreshActive();
}

Ref<Node> Node::Child(int index) const {
    return index >= 0 && index < ChildCount() ? &children[std::size_t(index)] : nullptr;
}

std::vector<Ref<Node>> Node::Children() const {
    std::vector<Ref<Node>> all;
    all.reserve(children.Count());
    for (const auto& child : children) all.emplace_back(*child);
    return all;
}

Ref<Node> Node::At(std::string_view path) const {
    const std::string_view first = path.substr(0, path.find('/'));
    for (const auto& child : children) {
        if (child->name != first) continue;
        return first.size() == path.size() ? Ref<Node>(*child) : child->At(path.substr(first.size() + 1));
    }
    return {};
}

Ref<Node> Node::Find(std::string_view wanted, bool alsoInactive) const {
    if (name == wanted) return const_cast<Node&>(*this);
    for (const auto& child : children) {
        if (!child->active && !alsoInactive) continue;
        if (Ref<Node> found = child->Find(wanted, alsoInactive)) return found;
    }
    return {};
}

std::vector<Ref<Node>> Node::FindAll(std::string_view wanted, bool alsoInactive) const {
    std::vector<Ref<Node>> all;
    if (name == wanted) all.emplace_back(const_cast<Node&>(*this));
    for (const auto& child : children) {
        if (!child->active && !alsoInactive) continue;
        for (Ref<Node>& found : child->FindAll(wanted, alsoInactive)) all.push_back(std::move(found));
    }
    return all;
}

void Node::SetActive(bool value) {
    active = value;
    RefreshActive();
}

void Node::RefreshActive() { TheWorld().Activate({this}); }

void Node::RefreshActive(std::vector<Component*>& changed) {
    const bool now = active && (!parent || parent->activeInScene);
    if (now == activeInScene) return;
    activeInScene = now;
    for (const auto& component : components) changed.push_back(component.get());
    for (const auto& child : children) child->RefreshActive(changed);
}

void Node::SetLayerOfAll(int value) {
    layer = value;
    for (const auto& child : children) child->SetLayerOfAll(value);
}

void Node::MarkAllDestroyed() {
    MarkDestroyed();
    for (const auto& component : components) {
        component->MarkDestroyed();
        component->running = false;
    }
    for (const auto& child : children) child->MarkAllDestroyed();
}

// ---- components

Component& Node::AddComponent(const ComponentType& type) {
    Node* outer = std::exchange(nodeUnderConstruction, this);
    std::unique_ptr<Component> made = type.make();
    nodeUnderConstruction = outer;
    Component& component = *made;
    component.type = &type;
    components.push_back(std::move(made));
    if (IsDestroyed()) component.MarkDestroyed();
    TheWorld().Settle(component);
    return component;
}

void Node::Send(std::string_view message, const std::any& value) {
    if (IsDestroyed()) return;
    for (const Ref<Behaviour>& behaviour : GetAll<Behaviour>()) {
        const ComponentType::Answer* answer = behaviour->Type().FindAnswer(message);
        if (!answer) continue;
        Guard(*behaviour, message, [&] {
            if (!answer->call(*behaviour, value)) {
                log::Error("{}.{} takes another kind of value", behaviour->Type().name, message);
            }
        });
    }
}

// ---- space

Vector3 Node::Position() const { return parent ? parent->ToWorld(localPosition) : localPosition; }
void Node::SetPosition(Vector3 position) { localPosition = parent ? parent->ToLocal(position) : position; }

Quaternion Node::Rotation() const { return parent ? parent->Rotation() * localRotation : localRotation; }
void Node::SetRotation(Quaternion rotation) {
    localRotation = parent ? parent->Rotation().Inverse() * rotation : rotation;
}

Vector3 Node::WorldScale() const { return parent ? Scale(parent->WorldScale(), localScale) : localScale; }

Vector3 Node::ToWorld(Vector3 point) const {
    for (const Node* at = this; at; at = at->parent) {
        point = at->localPosition + at->localRotation * Scale(at->localScale, point);
    }
    return point;
}

Vector3 Node::ToLocal(Vector3 point) const {
    if (parent) point = parent->ToLocal(point);
    const Vector3 turned = localRotation.Inverse() * (point - localPosition);
    return {localScale.x ? turned.x / localScale.x : 0, localScale.y ? turned.y / localScale.y : 0,
            localScale.z ? turned.z / localScale.z : 0};
}

// ---- values in templates

namespace {

template <std::size_t count>
bool ReadFloats(float* const (&values)[count], std::string_view text, const Node& from) {
    std::vector<float> read;
    if (!ReadValue(read, text, from) || read.size() != count) return false;
    for (std::size_t i = 0; i < count; ++i) *values[i] = read[i];
    return true;
}

}  // namespace

bool ReadValue(bool& value, std::string_view text, const Node&) {
    value = text == "true";
    return value || text == "false";
}

bool ReadValue(std::string& value, std::string_view text, const Node&) {
    value = text;
    return true;
}

bool ReadValue(Vector2& value, std::string_view text, const Node& from) {
    return ReadFloats({&value.x, &value.y}, text, from);
}

bool ReadValue(Vector3& value, std::string_view text, const Node& from) {
    return ReadFloats({&value.x, &value.y, &value.z}, text, from);
}

bool ReadColor(Color& value, std::string_view text) {
    if (text.size() != 6 && text.size() != 8) return false;
    float* const parts[] = {&value.r, &value.g, &value.b, &value.a};
    for (std::size_t i = 0; i < text.size() / 2; ++i) {
        unsigned part = 0;
        const char* const digits = text.data() + 2 * i;
        if (std::from_chars(digits, digits + 2, part, 16).ptr != digits + 2) return false;
        *parts[i] = float(part) / 255;
    }
    return true;
}

bool ReadValue(Ref<Node>& value, std::string_view text, const Node& from) {
    const bool isPath = text.find('/') != text.npos;
    for (Ref<Node> at = const_cast<Node&>(from); at; at = at->Parent()) {
        value = isPath ? at->At(text) : at->Find(text, true);
        if (value) return true;
    }
    return false;
}

}  // namespace engine
