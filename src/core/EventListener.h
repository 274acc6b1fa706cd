// The event bus: the one road from results, pushes and services to the screens that show them. An event is queued under
// its name and handed out in a later frame to those who registered for that name, in order of registration.
//
// Who takes no value only wants to look again: however often an event comes in one frame, that function is called once,
// after the last.
//
// While events are handed out, new events and registrations are parked: they take effect at the first tick that finds
// the queue empty. An unregistration at that moment is lost.
#pragma once

#include <any>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/EventDefs.h"
#include "engine/Binding.h"
#include "engine/Declaration.h"

struct EventBase {
    EventBase() = default;
    EventBase(std::string eventName, std::any value) : eventValue(std::move(value)), sEventName(std::move(eventName)) {}
    virtual ~EventBase() = default;

    std::any eventValue;
    std::string sEventName;  // for a record of its own class, empty means the name of the class
};

struct EventCallback : engine::Binding<const EventBase&> {
    bool takesValue = false;
};

/// What a function may take that hears of an event: nothing, or what the event brings.
template <class Value, class... Parameters>
concept HearsOf = sizeof...(Parameters) <= 1 && (std::same_as<std::remove_cvref_t<Parameters>, Value> && ...);

/// By default for any event: the function takes nothing, or the event itself.
template <class Value = EventBase, class T, class U, class R, class... P>
requires HearsOf<Value, P...> EventCallback BindEvent(T& target, R (U::*method)(P...)) {
    const auto call = [method](engine::Component& component, const EventBase& event) {
        U& self = static_cast<U&>(component);
        if constexpr (sizeof...(P) == 0) {
            (self.*method)();
        } else if constexpr (std::is_base_of_v<EventBase, Value>) {
            (self.*method)(dynamic_cast<const Value&>(event));
        } else {
            (self.*method)(std::any_cast<const Value&>(event.eventValue));
        }
    };
    return {EventCallback::Custom(target, engine::IdOf(method), call), sizeof...(P) > 0};
}

class EventListener {
public:
    static EventListener& Instance();

    template <class Value, class T, class U, class R, class... P>
    requires HearsOf<Value, P...>
    void RegistEventListener(EventName<Value> name, T& target, R (U::*method)(P...)) {
        RegistEventListener(name.text, BindEvent<Value>(target, method));
    }
    void RegistEventListener(const std::string& sEventName, EventCallback eventCallback);
    /// Removes the first equal callback.
    void UnregistEventListener(const std::string& sEventName, const EventCallback& eventCallback);

    /// An event that nobody ever registered for is dropped.
    void DispatchEvent(EventName<> name) { Queue(name.text, {}); }
    template <class Value>
    void DispatchEvent(EventName<Value> name, std::type_identity_t<Value> value) {
        static_assert(!std::is_base_of_v<EventBase, Value>, "a record of its own class is dispatched without the name");
        Queue(name.text, std::move(value));
    }
    template <class Event>
    requires std::is_base_of_v<EventBase, Event>
    void DispatchEvent(Event eventInstance) {
        if (eventInstance.sEventName.empty()) eventInstance.sEventName = engine::ClassName(typeid(Event));
        Queue(std::make_unique<Event>(std::move(eventInstance)));
    }

    /// Once per frame: hands out what is queued or, when nothing is, takes in what was parked.
    void OnTick();

private:
    using Events = std::vector<std::unique_ptr<EventBase>>;

    /// The callbacks of one name, in order of registration. Removals are only noted down, and done all at once when the
    /// next event is handed out: one by one, each would search the whole list.
    class Listeners {
    public:
        void Add(EventCallback callback);
        void Remove(const EventCallback& callback);
        const std::vector<EventCallback>& All();

        const EventBase* last = nullptr;  // of those that are being handed out

    private:
        struct Removal {
            engine::MethodId method;
            std::size_t before;  // only what had been there by then
        };
        void Tidy();

        std::vector<EventCallback> callbacks;
        std::unordered_map<std::uint64_t, std::vector<Removal>> removals;  // by the component's serial number
        std::size_t tidied = 0;                                            // how many the last tidying left
    };

    void Queue(const std::string& eventName, std::any eventValue);
    void Queue(std::unique_ptr<EventBase> event);
    void HandOut(const EventBase& event);
    void TakeInParked();

    std::unordered_map<std::string, Listeners> registedCallbacks;
    std::vector<std::pair<std::string, EventCallback>> registedCallbacksPending;
    Events lEvents, lPendingEvents;
    bool isEnuming = false;
};
