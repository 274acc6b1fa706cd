// An object of the scene: a name, a place in space, components and children.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"
#include "engine/Ref.h"

namespace engine {

class Node final : public Object {
public:
    std::string name;
    std::string tag;
    int layer = 0;

    ~Node() override;

    // The tree. Children are in order; those destroyed are gone at once, those inactive count.

    Ref<Node> Parent() const;
    /// Keeps the place in the world, unless `keepWorld` is false: then it keeps the local one. Comes last among the new
    /// siblings; without a parent the node becomes a root of the scene. Below a destroyed one it goes with that.
    void SetParent(Ref<Node> parent, bool keepWorld = true);
    int ChildCount() const { return int(children.Count()); }
    Ref<Node> Child(int index) const;
    /// As they are now: the caller may destroy, add and move children while it goes through them.
    std::vector<Ref<Node>> Children() const;

    /// From child to child along a path such as "BasePanel/Content"; finds inactive ones too.
    Ref<Node> At(std::string_view path) const;
    /// The first of that name among the node itself and its active descendants, depth first.
    Ref<Node> Find(std::string_view name, bool alsoInactive = false) const;
    std::vector<Ref<Node>> FindAll(std::string_view name, bool alsoInactive = false) const;

    /// An inactive node gets no frame steps, no bus events, and isn't drawn; nor does anything below it.
    void SetActive(bool active);
    bool IsActive() const { return active; }
    bool IsActiveInScene() const { return activeInScene; }

    void SetLayerOfAll(int layer);  // with everything below

    // Components, in order of addition. A lookup also finds base classes and interfaces, and disabled components.

    template <class T>
    Ref<T> Add() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : components) {
            if (T* found = dynamic_cast<T*>(component.get())) return Ref<T>(*component, *found);
        }
        return {};
    }
    template <class T>
    Ref<T> GetOrAdd() {
        const Ref<T> found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const {
        std::vector<Ref<T>> all;
        Collect(all);
        return all;
    }
    /// On the node itself or its active descendants, depth first.
    template <class T>
    Ref<T> GetBelow(bool alsoInactive = false) const {
        if (Ref<T> found = Get<T>()) return found;
        for (const auto& child : children) {
            if (!child->active && !alsoInactive) continue;
            if (Ref<T> found = child->template GetBelow<T>(alsoInactive)) return found;
        }
        return {};
    }
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool alsoInactive = false) const {
        std::vector<Ref<T>> all;
        CollectBelow(all, alsoInactive);
        return all;
    }
    /// On the node itself or the nearest parent that has one.
    template <class T>
    Ref<T> GetAbove() const {
        for (const Node* at = this; at; at = at->parent) {
            if (Ref<T> found = at->Get<T>()) return found;
        }
        return {};
    }

    /// Calls every behaviour of the node that answers the message; nobody minds when none does.
    void Send(std::string_view message, const std::any& value = {});

    // Space. The local values are relative to the parent.

    Vector3 localPosition;
    Quaternion localRotation;
    Vector3 localScale{1, 1, 1};

    Vector3 Position() const;
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation);
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }
    Vector3 WorldScale() const;

    Vector3 Forward() const { return Rotation() * Vector3{0, 0, 1}; }
    Vector3 Right() const { return Rotation() * Vector3{1, 0, 0}; }
    Vector3 Up() const { return Rotation() * Vector3{0, 1, 0}; }
    void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction)); }
    void LookAt(Vector3 point) { SetForward(point - Position()); }

    /// A point of this node's space in the world, and back: with rotation and scale.
    Vector3 ToWorld(Vector3 point) const;
    Vector3 ToLocal(Vector3 point) const;

private:
    friend class World;

    Node() = default;

    void RefreshActive();
    void RefreshActive(std::vector<Component*>& changed);
    void MarkAllDestroyed();

    template <class T>
    void Collect(std::vector<Ref<T>>& all) const {
        for (const auto& component : components) {
            if (T* found = dynamic_cast<T*>(component.get())) all.push_back(Ref<T>(*component, *found));
        }
    }
    template <class T>
    void CollectBelow(std::vector<Ref<T>>& all, bool alsoInactive) const {
        Collect(all);
        for (const auto& child : children) {
            if (child->active || alsoInactive) child->CollectBelow(all, alsoInactive);
        }
    }

    /// In order. To take one out costs the same however many there are: its place stays empty until somebody goes
    /// through them all.
    class ChildList {
        using Places = std::vector<std::unique_ptr<Node>>;

    public:
        void Add(std::unique_ptr<Node> child);
        std::unique_ptr<Node> Take(Node& child);
        std::size_t Count() const { return count; }
        Places::const_iterator begin() const {
            CloseGaps();
            return places.cbegin() + std::ptrdiff_t(first);
        }
        Places::const_iterator end() const { return places.cend(); }
        Node& operator[](std::size_t index) const { return *begin()[std::ptrdiff_t(index)]; }

    private:
        void CloseGaps() const;

        mutable Places places;
        mutable std::size_t first = 0;  // all before it are empty
        std::size_t count = 0;
    };

    Node* parent = nullptr;
    std::size_t place = 0;  // in its parent's list
    ChildList children;
    std::vector<std::unique_ptr<Component>> components;
    bool active = true;
    bool activeInScene = false;
    bool keptAcrossLoads = false;
};

template <class T>
bool ReadValue(Ref<T>& value, std::string_view text, const Node& from) {
    Ref<Node> named;
    if (!ReadValue(named, text, from)) return false;
    value = named->Get<T>();
    return bool(value);
}

}  // namespace engine
