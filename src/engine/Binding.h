// A member function bound to its component, and plain values to call it with: what clicks, events, delayed calls and
// tweens hold. It can be compared, and a copied tree gets its own (a lambda that holds `this` could do neither).
#pragma once

#include <bit>
#include <concepts>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/Ref.h"

namespace engine {

class Component;

/// Which member function it is, whatever its arguments: two bindings of one function are equal.
using MethodId = void (Component::*)();

template <class U, class R, class... P>
MethodId IdOf(R (U::*method)(P...)) {
    return std::bit_cast<MethodId>(static_cast<R (Component::*)(P...)>(method));
}

/// Writes the exception that is being handled to the log, with the component and the callback that it ended.
void ReportException(const Component& component, std::string_view callback);
void ReportException(std::string_view where);

/// Calls the function; an exception ends it and nothing else.
template <class Function>
void Guard(const Component& component, std::string_view callback, Function&& function) {
    try {
        function();
    } catch (...) {
        ReportException(component, callback);
    }
}

/// `Arguments` is what the caller hands over with each call; a function that doesn't take it is called without.
template <class... Arguments>
class Binding {
public:
    Binding() = default;

    template <class T, class U, class R, class... P, class... Values>
    requires std::derived_from<T, U> Binding(T& target, R (U::*method)(P...), Values... values)
        : target(target), method(IdOf(method)), call([method, values...](Component& component, Arguments... arguments) {
              U& self = static_cast<U&>(component);
              if constexpr (std::is_invocable_v<decltype(method), U&, const Values&..., Arguments...>) {
                  (self.*method)(values..., static_cast<Arguments>(arguments)...);
              } else {
                  (self.*method)(values...);
              }
          }) {}

    /// For callers that fit the arguments to the function themselves.
    static Binding Custom(Ref<Component> target, MethodId method, std::function<void(Component&, Arguments...)> call) {
        Binding binding;
        binding.target = std::move(target);
        binding.method = method;
        binding.call = std::move(call);
        return binding;
    }

    /// False without a target, or when it is gone.
    explicit operator bool() const { return bool(target); }
    const Ref<Component>& Target() const { return target; }
    MethodId Method() const { return method; }
    /// The same for another component of the same class, as in a copy.
    Binding For(Ref<Component> other) const { return Custom(std::move(other), method, call); }

    bool operator==(const Binding& other) const { return target == other.target && method == other.method; }

    /// Also reaches a target that was destroyed earlier in this frame: whoever hands something out to several asks
    /// each for its life before the first call, not between the calls.
    void Call(std::string_view callback, Arguments... arguments) const {
        Component& component = *target;
        Guard(component, callback, [&] { call(component, static_cast<Arguments>(arguments)...); });
    }

private:
    Ref<Component> target;
    MethodId method = nullptr;
    std::function<void(Component&, Arguments...)> call;
};

/// Tells all receivers that are alive when it begins, in order. One that fails, or ends another, silences nobody; each
/// may change the list.
template <class... Arguments>
void CallAll(std::vector<Binding<Arguments...>> bindings, std::string_view callback,
             std::type_identity_t<Arguments>... arguments) {
    std::erase_if(bindings, [](const Binding<Arguments...>& binding) { return !binding; });
    for (const Binding<Arguments...>& binding : bindings) binding.Call(callback, arguments...);
}

}  // namespace engine
