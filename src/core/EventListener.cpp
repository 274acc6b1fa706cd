#include "core/EventListener.h"

#include "engine/Log.h"
#include "engine/Node.h"

EventListener& EventListener::Instance() {
    static EventListener instance;
    return instance;
}

void ReportEventMismatch(const engine::Component& target, const EventBase& event) {
    engine::log::Error("{} takes another kind of value than \"{}\" brings", target.Type().name, event.sEventName);
}

void EventListener::RegistEventListener(const std::string& sEventName, EventCallback eventCallback) {
    std::vector<EventCallback>& callbacks = registedCallbacks[sEventName];  // from now on the name is accepted
    if (isEnuming) {
        registedCallbacksPending.emplace_back(sEventName, std::move(eventCallback));
    } else {
        callbacks.push_back(std::move(eventCallback));
    }
}

void EventListener::UnregistEventListener(const std::string& sEventName, const EventCallback& eventCallback) {
    const auto found = registedCallbacks.find(sEventName);
    if (isEnuming || found == registedCallbacks.end()) return;
    std::vector<EventCallback>& callbacks = found->second;
    const auto first = std::find(callbacks.begin(), callbacks.end(), eventCallback);
    if (first != callbacks.end()) callbacks.erase(first);
}

void EventListener::DispatchEvent(const std::string& eventName, std::any eventValue) {
    if (!registedCallbacks.contains(eventName)) return;
    (isEnuming ? lPendingEvents : lEvents).push_back(std::make_unique<EventBase>(eventName, std::move(eventValue)));
}

void EventListener::Queue(std::unique_ptr<EventBase> event) {
    if (!registedCallbacks.contains(event->sEventName)) return;
    if (isEnuming) {
        lPendingEvents.push_back(std::move(event));
        return;
    }
    // A record of its own class brings the parked events along, in front of itself.
    std::move(lPendingEvents.begin(), lPendingEvents.end(), std::back_inserter(lEvents));
    lPendingEvents.clear();
    lEvents.push_back(std::move(event));
}

void EventListener::OnTick() {
    if (lEvents.empty()) {
        TakeInParked();
        return;
    }
    isEnuming = true;
    for (const auto& event : lEvents) HandOut(*event);
    lEvents.clear();
    isEnuming = false;
}

void EventListener::HandOut(const EventBase& event) {
    std::vector<EventCallback>& callbacks = registedCallbacks[event.sEventName];
    std::erase_if(callbacks, [](const EventCallback& callback) { return !callback; });
    // All that are there for the event get it, also when one of them closes the screen of the next.
    for (const EventCallback& callback : callbacks) {
        if (callback.Target()->node.IsActiveInScene()) callback.Call(event.sEventName, event);
    }
}

void EventListener::TakeInParked() {
    for (auto& [name, callback] : registedCallbacksPending) registedCallbacks[name].push_back(std::move(callback));
    registedCallbacksPending.clear();
    lEvents.swap(lPendingEvents);
}
