// A part of a node. Derive from Behaviour to write one for the game; renderers, colliders, clip players and the like
// derive from Component itself.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/Binding.h"
#include "engine/Ref.h"
#include "engine/Routine.h"

namespace engine {

class Collider;
class Node;
class World;
struct ComponentType;

/// What a component has under way, by member function. To cancel is to begin a new round: whatever belongs to an
/// earlier one is void, and nobody has to search for it.
class Rounds {
public:
    /// The round that one more belongs to.
    int Add(MethodId method);
    void End(MethodId method, int round);
    void Cancel(MethodId method);  // without one: all
    bool Has(MethodId method) const;
    bool IsInForce(MethodId method, int round) const;

private:
    struct Entry {
        MethodId method;
        int round = 0;
        int count = 0;
    };
    std::vector<Entry> entries;
};

class Component : public Object {
public:
    Node& node;

    ~Component() override = default;

    /// Inside the call that adds the component; on an inactive node at its first activation; in a copy or a scene once
    /// the whole tree stands.
    virtual void Created() {}
    /// Whenever "node active and component enabled" becomes true, and false.
    virtual void Enabled() {}
    virtual void Disabled() {}
    /// Once, in the next frame in which the component is active and enabled, before its first other step. Whoever adds
    /// a component sets its fields before that.
    virtual void FirstFrame() {}
    virtual void FixedStep() {}
    virtual void PerFrame() {}
    /// After all movement of the frame.
    virtual void LateFrame() {}
    /// When a collider of the node meets another, and one of them is a trigger; then at every fixed step.
    virtual void TriggerEnter(Collider&) {}
    virtual void TriggerStay(Collider&) {}
    /// After the screens were drawn, in every frame: the place for labels and buttons of Gui.h.
    virtual void PaintGui() {}
    /// On components that survive a scene load, after the Created of everything in the new scene.
    virtual void SceneLoaded() {}
    /// At the end of the frame in which the component or its node was destroyed.
    virtual void Removed() {}

    /// A disabled component gets none of the frame's steps. Delayed calls, routines, bus events, messages by name and
    /// lookups still reach it.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled; }
    /// Enabled, on an active node.
    bool IsActive() const { return active; }
    bool HadFirstFrame() const { return started; }

    const ComponentType& Type() const { return *type; }
    /// Tells the order of addition: whatever was added later has a larger one.
    std::uint64_t Serial() const { return serial; }

    // Delayed calls. They run on the game clock, also while the component is disabled or its node inactive, and end
    // with it; never in the frame that scheduled them. Repeats keep their due times.

    template <class U, class R, class... P, class... Values>
    void After(float seconds, R (U::*method)(P...), Values... values) {
        Schedule(Binding<>(static_cast<U&>(*this), method, values...), seconds, 0);
    }
    template <class U, class R, class... P, class... Values>
    void Every(float first, float period, R (U::*method)(P...), Values... values) {
        Schedule(Binding<>(static_cast<U&>(*this), method, values...), first, period);
    }
    template <class U, class R, class... P>
    void Cancel(R (U::*method)(P...)) {
        calls.Cancel(IdOf(method));
    }
    template <class U, class R, class... P>
    bool IsPending(R (U::*method)(P...)) const {
        return calls.Has(IdOf(method));
    }
    void CancelAll() { calls.Cancel(nullptr); }

    // Routines. The first step runs inside StartRoutine. Disabling stops none; a step under way runs to its next wait.

    template <class U, class... P, class... Values>
    Routine::Started StartRoutine(Routine (U::*method)(P...), Values&&... values) {
        return RunRoutine(IdOf(method), (static_cast<U&>(*this).*method)(std::forward<Values>(values)...));
    }
    template <class U, class... P>
    void StopRoutine(Routine (U::*method)(P...)) {
        routines.Cancel(IdOf(method));
    }
    void StopRoutines() { routines.Cancel(nullptr); }

protected:
    Component();

    /// Screens let their delayed calls run on real time: they go on while a fight's clock is slowed.
    virtual bool CallsOnRealTime() const { return false; }

private:
    friend class Node;
    friend class World;
    friend struct Routine::Run;

    void Schedule(Binding<> call, float first, float period);
    Routine::Started RunRoutine(MethodId method, Routine routine);

    const ComponentType* type;
    std::uint64_t serial;
    bool enabled = true;
    bool created = false;
    bool active = false;
    bool started = false;
    bool running = false;  // active, and had its FirstFrame
    bool due = false;      // waits for its FirstFrame
    Rounds calls, routines;
};

/// A component written for the game, as against the engine's own.
class Behaviour : public Component {};

}  // namespace engine
