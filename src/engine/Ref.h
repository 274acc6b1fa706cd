// How anything refers to a node or a component. A Ref never dangles: it tests as empty from the moment its object is
// destroyed; calls through it still work until the end of that frame, and throw MissingObject afterwards.
#pragma once

#include <stdexcept>
#include <typeinfo>
#include <utility>

namespace engine {

/// A call through an empty Ref. It ends the callback in which it happens, so callers needn't test for missing objects.
class MissingObject : public std::logic_error {
public:
    explicit MissingObject(const std::type_info& type);
};

/// What a Ref can refer to: nodes and components.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// True from the call of Destroy on, and for everything below a destroyed node.
    bool IsDestroyed() const { return life->destroyed; }

protected:
    Object() : life(new Life{this, 1, false}) {}
    virtual ~Object() {
        life->object = nullptr;
        life->destroyed = true;
        Release(life);
    }
    void MarkDestroyed() { life->destroyed = true; }

private:
    template <class T>
    friend class Ref;

    /// Outlives its object for as long as somebody refers to it. Objects live on the main thread, so it needs no lock.
    struct Life {
        Object* object;
        int references;
        bool destroyed;
    };
    static void Release(Life* life) {
        if (--life->references == 0) delete life;
    }

    Life* life;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : Ref(static_cast<const Object&>(target), target) {}
    Ref(T* target) : Ref() {
        if (target) *this = Ref(*target);
    }
    /// For a T that is an interface beside Object: `owner` is the component that implements it.
    Ref(const Object& owner, T& target) : life(owner.life), pointer(&target) { ++life->references; }

    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : life(other.life), pointer(other.pointer) {
        if (life) ++life->references;
    }
    Ref(const Ref& other) : life(other.life), pointer(other.pointer) {
        if (life) ++life->references;
    }
    Ref(Ref&& other) noexcept
        : life(std::exchange(other.life, nullptr)), pointer(std::exchange(other.pointer, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(life, other.life);
        std::swap(pointer, other.pointer);
        return *this;
    }
    ~Ref() {
        if (life) Object::Release(life);
    }

    explicit operator bool() const { return life && !life->destroyed; }
    /// Whether it ever referred to something, which may be gone by now.
    bool WasSet() const { return life; }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!life || !life->object) throw MissingObject(typeid(T));
        return *pointer;
    }
    /// The object, or nothing when the Ref is empty. For use within the frame; keep the Ref, not the pointer.
    T* Get() const { return *this ? pointer : nullptr; }

    /// Two empty ones are equal, whatever they referred to.
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return bool(*this) == bool(other) && (!*this || life == other.life);
    }
    bool operator==(const T& target) const { return Get() == &target; }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    template <class U>
    friend class Ref;

    Object::Life* life = nullptr;
    T* pointer = nullptr;
};

}  // namespace engine
