// The event bus: the one road from results, pushes and services to the screens that show them. An event is queued under
// its name and handed out in a later frame to those who registered for that name, in order of registration.
//
// While events are handed out, new events and registrations are parked: they take effect at the first tick that finds
// the queue empty. An unregistration at that moment is lost.
#pragma once

#include <any>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Binding.h"
#include "engine/Declaration.h"

struct EventBase {
    EventBase() = default;
    EventBase(std::string eventName, std::any value) : eventValue(std::move(value)), sEventName(std::move(eventName)) {}
    virtual ~EventBase() = default;

    std::any eventValue;
    std::string sEventName;  // for a record of its own class, empty means the name of the class
};

using EventCallback = engine::Binding<const EventBase&>;

void ReportEventMismatch(const engine::Component& target, const EventBase& event);

/// The function takes nothing, the event itself, a record derived from it, or the event's value. An event with another
/// kind of value is logged and passed over.
template <class T, class U, class R, class... P>
EventCallback BindEvent(T& target, R (U::*method)(P...)) {
    static_assert(sizeof...(P) <= 1);
    const auto call = [method](engine::Component& component, const EventBase& event) {
        U& self = static_cast<U&>(component);
        if constexpr (sizeof...(P) == 0) {
            (self.*method)();
        } else {
            using Wanted = std::remove_cvref_t<std::tuple_element_t<0, std::tuple<P...>>>;
            const Wanted* value = nullptr;
            if constexpr (std::is_base_of_v<EventBase, Wanted>) {
                value = dynamic_cast<const Wanted*>(&event);
            } else {
                value = std::any_cast<Wanted>(&event.eventValue);
            }
            if (value) {
                (self.*method)(*value);
            } else {
                ReportEventMismatch(component, event);
            }
        }
    };
    return EventCallback::Custom(target, engine::IdOf(method), call);
}

class EventListener {
public:
    static EventListener& Instance();

    void RegistEventListener(const std::string& sEventName, EventCallback eventCallback);
    /// Removes the first equal callback.
    void UnregistEventListener(const std::string& sEventName, const EventCallback& eventCallback);

    /// An event that nobody ever registered for is dropped.
    void DispatchEvent(const std::string& eventName, std::any eventValue = {});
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

    void Queue(std::unique_ptr<EventBase> event);
    void HandOut(const EventBase& event);
    void TakeInParked();

    std::unordered_map<std::string, Listeners> registedCallbacks;
    std::vector<std::pair<std::string, EventCallback>> registedCallbacksPending;
    Events lEvents, lPendingEvents;
    bool isEnuming = false;
};
